/*
 * Lets a teacher put forward a reward or a punishment for a student, which the head of the
 * department and then the principal decide. The checks make sure that student and type can be
 * found, and filing looks both up again by the same ids. The entry is stored with status 2 and
 * moves to 3 or 4 at the end.
 */
import { Refusal } from '../../http.ts'
import type { School } from '../index.ts'
import type { StudentReward } from '../studentRewards.ts'
import type { Flow } from '../workflow.ts'
import { agree, paper, reject, signed } from './examples.ts'
import { headThenPrincipal } from './steps.ts'

/** A teacher proposes a reward or a punishment of a student. */
export default function studentReward(school: School) {
  const { workflow, studentRewards, students } = school
  const flow: Flow<StudentReward> = {
    steps: headThenPrincipal(school),
    check(_, { student_id, type_id, cause, img }) {
      if (!students.find(student_id)) throw new Refusal('请选择学生姓名')
      if (!studentRewards.typeOf(type_id)) throw new Refusal('请选择奖惩类型')
      // A missing list and an empty one are refused alike.
      if (!img?.length) throw new Refusal('请上传附件')
      // A cause made up only of spaces counts as missing.
      if (!String(cause ?? '').trim()) throw new Refusal('请填写原因')
    },
    filed: ({ in_id, form, filed }) =>
      studentRewards.add({
        in_id,
        student: students.find(form.student_id)!,
        type: studentRewards.typeOf(form.type_id)!,
        cause: form.cause,
        img: form.img,
        status: 2,
        created_at: `${filed}:00`,
      }),
    shown: ({ subject }) => ({
      rows: {
        学生姓名: subject.student.name,
        班级: subject.student.class.name,
        奖惩类型: subject.type.name,
        奖惩原因: subject.cause,
        附件: '',
      },
      img: subject.img,
    }),
    ended: ({ subject }, outcome) => void (subject.status = outcome === 'agreed' ? 3 : 4),
  }
  workflow.register(31, flow)
  fileExamples(school)
}

function fileExamples({ workflow, studentRewards, students, files }: School) {
  // Goes by position: the first three types must stay in this order to fit the causes below.
  const [praise, reward, reprimand] = studentRewards.types
  const picture = files.add('rewards/student.svg', 'image/svg+xml', () => paper('情况说明', '详见正文。'))
  const cases = [
    [praise!, '主动帮助同学补习功课，得到全班好评'],
    [reward!, '获得区级作文比赛一等奖'],
    [reprimand!, '多次在走廊追逐打闹，提醒后仍未改正'],
  ] as const
  // From 56 days ago down to 4, four days apart.
  for (let i = 14; i > 0; i--) {
    const [type, cause] = cases[i % cases.length]!
    // The remainder picks both case and class: 14 gives the reprimand, class 403 and the pupil at
    // index 14, so that class needs at least 15 pupils.
    const student = students.inClass(401 + (i % 3))[i]!
    // The newest stays open, number 4 is rejected at the first step, and the rest pass both.
    const decisions = i === 1 ? [] : i === 4 ? [reject('请补充事情经过')] : [signed(), agree('')]
    const form = { flow_type: 31, student_id: student.id, type_id: type.id, cause, img: [picture] }
    workflow.example('13800000001', form, i * 4, ...decisions)
  }
}
