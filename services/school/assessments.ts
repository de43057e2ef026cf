import dayjs from 'dayjs'
import { list, type Params, Refusal, same } from '../http.ts'
import { type Item, makeThemes, stateOf, type Task } from './assessmentThemes.ts'
import type { SchoolClass } from './classes.ts'
import type { Department } from './departments.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

/** Points for one teacher or one class. */
export interface Score {
  id: number
  batch: Batch
  target: Target
  item: Item
  /** 1 added, 2 deducted; the points have no sign */
  type: 1 | 2
  points: number
  remarks: string
  /** 1 agreed, 2 pending, 3 rejected, 4 withdrawn */
  state: 1 | 2 | 3 | 4
}
export type Target = Staff | SchoolClass

/** `teacher_id` or `class_id`. */
export const numberOf = (target: Target) => ('teacher_id' in target ? target.teacher_id : target.id)

/** The scores of one save, which are sent and decided together. */
export interface Batch {
  id: number
  serial: string
  task: Task
  scorer: Staff
  /** Points that somebody asks for, in place of points given. */
  isBonus: boolean
  explain: string
  images: string[]
  saved: string
  /** 1 agreed, 2 pending, 3 rejected */
  state: 1 | 2 | 3
  /** Its approval, once sent. */
  in_id: number | null
  scores: Score[]
}

/** The score book: every result and figure of the assessments is counted from its batches. */
export function makeAssessments({ staff, departments, classes }: School) {
  const themes = makeThemes()
  const tasks = themes.flatMap((theme) => theme.tasks)
  const items = themes.flatMap(({ groups }) =>
    groups.flatMap(({ nodes }) => nodes.flatMap((node) => node.items)),
  )
  const batches: Batch[] = []
  let lastScore = 66000

  function pick<T>(all: readonly T[], id: unknown, what: string, idOf: (one: T) => unknown) {
    const one = all.find((each) => same(idOf(each), id))
    if (!one) throw new Refusal(`未找到该${what}`)
    return one
  }
  const byId = ({ id }: { id: number }) => id
  const task = (id: unknown) => pick(tasks, id, '考核任务', byId)
  const target = ({ theme }: Pick<Task, 'theme'>, id: unknown) =>
    pick<Target>(theme.kind === 1 ? staff.all : classes.all, id, '考核对象', numberOf)
  const scores = () => batches.flatMap((batch) => batch.scores)

  const teams = ['语文组', '数学组', '英语组', '科学组', '艺体组'].map(departments.named)
  const lowerGrades = departments.named('低年级组')
  /** The teachers who are assessed, by department. Class teachers of the first two grades belong to two of them. */
  function teachers(): { department: Department; people: Staff[] }[] {
    const leading = classes.all.slice(0, 4).map(({ teacher }) => teacher)
    return [
      ...teams.map((department) => ({ department, people: staff.inDepartment(department) })),
      {
        department: lowerGrades,
        people: [...new Set([...staff.inDepartment(lowerGrades), ...leading])],
      },
    ]
  }
  const assesses = (person: Staff) => teachers().some(({ people }) => people.includes(person))
  const classesOf = ({ without }: Task) => classes.all.filter(({ grade }) => grade.name !== without)

  return {
    themes,
    tasks,
    batches,
    /** What counts: the scores that were agreed. */
    agreed: () => scores().filter(({ state }) => state === 1),
    /** The teaching-research groups. */
    teams,
    task,
    /** Whoever is assessed in a task, by `teacher_id` or `class_id`. */
    target,
    batch: (id: unknown) => pick(batches, id, '考核批次', byId),
    theme: (id: unknown) => pick(themes, id, '考核主题', byId),
    teachers,
    assesses,
    classesOf,
    /** The task that pickers start with. */
    isCurrent: (one: Task) => one === one.theme.tasks.find((other) => stateOf(other) === 1),

    save(scorer: Staff, form: Params, saved = dayjs()) {
      const made: Batch = {
        id: 6401 + batches.length,
        serial: `KH${saved.format('YYYYMMDD')}${String(batches.length + 1).padStart(4, '0')}`,
        task: task(form.secondly_id),
        scorer,
        isBonus: same(form.is_add, 1),
        explain: form.explain ?? '',
        images: list(form.img),
        saved: saved.format('YYYY-MM-DD HH:mm'),
        state: 2,
        in_id: null,
        scores: [],
      }
      made.scores = ((form.list ?? []) as Params[]).map((row): Score => {
        if (!(Number(row.score) > 0)) throw new Refusal('请填写分值')
        return {
          id: ++lastScore,
          batch: made,
          target: target(made.task, row.teacher_id ?? row.class_id),
          item: pick(items, row.charge_id, '考核项', byId),
          type: same(row.type, 1) ? 1 : 2,
          points: Number(row.score),
          remarks: row.remarks ?? '',
          state: 2,
        }
      })
      if (!made.scores.length) throw new Refusal('请选择考核对象')
      batches.push(made)
      return made
    },

    withdraw(ids: unknown) {
      for (const id of list(ids)) {
        const score = pick(scores(), id, '评分记录', byId)
        if (score.batch.in_id) throw new Refusal('该批次已提交审核，不能撤回')
        score.state = 4
      }
    },

    /** Nothing is sent twice, nor without a score. */
    checkSending({ in_id, scores }: Batch) {
      if (in_id) throw new Refusal('该批次已提交审核，请勿重复提交')
      if (scores.every(({ state }) => state === 4)) throw new Refusal('该批次没有可提交的评分记录')
    },

    decide(decided: Batch, outcome: 'agreed' | 'rejected') {
      decided.state = outcome === 'agreed' ? 1 : 3
      for (const score of decided.scores) if (score.state === 2) score.state = decided.state
    },
  }
}
