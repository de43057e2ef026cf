/*
 * Registers kind 25, which keeps a record of overtime in `overtimes` and sets its status to 3 or 4
 * at the end. The members and hours shown come from that record, not from the form. The examples
 * are spread over the staff, so that the list of the whole school grows and not just that of one
 * person.
 */
import dayjs from 'dayjs'
import { list, Refusal } from '../../http.ts'
import type { School } from '../index.ts'
import { memberNames, type Overtime } from '../overtimes.ts'
import type { Flow } from '../workflow.ts'
import { agree, reject, signed } from './examples.ts'
import { headThenPrincipal } from './steps.ts'

export default function overtime(school: School) {
  const { workflow, overtimes, staff } = school
  const flow: Flow<Overtime> = {
    steps: headThenPrincipal(school),
    check(_, { start_time, end_time, duration }) {
      // Validity has to be tested first: `isBefore` is false for an invalid date, so the next line
      // would let it pass.
      if (!dayjs(start_time).isValid() || !dayjs(end_time).isValid()) throw new Refusal('请选择加班时间')
      if (dayjs(end_time).isBefore(start_time)) throw new Refusal('开始时间不能大于结束时间')
      if (!(Number(duration) > 0)) throw new Refusal('加班时长有误，请重新填写')
    },
    // Ids of unknown members are skipped. The hours stay text, so '2.50' is shown as it was
    // written.
    filed: ({ in_id, applicant, form }) =>
      overtimes.add({
        in_id,
        staff: applicant.staff!,
        members: list(form.member_data).flatMap((id) => staff.byId(id) ?? []),
        start: form.start_time,
        end: form.end_time,
        hours: String(form.duration),
        content: form.content ?? '',
        status: 2,
      }),
    shown: ({ subject }) => ({
      rows: {
        开始时间: subject.start,
        结束时间: subject.end,
        加班时长: `${subject.hours}小时`,
        成员: memberNames(subject),
        加班事由: subject.content,
      },
    }),
    ended: ({ subject }, outcome) => void (subject.status = outcome === 'agreed' ? 3 : 4),
  }
  workflow.register(25, flow)
  fileExamples(school)
}

/** Those of the whole school fill more than a page. */
function fileExamples({ workflow, staff }: School) {
  const reasons = ['筹备校园开放日', '整理期末试卷', '布置艺术节舞台', '核对学籍资料']
  // Up to 14 people with a post of type 1 who lead nothing.
  const applicants = staff.all.filter(({ post, leads }) => post.type === 1 && !leads).slice(0, 14)
  applicants.forEach((applicant, index) => {
    // Six days apart, from 100 days ago down to 22 for the last of 14, each filed a day earlier.
    // Odd ones last until 20:30, which matches their 2.50 hours.
    const day = dayjs()
      .subtract(100 - index * 6, 'day')
      .format('YYYY-MM-DD')
    // Nobody is listed as a member of their own application; the slice below then takes none, one
    // or two colleagues.
    const colleagues = staff.inDepartment(applicant.department).filter((one) => one !== applicant)
    workflow.example(
      applicant.phone,
      {
        flow_type: 25,
        start_time: `${day} 18:00`,
        end_time: `${day} 20:${index % 2 ? '30' : '00'}`,
        duration: index % 2 ? '2.50' : '2.00',
        member_data: colleagues.slice(0, index % 3).map(({ id }) => id),
        content: reasons[index % reasons.length],
      },
      101 - index * 6,
      ...(index === 5 ? [reject('请安排在工作时间内完成')] : [signed(), agree('')]),
    )
  })
}
