/*
 * Connects batches of scores with the approval workflow and fills the school with examples of
 * them. One flow serves teachers and classes: it checks a batch before sending, ties the filed
 * request to it by `in_id`, and hands the outcome back to the assessments. The examples take the
 * same path in order, saving a batch first and then filing a request with its id. They rely on the
 * positions of themes and on the names of items and departments.
 */
import dayjs from 'dayjs'
import { CLASS_SCORES, TEACHER_SCORES } from '../../../src/applications.ts'
import { type Batch, numberOf, type Target } from '../assessments.ts'
import { stateOf, type Task } from '../assessmentThemes.ts'
import type { School } from '../index.ts'
import type { Staff } from '../staff.ts'
import { asApplicant, type Decision, type Flow } from '../workflow.ts'
import { agree, paper, reject } from './examples.ts'

/** Batches of scores, of teachers and of classes. */
export default function assessments(school: School) {
  const { workflow, staff, assessments } = school
  const flow: Flow<Batch> = {
    canBeFree: true,
    steps: () => [{ name: '校长审批', by: [staff.principal] }],
    check: (_, form) => assessments.checkSending(assessments.batch(form.id)),
    filed: ({ in_id, form }) => Object.assign(assessments.batch(form.id), { in_id }),
    shown: ({ subject: { id, task, isBonus, scores, explain, images } }) => ({
      rows: {
        考核主题: task.theme.name,
        考核任务: task.name,
        提交类型: isBonus ? '加分申请' : '评分',
        评分数量: scores.filter(({ state }) => state !== 4).length,
        事件描述: explain,
        附件: '',
      },
      img: images,
      teacher_exam_id: id,
    }),
    ended: ({ subject }, outcome) => assessments.decide(subject, outcome),
  }
  workflow.register(TEACHER_SCORES, flow)
  workflow.register(CLASS_SCORES, flow)
  fileExamples(school)
}

/** What is looked at every month: item, points (below 0 deducted), event, remark. */
type Check = [item: string, points: number, explain: string, remarks: string]
const lessons: Check[] = [
  ['早读到岗', -2, '早读巡查', '请提前五分钟到班'],
  ['教案质量', 3, '教案抽查', '环节完整，重点突出'],
  ['课堂纪律', -1, '推门听课', '请关注后排学生'],
  ['批改及时', 2, '作业检查', '批改细致'],
  ['公开课', 5, '校级公开课', '课堂生动'],
]
const rounds: Check[] = [
  ['地面与桌椅', -2, '午间卫生检查', '桌椅未对齐'],
  ['课间秩序', 2, '课间巡查', '文明有序'],
  ['走廊清扫', -1, '包干区检查', '拖把未归位'],
  ['升旗仪式', 3, '周一升旗', '队列整齐'],
]

/** Of so many, three get the points: no two checks meet the same people again and again. */
const spread = [5, 7, 11, 8, 13]

function fileExamples({ workflow, staff, departments, assessments, files, classes }: School) {
  const person = (phone: string) => staff.byPhone(phone)!
  const [head, principal, teacher] = ['13800000001', '13800000002', '13800000005'].map(person)
  const [dean, deputy] = staff.inDepartment(departments.named('教务处'))
  const [warden, assistant] = staff.inDepartment(departments.named('德育处'))
  const daily = assessments.themes[1].tasks
  const ofClasses = assessments.themes[3].tasks
  // Needs a task in state 1 among the daily ones; the examples below are filed under it.
  const current = daily.find((task) => stateOf(task) === 1)!
  const picture = (name: string, title: string) =>
    files.add(`assessments/${name}.svg`, 'image/svg+xml', () => paper(title, '考核记录'))
  const photos = [picture('round-1', '巡查记录'), picture('round-2', '签到表')]

  /** A batch saved some days ago; with an approver it was sent, too. */
  function file(
    scorer: Staff,
    task: Task,
    [name, points, explain, remarks]: Check,
    targets: Target[],
    daysAgo: number,
    { by, decision, ...more }: { by?: Staff; decision?: Decision; is_add?: 1; img?: string[] } = {},
  ) {
    // Items are found by name within the task's theme, so a check whose name is missing there
    // fails at `item.id`.
    const item = task.theme.groups
      .flatMap(({ nodes }) => nodes.flatMap(({ items }) => items))
      .find((one) => one.name === name)!
    // The sign moves into `type` and the score stays positive: -2 becomes score 2 with type 2, and
    // 3 becomes score 3 with type 1.
    const about = { charge_id: item.id, score: Math.abs(points), type: points > 0 ? 1 : 2, remarks }
    const { kind } = task.theme
    const rows = targets.map((target) => ({
      ...about,
      [kind === 1 ? 'teacher_id' : 'class_id']: numberOf(target),
    }))
    const saved = dayjs().subtract(daysAgo, 'day').startOf('day').add(8, 'hour')
    const { id } = assessments.save(scorer, { secondly_id: task.id, list: rows, explain, ...more }, saved)
    // Without an approver the batch stays saved but unsent. With one but no decision, the request
    // is filed without an outcome.
    if (!by) return
    const form = { flow_type: 26 + kind, id, is_optional: 1, optional_user: [by.user_id] }
    workflow.example(asApplicant(scorer), form, daysAgo, ...(decision ? [decision] : []))
  }

  // 林青禾 has asked 13800000001 to agree.
  const colleagues = staff.inDepartment(head.department)
  const early: Check = ['早读到岗', -2, '早读铃响后到班', '已当面提醒']
  file(person('13900000104'), current, early, colleagues.slice(3, 6), 1, { by: head, img: photos })

  // More than a page of one scorer's own, at every stage.
  for (let i = 22; i > 0; i--) {
    const check: Check = ['听课记录', 1, `第${23 - i}次听课`, '记录完整']
    // Of the 22 batches, those with i from 22 to 4 are sent: 18 and 9 are rejected, the other 17
    // agreed. The last three are only saved.
    const stage = i > 3 ? { by: dean, decision: i % 9 ? agree() : reject('记录不完整') } : {}
    // The index runs from 3 to 7, so the head's department needs at least eight people.
    // `Math.ceil(i / 2)` puts two batches on each day, from 11 days ago to yesterday.
    file(head, current, check, [colleagues[3 + (i % 5)]], Math.ceil(i / 2), stage)
  }
  file(head, current, ['公开课', 5, '区级公开课', '反响很好'], [colleagues[4]], 1, { by: principal })

  // The teacher is scorer and target at once, as somebody asking for a bonus of their own.
  const bonus = (task: Task, explain: string, stage = {}) =>
    file(teacher, task, ['公开课', 3, explain, '附活动照片'], [teacher], 2, {
      is_add: 1,
      img: photos,
      ...stage,
    })
  bonus(current, '组内公开课', { by: principal, decision: agree() })
  bonus(current, '读书节讲座', { by: principal, decision: reject('请补充签到表') })
  bonus(current, '校际交流课')

  const ownClass = ofClasses.find((task) => stateOf(task) === 1)!
  file(head, ownClass, ['活动获奖', 5, '合唱比赛一等奖', ''], [classes.all[0]], 2, {
    by: principal,
    is_add: 1,
  })

  // Places a batch shortly before the task's end: one that ended 10 days ago gives 12 days. For a
  // task still running the difference is negative or small, and the minimum of 1 keeps the batch
  // from lying in the future.
  const sinceEnd = (task: Task) => Math.max(1, dayjs().diff(task.end, 'day') + 2)
  /** Every month some of them, so that totals differ and some are equal. */
  const month = (task: Task, at: number, checks: Check[], all: Target[], scorer: Staff, by: Staff) => {
    for (const [c, check] of checks.entries()) {
      // With at = 1 and c = 0 the test is (i * 2 + 1) % 5 < 3, which takes i = 0, 2 and 3 of the
      // first five. `spread` needs an entry for each check: without one the remainder is NaN and
      // nobody is chosen.
      const targets = all.filter((_, i) => (i * ((at % 4) + 1) + at + c) % spread[c] < 3)
      file(scorer, task, check, targets, sinceEnd(task) + c, { by, decision: agree(), img: c ? [] : photos })
    }
  }
  // The set counts a person once who appears in several groups.
  const teachers = [...new Set(assessments.teachers().flatMap(({ people }) => people))]
  const begun = (task: Task) => stateOf(task) !== 3
  for (const [at, task] of daily.filter(begun).entries()) month(task, at, lessons, teachers, dean, deputy)
  for (const [at, task] of ofClasses.filter(begun).entries())
    month(task, at, rounds, assessments.classesOf(task), warden, assistant)
  // Exactly five have a place here.
  const [, lastHalf] = assessments.themes[0].tasks
  const letter: Check = ['关爱学生', 2, '家长来信表扬', '']
  const agreed = { by: deputy, decision: agree() }
  // The slices overlap from the front, so at 2 points a letter the five get 8, 6, 4, 2 and 2: a
  // ranking with a tie at its end.
  for (const count of [5, 3, 2, 1])
    file(dean, lastHalf, letter, teachers.slice(0, count), sinceEnd(lastHalf) + count, agreed)
}
