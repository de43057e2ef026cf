/*
 * Takes in reports of work done, one amount for each kind of work, and sends them through approval
 * as one application. Two differently shaped forms are first brought into one list, which both the
 * check and the filing use. Filing makes a separate report for each kind with an amount, and the
 * subject keeps hold of them all. When the flow ends, its outcome, the approver and the remark are
 * copied to every one of these reports.
 */
import { list, type Params, Refusal, same } from '../../http.ts'
import type { School } from '../index.ts'
import type { Staff } from '../staff.ts'
import type { Flow } from '../workflow.ts'
import type { WorkReport } from '../workReports.ts'
import { paper, signed } from './examples.ts'
import { headThenPrincipal } from './steps.ts'

/** Work that somebody files for approval: an amount for each kind, with photos on the longer form. */
export interface FiledWork {
  id: number
  staff: Staff
  /**
   * Kept whole, because the names of the year and the term are read from it when the application
   * is shown.
   */
  form: Params
  works: { report: WorkReport; img: string[] }[]
  state: 'running' | 'agreed' | 'rejected'
  updated_at: string
}
/**
 * The codes for finished reports; one that is still waiting has 1, set on filing.
 */
const recordStates = { agreed: 2, rejected: 3 } as const

export default function workload(school: School) {
  const { workflow, workReports, staff } = school
  // Raised before use, so the first id is 26001. It lives in this call and starts again with each
  // new school.
  let last = 26000

  /** Both forms name the kinds in lists of their own. */
  function entered({ chargeList, charge_id, man_hour, img }: Params) {
    // One form has a list of items, the other parallel lists matched by position: `charge_id`
    // [801, 806] with `man_hour` [3, 2] gives 3 for 801 and 2 for 806, each with its own list of
    // photos.
    const entries: { id: unknown; amount: unknown; img: string[] }[] = chargeList
      ? chargeList.map((item: Params) => ({ id: item.id, amount: item.man_hour, img: [] }))
      : list(charge_id).map((id, i) => ({ id, amount: man_hour?.[i], img: img?.[i] ?? [] }))
    return entries.map(({ id, amount, img }) => {
      const kind = workReports.kinds.find((one) => same(one.id, id))
      if (!kind) throw new Refusal('工作项已变更，请重新打开')
      // Written as a negation so that NaN fails as well: 'abc' and -1 are refused, while an empty
      // amount counts as 0.
      if (!(Number(amount || 0) >= 0)) throw new Refusal(`${kind.name}的工作量有误`)
      return { kind, amount: Number(amount || 0), img }
    })
  }

  const flow: Flow<FiledWork> = {
    steps: headThenPrincipal(school),
    // Run only for the refusals it throws; `filed` reads the form again.
    check: (_, form) => void entered(form),
    filed({ applicant, form, filed }) {
      // Kinds with an amount of 0 are valid but make no report.
      const works = entered(form).filter(({ amount }) => amount)
      return {
        id: ++last,
        staff: applicant.staff!,
        form,
        works: works.map(({ kind, amount, img }) => ({
          report: workReports.add({
            staff: applicant.staff!,
            kind,
            term_id: Number(form.year_term_id),
            created_at: `${filed}:00`,
            content: form.content ?? `${form.work_time}${kind.name}`,
            man_hour: amount,
            remark: form.remark ?? null,
            state: 1,
            answer: null,
          }),
          img,
        })),
        state: 'running',
        updated_at: `${filed}:00`,
      }
    },
    shown: ({ subject: { form, works } }) => {
      const photos = works.flatMap(({ img }) => img)
      return {
        rows: {
          学年学期: `${form.year_name}${form.year_term_name}`,
          ...(form.work_time && { 上报月份: form.work_time }),
          ...Object.fromEntries(
            works.map(({ report: { kind, man_hour } }) => [kind.name, `${man_hour}${kind.unit}`]),
          ),
          ...(form.content && { 上报内容: form.content }),
          ...(photos.length && { 相关证件: '' }),
          备注: [form.remark, ...(form.remark_data ?? []).map(remarkText)].filter(Boolean).join('；'),
        },
        leave_img: photos,
      }
    },
    ended({ subject, steps }, outcome) {
      subject.state = outcome
      // The last step decided, in state 1 or 2: the principal after full agreement, otherwise
      // whoever rejected. Steps not yet reached are passed over.
      const decided = steps.filter(({ state }) => state === 1 || state === 2).at(-1)
      for (const { report } of subject.works) {
        report.state = recordStates[outcome]
        report.approver = staff.byUserId(decided?.people[0]?.user_id)
        report.answer = decided?.remark ?? null
      }
    },
  }
  workflow.register(4, flow)
  fileExample(school)
}
/**
 * Parts that are undefined become empty text, so an item with only a name shows just the name.
 */
const remarkText = ({ name, man_hour = '', unit = '' }: Params) => `${name ?? ''}${man_hour}${unit}`

function fileExample({ workflow, calendar, files, staff }: School) {
  const year = calendar.year!
  const [term] = year.terms
  const photo = (text: string) =>
    files.add(`school/work-${text}.svg`, 'image/svg+xml', () => paper(text, '工作现场照片'))
  const { teacher_id, name } = staff.byPhone('13800000005')!
  const form = {
    flow_type: 4,
    report_type: 1,
    teacher_ids: [teacher_id],
    teacher_name: name,
    year_id: year.id,
    year_name: year.name,
    year_term_id: term!.id,
    year_term_name: term!.name,
    charge_id: [801, 806],
    charge_name: '课后服务,社团指导',
    man_hour: [3, 2],
    img: [[photo('课后服务签到表'), photo('教室')], [photo('书法社团')]],
    content: '周三课后服务，周五书法社团',
    remark: '与排班表一致',
  }
  // Only the head of the department has signed, so this one still waits for the principal.
  workflow.example('13800000005', form, 12, signed())
}
