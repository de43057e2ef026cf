import dayjs from 'dayjs'
import { reactive } from 'vue'
import { overNewest } from '@/common/merged'
import type { Homework, HomeworkItem } from '@/common/request/endpoints/homeWorkApi'
import type { Id } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'
import { dateWeekFormat } from '@/common/utils/dates'
import { holds, isSame } from '@/common/utils/same'
import { storedPaths, useWorkFiles } from '../workFiles'
import { studentsIn } from './pickedStudents'

export const formats = [
  { id: 1, name: '图片' },
  { id: 2, name: '视频' },
  { id: 4, name: '文档' },
]

/** What children have to hand in for a homework that is set as one task. */
export interface Rule {
  /** 1 anything, 2 one of the formats, 3 each of them, 4 nothing */
  submit_type: number
  submit_data: number[]
}

/** The formats come as a list or joined by commas. */
export function storedRule(stored?: { submit_type?: Id; submit_data?: Id[] | string | null }): Rule {
  const codes = String(stored?.submit_data ?? '').split(',')
  return {
    submit_type: Number(stored?.submit_type) || 1,
    submit_data: formats.map(({ id }) => id).filter((id) => codes.some((code) => Number(code) === id)),
  }
}

export function ruleName({ submit_type, submit_data }: Rule) {
  if (submit_type === 1) return '不限'
  if (submit_type === 4) return '无需提交'
  const names = submit_data.map((code) => formats.find(({ id }) => id === code)!.name)
  return submit_type === 2 ? names.join('或') || '选交' : names.join() || '必交'
}

/** The rule as a homework names it itself, besides its one item. */
export const ruleFields = (rule: Rule) => ({
  submit_type: rule.submit_type,
  submit_data: rule.submit_type === 1 ? '' : rule.submit_data,
  type_name: ruleName(rule),
})

/** The one item of such a homework; a stored one keeps its id. */
export const dailyItem = ({ submit_type, submit_data }: Rule, stored?: HomeworkItem): HomeworkItem => ({
  ...stored,
  name: '',
  is_required: submit_type === 3 ? 1 : 2,
  submit_type,
  submit_data: submit_type === 2 || submit_type === 3 ? submit_data.join() : '',
})

const usualName = () => `${dateWeekFormat(new Date())}日常作业`

export const isOver = (end_time: string) => !!end_time && dayjs(end_time).isBefore(dayjs())

/** A rule goes out as a whole: the newest one, unless it was changed here. */
const mergedRule = (before: Rule, newest: Rule, here: Rule) =>
  here.submit_type === before.submit_type && ruleName(here) === ruleName(before) ? newest : here
/** `work_data` of a published homework holds it, a draft itself. */
export const overRule = (before?: Parameters<typeof storedRule>[0]) =>
  overNewest(storedRule(before), mergedRule)

/** What a homework says on its forms, with lists of their own: the form changes them. */
const entriesOf = (work?: Homework) => ({
  name: work?.name ?? '',
  content: work?.content ?? '',
  type: Number(work?.type) || 1,
  class_data: [...(work?.class_data ?? [])],
  student_data: [...(work?.student_data ?? [])],
  teacher_data: [...(work?.teacher_data ?? [])],
  view_state: Number(work?.view_state) || 2,
  end_time: isSame(work?.is_end, 1) ? work!.end_time : '',
})
const changeable = (work?: Homework) => ({
  ...entriesOf(work),
  pic: storedPaths(work?.pic),
  video: storedPaths(work?.video),
  doc: storedPaths(work?.doc),
})
/** For whole classes nobody is chosen by name. */
const reached = <T extends Pick<ReturnType<typeof entriesOf>, 'type' | 'student_data'>>(work: T) => ({
  ...work,
  student_data: work.type === 2 ? work.student_data : [],
})
const isDraft = (work: Homework) => isSame(work.status, 2)

/** What the forms for homework and for its drafts have in common: the entries, the files, and what is chosen from. */
export function useWorkForm(stored?: Homework, options?: Parameters<typeof useWorkFiles>[0]) {
  /** what a new homework is called until somebody names it */
  let preset = stored ? undefined : usualName()
  const form = reactive(entriesOf(stored))
  if (preset) form.name = preset
  const files = useWorkFiles(options)
  if (stored) files.set(stored)

  const classes = useAnswer('homeWorkApi.teacher_class')
  const teachers = useAnswer('homeWorkApi.teacherClassLists')
  classes.retry = loadClasses
  teachers.retry = loadTeachers
  // Who stored a homework for nobody else meant that.
  const isSet = reactive({ classes: !!stored, teachers: !!stored })
  /** Nobody has it yet: it goes to those whom the form shows, and they can hand it in. */
  const isNew = !stored || isDraft(stored)
  const overStored = overNewest(reached(changeable(stored)))

  /** A new homework begins with every class; from then on only the user changes them. */
  async function loadClasses() {
    if (!(await classes.load())) return
    if (isNew) form.class_data = form.class_data.filter((id) => holds(classes.data, id))
    if (isSet.classes) return
    isSet.classes = true
    form.class_data = classes.data?.map(({ id }) => id) ?? []
  }
  async function loadTeachers() {
    if (!(await teachers.load()) || isSet.teachers) return
    isSet.teachers = true
    form.teacher_data = teachers.data?.map(({ id }) => id) ?? []
  }

  return {
    form,
    files,
    /** what outlasts the page, beside what each form adds */
    lasting: { form, files, isSet },
    /** a stored one as far as its forms change it: what children do meanwhile leaves that alone */
    loaded: stored && [
      changeable(stored),
      stored.status,
      stored.subject_id,
      storedRule(stored),
      stored.work_data,
    ],
    classes,
    teachers,
    lateRule: (end_time: string) => isNew && isOver(end_time) && '提交截止时间已过，请重新选择',
    load() {
      if (form.name === preset) form.name = preset = usualName()
      void loadClasses()
      void loadTeachers()
    },
    /** Children who have left the classes show nowhere on the form; false while nobody knows who they are. */
    async dropLeavers() {
      if (!isNew || form.type !== 2 || !form.student_data.length) return true
      const present = await studentsIn(classes.data ?? [], form.student_data)
      if (present) form.student_data = present
      return !!present
    },
    /** What a service gets of it; of a stored one only what was changed here, over the newest version. */
    filled(newest = stored) {
      const here = reached({ ...form, ...files.paths() })
      const sent = newest ? overStored(reached(changeable(newest)), here) : here
      // A draft reaches whom its form shows.
      const { type, class_data, student_data } = newest && isDraft(newest) ? form : sent
      return {
        ...sent,
        type,
        class_data,
        student_data: type === 2 ? student_data : [],
        is_end: sent.end_time ? 1 : 2,
        audio: '',
        url_desc: '',
      }
    },
  }
}
