/*
 * Handles leave for a child, from the application by the family to the decision of the class
 * teacher. The form is read by `fromForm` twice, once while it is checked and once to make the
 * stored leave. That leave starts with status 2 and ends at 3 when agreed or 4 when rejected, and
 * a rejection also keeps the teacher's remark. The examples then give every class leaves that are
 * agreed, rejected and still open.
 */
import dayjs from 'dayjs'
import { type Params, Refusal, same } from '../../http.ts'
import type { School } from '../index.ts'
import { leaveTypes, type StudentLeave } from '../studentLeaves.ts'
import type { Student } from '../students.ts'
import { type Decision, type Flow, studentApplicant } from '../workflow.ts'
import { agree, paper, reject } from './examples.ts'
import { opinion } from './steps.ts'

/** Families apply, the class teacher decides. */
export default function studentLeave(school: School) {
  const { workflow, studentLeaves } = school
  const flow: Flow<StudentLeave> = {
    steps({ student }) {
      if (!student) throw new Refusal('请切换到学生身份')
      return [{ name: '班主任审批', by: [student.class.teacher], fields: [opinion] }]
    },
    check({ student }, form) {
      if (!same(form.student_id, student?.student_id)) throw new Refusal('只能为自己的孩子请假')
      // The result is dropped: the call is here so that anything it throws stops the application
      // before it is filed.
      studentLeaves.fromForm(student!, form)
      if (!form.sign) throw new Refusal('请签名')
    },
    // The spread comes first, so the fields named after it win over what `fromForm` returns.
    filed: ({ in_id, applicant, form, filed }) =>
      studentLeaves.add({
        ...studentLeaves.fromForm(applicant.student!, form),
        in_id,
        img: form.img ?? [],
        sign: form.sign,
        status: 2,
        created_at: `${filed}:00`,
      }),
    // With no pictures the spread gets 0, which adds nothing, so the row for attachments is
    // missing.
    shown: ({ subject }) => ({
      rows: {
        学生姓名: subject.student.name,
        班级: subject.student.class.name,
        请假类型: leaveTypes[subject.type],
        开始时间: subject.start,
        结束时间: subject.end,
        请假原因: subject.reason,
        备注: subject.remarks,
        ...(subject.img.length && { 附件: '' }),
        家长签字: '',
      },
      img: subject.img,
      sign: subject.sign,
    }),
    ended({ subject, steps }, outcome) {
      const isAgreed = outcome === 'agreed'
      subject.status = isAgreed ? 3 : 4
      subject.confirmed = isAgreed
      // Takes the remark of the first step in state 2; if there is none, the refusal is an empty
      // string.
      if (!isAgreed) subject.refusal = steps.find(({ state }) => state === 2)?.remark ?? ''
    },
  }
  workflow.register(30, flow)
  fileExamples(school)
}

/** Some children of every class, in all states, this month and before. */
function fileExamples({ workflow, classes, students, files }: School) {
  // Midnight, so that differences to other days come out as whole days.
  const today = dayjs().startOf('day')
  const note = files.add('leaves/note.svg', 'image/svg+xml', () => paper('诊断证明', '建议在家休息一天。'))
  /** Days ago, but not before this month. */
  const recently = (days: number) => today.subtract(Math.min(days, today.date() - 1), 'day')

  // The last day counts: two days from 6 May end on 7 May at 17:00. Filing falls on the day before
  // the leave starts, and `more` comes last so that it can replace the default type 2.
  function file(student: Student, from: dayjs.Dayjs, days: number, more: Params, ...decisions: Decision[]) {
    const form = {
      flow_type: 30,
      student_id: student.student_id,
      leave_type: 2,
      leave_start: from.format('YYYY-MM-DD 07:00'),
      leave_end: from.add(days - 1, 'day').format('YYYY-MM-DD 17:00'),
      sign: 'school/signature.svg',
      ...more,
    }
    workflow.example(studentApplicant(student), form, today.diff(from, 'day') + 1, ...decisions)
  }

  for (const one of classes.all) {
    const group = students.inClass(one.id)
    for (const student of group.slice(0, 4)) {
      // Starts 12 days ago, and the next one 6 days ago, but never before this month: on the 20th
      // that is the 8th and the 14th, on the 5th both fall on the 1st.
      file(student, recently(12), 1, { leave_desc: '发烧，需要在家休息', img: [note] }, agree('好好休息'))
      const wedding = { leave_type: 1, leave_desc: '参加亲戚婚礼' }
      file(student, recently(6), 1, wedding, reject('当天有期中测试，请另选时间'))
    }
    // The third and fourth pupil also have a leave from today, one undecided and one agreed, so
    // each class needs at least four pupils.
    file(group[2]!, today, 1, { leave_type: 1, leave_desc: '去医院复查视力' })
    file(group[3]!, today, 2, { leave_desc: '感冒，医生建议休息两天' }, agree('早日康复'))
  }
}
