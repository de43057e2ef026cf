/*
 * Registers kind 16, which turns a form into an entry in `outings` and keeps that entry's status
 * in step with the workflow. Once filed, the rows are read from the entry and not from the form,
 * so they show the tidied times and the resolved companions. The examples filed afterwards cover
 * waiting, half decided, agreed and rejected applications.
 */
import dayjs from 'dayjs'
import { list } from '../../http.ts'
import type { School } from '../index.ts'
import { momentOf } from '../leaves.ts'
import { hoursBetween, namesOf, type Outing } from '../outings.ts'
import type { Flow } from '../workflow.ts'
import { agree, awayDays, reject, signed } from './examples.ts'
import { headThenPrincipal } from './steps.ts'

export default function goOut(school: School) {
  const { workflow, outings, staff } = school
  const flow: Flow<Outing> = {
    steps: headThenPrincipal(school),
    // The number of hours is dropped here; a check refuses by throwing, so that is all this call
    // can contribute.
    check: (_, { start_time, end_time }) => void hoursBetween(start_time, end_time),
    // Companions whose id is unknown are left out silently. Times are cut to 16 characters, which
    // is up to the minute. The hours of the form win unless they are 0 or no number; then they are
    // worked out from the times.
    filed: ({ in_id, applicant, form }) =>
      outings.add({
        in_id,
        staff: applicant.staff!,
        companions: list(form.teach_ids).flatMap((id) => staff.byUserId(id) ?? []),
        location: form.location,
        contact: form.contact,
        start: momentOf(form.start_time, 'start').slice(0, 16),
        end: momentOf(form.end_time, 'end').slice(0, 16),
        time_num: Number(form.time_num) || hoursBetween(form.start_time, form.end_time),
        content: form.content ?? '',
        remark: form.remark ?? '',
        status: 2,
      }),
    shown: ({ subject }) => ({
      rows: {
        出访地点: subject.location,
        联系人: subject.contact,
        出访时间: subject.start,
        返回时间: subject.end,
        外出原因: subject.content,
        同行人员: namesOf(subject),
        外出时长: `${subject.time_num}小时`,
        备注: subject.remark,
      },
    }),
    ended: ({ subject }, outcome) => void (subject.status = outcome === 'agreed' ? 3 : 4),
  }
  workflow.register(16, flow)
  fileExamples(school)
}

/** At every stage; those of one teacher fill more than a page. */
function fileExamples(school: School) {
  const { workflow, staff } = school
  const teacher = '13800000005'
  // The hour is written without padding, so `from` has to be 10 or more to keep two digits.
  // outing(4, 13, 3, …) runs from 13:00 to 16:00 in four days.
  const outing = (day: number, from: number, hours: number, [location, contact, content]: string[]) => {
    const at = (hour: number) => `${dayjs().add(day, 'day').format('YYYY-MM-DD')} ${hour}:00`
    return { flow_type: 16, location, contact, content, start_time: at(from), end_time: at(from + hours) }
  }
  const visits = [
    ['区教育局', '温老师', '送交教研材料'],
    ['市图书馆', '柳馆长', '商量读书节借书'],
    ['青山小学', '松老师', '听课交流'],
  ]
  for (let i = 12; i > 0; i--) {
    workflow.example(teacher, outing(-i * 8, 13, (i % 3) + 2, visits[i % 3]!), i * 8 + 1, signed(), agree(''))
  }
  // These days are today or earlier, so `2 - day` files the application two days before the
  // outing.
  for (const [index, { phone, day }] of awayDays(school, 1).entries()) {
    workflow.example(
      phone,
      outing(day, 13, (index % 3) + 1, visits[index % 3]!),
      2 - day,
      signed(),
      agree(''),
    )
  }
  workflow.example(teacher, outing(-2, 10, 2, visits[1]!), 4, reject('当天有教研活动，请改期'))
  const teach_ids = [staff.byPhone('13800000004')!.user_id]
  // Only the first step has signed, so this one waits for the second; the one below has no
  // decision at all.
  workflow.example(teacher, { ...outing(4, 13, 3, visits[2]!), teach_ids, remark: '乘地铁前往' }, 1, signed())
  workflow.example('13900000104', outing(3, 10, 2, visits[0]!), 1)
}
