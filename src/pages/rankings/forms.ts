import { $api } from '@/common/request'
import type { RankedTeacher } from '@/common/request/endpoints/teachingStatistics'
import type { ApiResponse, Id } from '@/common/types'

interface Question {
  school_id?: Id
  teaching_id?: string
  secondly_id?: Id
  level_division_id?: Id
}
interface Standing {
  id: Id
  name: string
  score: number | string
  /** what the details need to name it */
  details: { item?: Partial<RankedTeacher> | null; teacher_name?: string }
}
export interface RankingForm {
  area: string
  /** stands above the teaching groups */
  heading: string
  /** chooses the periods */
  assess_type: 1 | 2
  hasGrades: boolean
  /** heads the names */
  column: string
  ask(question: Question): Promise<ApiResponse<Standing[]>>
}

/** The teachers of a teaching group beside each other. */
export const teacherForm: RankingForm = {
  area: 'pages/teacherExamine',
  heading: '教学考核统计',
  assess_type: 1,
  hasGrades: true,
  column: '姓名',
  async ask(question) {
    const { data, ...answer } = await $api('gradeResultApi.teaching_list', { ...question, type: 1 })
    const rows = data?.data ?? []
    return {
      ...answer,
      data: rows.map(({ id, teacher_name: name, score, teacher }) => ({
        id,
        name,
        score,
        details: { item: teacher },
      })),
    }
  },
}

/** The parts of a teaching group beside each other. */
export const groupForm: RankingForm = {
  area: 'pages/groupExamie',
  heading: '教研组考核统计',
  assess_type: 2,
  hasGrades: false,
  column: '教研组名称',
  async ask(question) {
    const { data, ...answer } = await $api('gradeResultApi.teaching_list_index', { ...question, type: 2 })
    const rows = data?.items ?? []
    return {
      ...answer,
      data: rows.map(({ id, teaching_name, teacher_name, score }) => ({
        id,
        // The name of the whole group stands before the first hyphen.
        name: teaching_name?.slice(teaching_name.indexOf('-') + 1),
        score,
        details: { teacher_name },
      })),
    }
  },
}
