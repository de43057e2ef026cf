/*
 * Keeps the lessons that teachers open to colleagues and the evaluations these give, and counts
 * evaluations against a quota. A lesson is saved unpublished and issued by its teacher; only then
 * can those it is open to evaluate it. Each of them has one evaluation per lesson, which a second
 * one overwrites. For a chosen period, quotas works out the date ranges and quota counts within
 * each. The examples pass through save and evaluate like real input, so the same checks apply to
 * them.
 */
import dayjs, { type Dayjs } from 'dayjs'
import { list, type Params, Refusal, same } from '../http.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

/** A lesson that a teacher opens to colleagues. */
export interface OpenLesson {
  id: number
  teacher: Staff
  name: string
  class_name: string
  subject_name: string
  plan_data_name: string
  attend_class_time: string
  introduce: string
  remark: string
  /** who may evaluate it, in the order chosen; every colleague without a list */
  invited?: Staff[]
  isPublished: boolean
}
/** What a colleague thinks of one. */
export interface Evaluation {
  id: number
  lesson: OpenLesson
  staff: Staff
  score: number
  /**
   * 1 to 4, the place in grades counted from one; class_name is the letter there.
   */
  class: number
  class_name: string
  merit: string
  deficiency: string
  record: string
  remark: string
  created_at: string
}

const types = ['公开课', '示范课', '研讨课', '汇报课'].map((name, i) => ({ id: 36501 + i, name }))
const topics: Record<string, string[]> = {
  语文: ['《草原》', '《背影》', '《司马光》', '《桂花雨》', '口语交际：我最喜欢的节日'],
  数学: ['分数的初步认识', '圆的周长', '鸡兔同笼', '轴对称图形'],
  英语: ['At the Zoo', 'My Family', 'What time is it?'],
  科学: ['声音的传播', '植物的根', '电路与开关'],
  音乐: ['《茉莉花》'],
  体育: ['接力跑'],
  美术: ['剪纸窗花'],
}
const grades = ['A', 'B', 'C', 'D']
const praise = ['导入自然，学生参与度高', '板书清晰，重点突出', '小组合作组织得好']
const doubts = ['留给学生思考的时间偏少', '练习的层次可以再分明一些', '']

/** The lessons open to colleagues, the newest first, and what those think of them. */
export function makeLessons({ calendar, classes, staff }: School) {
  // Newest means last saved, since save adds at the front; the time of the lesson does not matter.
  const all: OpenLesson[] = []
  const evaluations: Evaluation[] = []

  const find = (id: unknown) => all.find((lesson) => same(lesson.id, id))
  const evaluationsOf = (lesson: OpenLesson) => evaluations.filter((one) => one.lesson === lesson)
  const evaluationBy = (lesson: OpenLesson, person: Staff) =>
    evaluations.find((one) => one.lesson === lesson && one.staff === person)
  // The default applies only when there is no list: an empty list invites nobody. The teacher and
  // people without a user_id are left out in both cases.
  const evaluatorsOf = ({ teacher, invited = staff.all }: OpenLesson) =>
    invited.filter((person) => person !== teacher && person.user_id)
  const isOpenTo = (lesson: OpenLesson, person: Staff) =>
    lesson.isPublished && evaluatorsOf(lesson).includes(person)

  function save(teacher: Staff, { name, attend_class_time, hearing_type, ...form }: Params) {
    if (!name || !dayjs(attend_class_time).isValid()) throw new Refusal('请填写课程名称和上课时间')
    const { class_name = '', subject_name = '', plan_data_name = '', introduce = '', remarks = '' } = form
    // The id grows with the length of the list, so it stays unique only while no lesson is
    // removed. Unknown teacher ids are dropped from the invited.
    const lesson: OpenLesson = {
      id: 36001 + all.length,
      teacher,
      name,
      class_name,
      subject_name,
      plan_data_name,
      attend_class_time,
      introduce,
      remark: remarks,
      invited: same(hearing_type, 2)
        ? list(form.teacher_ids).flatMap((id) => staff.byId(id) ?? [])
        : undefined,
      isPublished: false,
    }
    all.unshift(lesson)
    return lesson
  }

  function issue(teacher: Staff, id: unknown) {
    const lesson = find(id)
    // Refuses an unknown id and the lesson of somebody else with the same words.
    if (lesson?.teacher !== teacher) throw new Refusal('未找到该课程')
    lesson.isPublished = true
  }

  function evaluate(person: Staff, { course_accept_id, score, ...form }: Params, at = dayjs()) {
    const lesson = find(course_accept_id)
    if (!lesson || !isOpenTo(lesson, person)) throw new Refusal('您不在该课程的听课范围内')
    // The negation also catches a score that is not a number, as NaN fails both comparisons.
    if (!(Number(score) >= 0 && Number(score) <= 100)) throw new Refusal('评课得分应在0到100之间')
    const { merit = '', deficiency = '', record = '', remark = '' } = form
    // Class 1 gives A and 4 gives D; 0, 5 or a missing class finds no letter and is refused below.
    const class_name = grades[form.class - 1]
    if (!class_name) throw new Refusal('请选择评课等级')
    const given = { score: Number(score), class: Number(form.class), class_name }
    const said = { ...given, merit, deficiency, record, remark }
    const before = evaluationBy(lesson, person)
    // Keeps the id and created_at, so a correction does not move the evaluation to another day of
    // the quota.
    if (before) return Object.assign(before, said)
    const created_at = at.format('YYYY-MM-DD HH:mm:ss')
    evaluations.push({ id: 37001 + evaluations.length, lesson, staff: person, ...said, created_at })
  }

  /** Two lessons a week are to be observed. */
  function quota(person: Staff | undefined, from: Dayjs, to: Dayjs) {
    if (to.isBefore(from, 'day')) throw new Refusal('结束时间不能早于开始时间')
    const [start_time, end_time] = [from, to].map((day) => day.format('YYYY-MM-DD')) as [string, string]
    // Counts by the day of the evaluation, not of the lesson, with both ends included. The first
    // ten characters are the date, which compares as text.
    const done = evaluations.filter(({ staff, created_at }) => {
      const day = created_at.slice(0, 10)
      return staff === person && day >= start_time && day <= end_time
    })
    // Both ends count, hence + 1, and parts round up: 7 days ask for 2, 30 days for 9 and a single
    // day for 1.
    const plan_num = Math.ceil(((to.diff(from, 'day') + 1) * 2) / 7)
    const plan_num_no = Math.max(0, plan_num - done.length)
    return { plan_num, plan_num_yes: done.length, plan_num_no, start_time, end_time }
  }
  /** By the keys of the dictionary: today, this week, this month, days of the user's own, this term. */
  function quotas(person: Staff | undefined, { time_type, start_time, end_time }: Params) {
    const today = dayjs().startOf('day')
    const term = calendar.terms[0]!
    const [from, to] = [dayjs(term.start), dayjs(term.end)]
    if (same(time_type, 2)) {
      const monday = dayjs(calendar.monday())
      return [quota(person, monday, monday.add(6, 'day'))]
    }
    if (same(time_type, 3)) return [quota(person, today.startOf('month'), today.endOf('month'))]
    if (same(time_type, 4)) return [quota(person, dayjs(start_time || from), dayjs(end_time || today))]
    if (!same(time_type, 5)) return [quota(person, today, today)]
    // A term from 1 September to 20 January spans four whole months, so + 1 makes five entries.
    // Each month rounds up by itself, so their plans can add up to more than that of the term.
    const months = Array.from({ length: to.diff(from, 'month') + 1 }, (_, index) => from.add(index, 'month'))
    const children = months.map((month) => quota(person, month, month.endOf('month')))
    return [{ ...quota(person, from, to), children }]
  }

  function addExamples() {
    const taught = classes.all.flatMap(({ name, lessons }) =>
      lessons.filter(({ subject }) => topics[subject]).map((lesson) => ({ ...lesson, class_name: name })),
    )
    // Counts down because save adds at the front: i = 0 is saved last and ends up first.
    for (let i = 74; i >= 0; i--) {
      const { subject, teacher, class_name } = taught[(i * 5) % taught.length]!
      const names = topics[subject]!
      // Five lessons share a week, from calendar.monday(1) for i below 5 back to
      // calendar.monday(-13). Within a week i runs from Friday back to Monday.
      const day = dayjs(calendar.monday(1 - Math.floor(i / 5))).add(4 - (i % 5), 'day')
      const lesson = save(teacher, {
        name: names[Math.floor(i / 5) % names.length],
        class_name,
        subject_name: subject,
        plan_data_name: `第${1 + (i % 6)}节`,
        attend_class_time: day.format(`YYYY-MM-DD ${['08:30', '10:20', '14:10'][i % 3]}`),
        introduce: `${class_name}${subject}${types[i % types.length]!.name}，欢迎同事听课指导。`,
        remarks: i % 4 ? '' : '请提前五分钟到教室',
      })
      lesson.isPublished = true
    }
    const colleagues = staff.all.filter(({ subject }) => subject)
    const observed = all.filter(({ attend_class_time }) => dayjs().isAfter(attend_class_time, 'day'))
    for (const [index, lesson] of observed.entries()) {
      // One of them has more than a page of evaluations.
      const isFirst = lesson === observed.find(({ teacher }) => teacher === staff.all[0])
      // Fourteen people for that one, three for the others: index 10 takes places 1 to 3.
      const evaluators = isFirst ? colleagues.slice(3, 17) : colleagues.slice(index % 9, (index % 9) + 3)
      for (const [n, person] of evaluators.entries()) {
        // evaluate would throw for the teacher of the lesson and so stop the making of the school.
        if (person === lesson.teacher) continue
        // Stays between 84 and 97. Index 2 with n = 1 gives 89, which is below 90 and so class 2.
        const score = 84 + ((index + n * 3) % 14)
        evaluate(
          person,
          {
            course_accept_id: lesson.id,
            score,
            class: score < 90 ? 2 : 1,
            merit: praise[(index + n) % praise.length],
            deficiency: doubts[(index + n) % doubts.length],
            record: n % 2 ? '课后可以把课件分享给同组老师' : '',
          },
          dayjs(lesson.attend_class_time).add(2, 'hour'),
        )
      }
    }
  }
  // Has to come after the constants above, which it uses through save and evaluate.
  addExamples()

  return {
    all,
    types,
    find,
    save,
    issue,
    evaluate,
    evaluationsOf,
    evaluationBy,
    evaluatorsOf,
    isOpenTo,
    quotas,
  }
}
