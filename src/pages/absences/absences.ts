import { watch } from 'vue'
import type { ApiKey } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import type { Id } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'
import type { Query } from '@/platform/pages'

/** What sets leave and going out apart in the figures of departments and their people. */
export const absences = {
  leave: {
    name: '请假',
    column: '天数',
    unit: '天',
    departments: 'leaveAndGout.leave_dept_list',
    people: 'leaveAndGout.leave_dept_data',
    peoplePage: '/pages/leave/peopleStatics',
    peopleTab: '人员统计',
    noPeople: '暂无天数统计信息',
  },
  goOut: {
    name: '外出',
    column: '小时',
    unit: '小时',
    departments: 'leaveAndGout.outside_dept_list',
    people: 'leaveAndGout.outside_dept_data',
    peoplePage: '/pages/goOut/peopleStatics',
    peopleTab: '小时统计',
    noPeople: '暂无小时统计信息',
  },
} as const
export type AbsenceKind = keyof typeof absences

/** `time_type` 1 is this week, 2 this month, 3 a period of one's own, open where a date is missing. */
export interface Period {
  time_type: Id
  time_start?: string
  time_end?: string
}
export interface FiguresQuestion extends Period {
  dept_id: Id
}

/** The figures of one department, asked for with each new question. */
export function useFigures<K extends ApiKey>(ask: K, kind: AbsenceKind, question: () => FiguresQuestion) {
  const { school_id } = useUserStore().userInfo
  const figures = useAnswer(ask, () => ({ ...question(), ...(kind === 'goOut' && { school_id }) }))
  watch(question, figures.load, { immediate: true })
  return figures
}

/** The question as it travels from the figures of departments to those behind them. */
export const queryOf = ({ dept_id, time_type, time_start, time_end }: FiguresQuestion) => ({
  dept_id,
  time_type,
  startTime: time_start,
  endTime: time_end,
})
export const questionOf = ({ dept_id = '', time_type = '', startTime, endTime }: Query): FiguresQuestion => ({
  dept_id,
  time_type,
  time_start: startTime || undefined,
  time_end: endTime || undefined,
})
