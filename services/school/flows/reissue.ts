/*
 * Lets a member of staff ask for a wrong start or end of a working day to be set right. A request
 * passes the tests on its day, side and moment, is stored with status 2, and ends at 3 or 4. Only
 * an agreed one goes on to the attendance. The side is worked out by the same function in testing
 * and in storing, so both speak of the same half of the day. Registration comes before the
 * examples, which refer to the flow by its number 24.
 */
import dayjs from 'dayjs'
import { Refusal, same } from '../../http.ts'
import type { Side } from '../attendance.ts'
import type { School } from '../index.ts'
import type { Reissue } from '../reissues.ts'
import type { Flow } from '../workflow.ts'
import { agree, reject, signed } from './examples.ts'
import { headThenPrincipal } from './steps.ts'

/**
 * Whatever `same` does not match with 1 counts as 'below', so an unknown type is not refused here.
 */
const sideOf = (type: unknown): Side => (same(type, 1) ? 'up' : 'below')

export default function reissue(school: School) {
  const { workflow, attendance, reissues } = school
  const flow: Flow<Reissue> = {
    steps: headThenPrincipal(school),
    check({ staff }, { date, date_time, type }) {
      if (!staff || !dayjs(date).isValid()) throw new Refusal('请选择补卡日期')
      const day = attendance.dayOf(staff, date)
      // Asked before the test for a wrong side, so a settled side gets its own message whatever
      // its state.
      if (attendance.isSettled(day, sideOf(type)))
        throw new Refusal('当前已提交补卡、假勤审批或已被管理员校准')
      if (!attendance.isWrong(day, sideOf(type))) throw new Refusal('该班次无需补卡')
      // A comparison of text, with the space closing the date: for 2024-05-06 the moment
      // 2024-05-06 08:30 passes and 2024-05-07 08:30 does not.
      if (!String(date_time).startsWith(`${date} `)) throw new Refusal('补卡时间应在补卡日期当天')
      // A moment that cannot be parsed is refused here too, since an invalid date is before
      // nothing.
      if (!dayjs(date_time).isBefore(dayjs())) throw new Refusal('不可选择未来时间')
    },
    filed: ({ in_id, applicant, form, filed }) =>
      reissues.add({
        in_id,
        staff: applicant.staff!,
        filed,
        date: form.date,
        side: sideOf(form.type),
        shift: form.type_name,
        moment: form.date_time,
        content: form.content ?? '',
        remark: form.remark ?? '',
        status: 2,
      }),
    shown: ({ subject }) => ({
      rows: {
        补卡日期: subject.date,
        补卡班次: subject.shift,
        补卡时间: subject.moment,
        补卡事由: subject.content,
        备注: subject.remark,
      },
    }),
    ended({ subject }, outcome) {
      subject.status = outcome === 'agreed' ? 3 : 4
      if (outcome === 'agreed') attendance.setRight(subject)
    },
  }
  workflow.register(24, flow)
  fileExamples(school)
}

/** More than a page of them, all from before the last month: what is recent is left to be set right. */
function fileExamples({ workflow, attendance, staff }: School) {
  const phone = '13800000005'
  const teacher = staff.byPhone(phone)!
  const sides = [
    { side: 'up', type: 1, type_name: '上班', due: '08:30' },
    { side: 'below', type: 2, type_name: '下班', due: '17:30' },
  ] as const
  const first = dayjs().startOf('month').subtract(1, 'month')
  // Goes from the oldest day to the newest. On 20 May `first` is 1 April, so the last day tried is
  // 31 March.
  for (let back = 60; back > 0; back--) {
    const date = first.subtract(back, 'day').format('YYYY-MM-DD')
    const day = attendance.dayOf(teacher, date)
    // At most one example for a day: if both sides are wrong, the morning wins because it stands
    // first in `sides`.
    const wrong = sides.find(({ side }) => attendance.isWrong(day, side))
    if (!wrong) continue
    const { side, type, type_name, due } = wrong
    const made = day[side] ? `(${day[side].time})` : ''
    // Filed the day after the day in question: a date 40 days back is filed 39 days ago. Where
    // `back` divides by 4 the head of the department rejects it; the others pass both steps.
    workflow.example(
      phone,
      {
        flow_type: 24,
        date,
        date_time: `${date} ${due}`,
        type,
        type_name: `${type_name}-${attendance.stateName(day, side)}${made}`,
        content: type === 1 ? '早上带学生参加比赛，未能按时打卡' : '放学护送学生离校，忘记打卡',
      },
      dayjs().diff(date, 'day') - 1,
      ...(back % 4 ? [signed(), agree('')] : [reject('请先与教务处核对')]),
    )
  }
}
