import dayjs from 'dayjs'
import { applicationKinds } from '../../src/applications.ts'
import { list, type Params, Refusal, same } from '../http.ts'
import type { Field } from './forms.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'
import type { Student } from './students.ts'

/** Whoever files an application: staff, a student, or somebody who registers for a post. */
export interface Applicant {
  user_id: number
  name: string
  phone: string
  staff?: Staff
  student?: Student
}

export const asApplicant = (staff: Staff): Applicant => ({
  user_id: staff.user_id,
  name: staff.name,
  phone: staff.phone,
  staff,
})
/** A family applies in the child's name. */
export const studentApplicant = (student: Student): Applicant => ({
  user_id: student.user_id,
  name: student.name,
  phone: student.guardian.phone,
  student,
})

/** A field of a step's form; `view` answers what lies behind its "查看" button, also after the decision. */
export interface StepField extends Field {
  view_button?: 1 | 3
  view?: (at: { instance: Instance; value: unknown; fileUrl(path: string): string }) => unknown
}

export interface StepPlan {
  name: string
  by: Staff[]
  fields?: StepField[]
  /** The applicant's own step, in which papers are handed in. */
  own?: boolean
}

/** What the approval page shows of an application beside its steps. */
interface Shown {
  /** label to value, in this order */
  rows: Record<string, unknown>
  leave_img?: string[]
  img?: string | string[]
  sign?: string
  teacher_exam_id?: number
  /** Further values that the cards of the approval lists show. */
  card?: Record<string, unknown>
}

/**
 * One kind of application. A feature registers its own; the engine knows nothing of what is applied for.
 * `Subject` is what filing makes or marks: a leave, a record, a batch.
 */
export interface Flow<Subject = unknown> {
  /** A `Refusal` thrown here or in `check` keeps the application from being filed. */
  steps(applicant: Applicant, form: Params): StepPlan[]
  check?(applicant: Applicant, form: Params): void
  /** Whom it is about, by an id: as long as one runs, a second about the same person is refused. */
  about?(applicant: Applicant, form: Params): unknown
  /** The application stands: makes or marks its subject. */
  filed?(instance: Instance): Subject
  shown(instance: Instance<Subject>): Shown
  /** Everybody has agreed, or somebody has rejected it: the subject takes the consequence. */
  ended?(instance: Instance<Subject>, outcome: 'agreed' | 'rejected'): void
  /** The applicant may choose (`is_optional` 1) to name who decides, who then names the next, instead of `steps`. */
  canBeFree?: boolean
  page_id?: number
}

interface Step {
  /** the `log_id` */
  id: number
  name: string
  people: { user_id: number; name: string; phone: string }[]
  /** -1 waiting, 0 current, 1 agreed, 2 rejected, 5 the applicant's own finished step */
  state: -1 | 0 | 1 | 2 | 5
  date: string
  remark: string
  fields: StepField[]
  own: boolean
}

/** Names are those of `src/applications.ts`. */
type Named<T> = T & { name: string }

interface Instance<Subject = unknown> {
  in_id: number
  flow_type: number
  flow: Named<Flow<Subject>>
  applicant: Applicant
  form: Params
  about: unknown
  subject: Subject
  steps: Step[]
  state: 'running' | 'agreed' | 'rejected'
  /** Whoever decides names who decides next; the chain ends when nobody is named. */
  free: boolean
  filed: string
  copies: { user_id: number; date: string }[]
}

export interface Decision {
  state: unknown
  remarks?: string
  form_data?: Params
  optional_user?: unknown
  copy_user?: unknown
}

const stateTexts = { '-1': '待审批', 0: '审批中', 1: '已同意', 2: '已驳回', 5: '已提交' }
const instanceStates = { running: 0, agreed: 1, rejected: 2 }
const instanceTexts = { running: '审批中', agreed: '已通过', rejected: '已驳回' }
const isEmpty = (value: unknown) => value == null || value === '' || (Array.isArray(value) && !value.length)

export function makeWorkflow({ staff, files }: School) {
  const flows = new Map<number, Named<Flow<never>>>()
  const instances: Instance[] = []
  let lastStep = 40000
  /** Examples are filed and decided in the past. */
  let now = () => dayjs()
  const moment = () => now().format('YYYY-MM-DD HH:mm')

  // Whoever decides on an example signs like this.
  files.add('school/signature.svg', 'image/svg+xml', () => signature)

  const person = ({ user_id, name, phone }: Applicant | Staff) => ({ user_id, name, phone })
  const makeStep = (plan: StepPlan, applicant: Applicant): Step => ({
    id: ++lastStep,
    name: plan.name,
    people: plan.own ? [person(applicant)] : plan.by.map(person),
    state: -1,
    date: '',
    remark: '',
    fields: (plan.fields ?? []).map((field) => ({ ...field })),
    own: plan.own ?? false,
  })

  function start(applicant: Applicant, form: Params) {
    const flow_type = Number(form.flow_type)
    const flow = flows.get(flow_type) as Named<Flow> | undefined
    if (!flow) throw new Refusal('学校尚未开通该审批')
    flow.check?.(applicant, form)
    const about = flow.about?.(applicant, form)
    if (running(flow_type, about)) throw new Refusal(`${flow.name}申请正在审批中，请勿重复提交`)
    const free = !!flow.canBeFree && same(form.is_optional, 1)
    if (free && list(form.optional_user).includes(String(applicant.user_id)))
      throw new Refusal('审批人不能是自己')
    const plans = free ? optional(form.optional_user) : flow.steps(applicant, form)
    if (!plans.length) throw new Refusal('请选择审批人')
    const filed = moment()
    const first = makeStep({ name: '发起申请', by: [], own: true }, applicant)
    const instance: Instance = {
      in_id: 7000 + instances.length + 1,
      flow_type,
      flow,
      applicant,
      form,
      about,
      subject: undefined,
      steps: [{ ...first, state: 5, date: filed }, ...plans.map((plan) => makeStep(plan, applicant))],
      state: 'running',
      free,
      filed,
      copies: [],
    }
    instances.push(instance)
    instance.subject = flow.filed?.(instance)
    goOn(instance)
    return instance
  }

  /** The application of one kind that is under way about somebody. */
  const running = (flow_type: number, id: unknown) =>
    instances.find((one) => one.flow_type === flow_type && one.state === 'running' && same(one.about, id))

  const optional = (ids: unknown): StepPlan[] => {
    const by = list(ids).flatMap((id) => staff.byUserId(id) ?? [])
    return by.length ? [{ name: '审批人', by }] : []
  }

  /** Hands the application to the next step; nobody decides on an application of their own. */
  function goOn(instance: Instance) {
    const next = instance.steps.find(({ state }) => state === -1)
    if (!next) return end(instance, 'agreed')
    const isOwn = next.people.some(({ user_id }) => user_id === instance.applicant.user_id)
    if (!isOwn || next.own) return void (next.state = 0)
    Object.assign(next, { state: 1, date: moment(), remark: '自动审批', fields: [] })
    goOn(instance)
  }

  function end(instance: Instance, outcome: 'agreed' | 'rejected') {
    instance.state = outcome
    instance.flow.ended?.(instance, outcome)
  }

  function decide(logId: unknown, user_id: number, decision: Decision) {
    const { instance, step } = find(logId)
    if (!step.people.some((one) => one.user_id === user_id)) throw new Refusal('您不是该步骤的审批人')
    if (step.state !== 0 || instance.state !== 'running') throw new Refusal('该审批已处理，请勿重复操作')
    const agrees = same(decision.state, 1)
    const values = decision.form_data ?? {}
    if (agrees) {
      const missing = step.fields.find((field) => field.is_required && isEmpty(values[field.name_code]))
      // The older inbox has no place for it.
      const where = decision.form_data ? '' : '在“审批”中'
      if (missing) throw new Refusal(`请${where}填写${missing.alias_name}`)
      for (const field of step.fields)
        if (field.name_code in values) field.prop_value = values[field.name_code]
    }
    step.state = agrees ? (step.own ? 5 : 1) : 2
    step.date = moment()
    step.remark = decision.remarks ?? ''
    instance.copies.push(...list(decision.copy_user).map((id) => ({ user_id: Number(id), date: moment() })))
    if (!agrees) return end(instance, 'rejected')
    if (instance.free) {
      instance.steps.push(
        ...optional(decision.optional_user).map((plan) => makeStep(plan, instance.applicant)),
      )
    }
    goOn(instance)
  }

  function find(logId: unknown) {
    for (const instance of instances) {
      const step = instance.steps.find(({ id }) => same(id, logId))
      if (step) return { instance, step }
    }
    throw new Refusal('未找到该审批')
  }

  const byId = (in_id: unknown) => {
    const instance = instances.find((one) => same(one.in_id, in_id))
    if (!instance) throw new Refusal('未找到该审批')
    return instance
  }
  const currentOf = ({ steps }: Instance) => steps.find(({ state }) => state === 0)
  const isFor = (step: Step | undefined, user_id: number) =>
    !!step?.people.some((one) => one.user_id === user_id)

  const shownField = (step: Step) => (field: StepField) => ({
    ...field,
    path_url: field.view
      ? `/work/process/field?log_id=${step.id}&name_code=${field.name_code}`
      : field.path_url,
  })

  /** An application as one of the people concerned sees it. */
  function seenBy(instance: Instance, user_id: number, school_id: number) {
    const { flow, flow_type, applicant, steps } = instance
    const current = currentOf(instance)
    const mine = isFor(current, user_id) ? current : undefined
    const { rows, leave_img, img, sign, teacher_exam_id } = flow.shown(instance)
    return {
      form_name: flow.name,
      user_info: {
        id: Number(instance.form.id) || instance.in_id,
        name: applicant.name,
        phone: applicant.phone,
        page_id: flow.page_id ?? null,
        school_id,
        log_id: mine?.id ?? null,
        is_my: mine ? 1 : 0,
        state: instanceStates[instance.state],
        self_submit: mine?.own ? 1 : 0,
        is_type: flow_type,
      },
      template: {
        template_content: rows,
        is_optional: instance.free ? 1 : 2,
        leave_img,
        img,
        sign,
        teacher_exam_id,
      },
      data: steps.map((step) => ({
        id: step.id,
        types_name: step.name,
        user_list_name: step.people.map(({ name }) => name).join('、'),
        user_list_phone: step.people[0]?.phone ?? '',
        state: step.state,
        state_text: stateTexts[step.state],
        short_date: step.date,
        remark: step.remark,
        add_header: step.fields.map(shownField(step)),
        is_my: isFor(step, user_id) ? 1 : 0,
        is_type: flow_type,
      })),
    }
  }

  /** A card of the approval lists: an application at one of its steps. */
  function card(instance: Instance, step: Step, id = step.id) {
    const { flow, flow_type, applicant } = instance
    return {
      id,
      in_id: instance.in_id,
      log_id: step.id,
      title: `${applicant.name}的${flow.name}申请`,
      name: applicant.name,
      phone: applicant.phone,
      form_name: flow.name,
      form_type: flow_type,
      form_type_id: flow_type,
      self_submit: step.own ? 1 : 0,
      settype: 1,
      is_optional: instance.free ? 1 : 2,
      created_at: instance.filed,
      ...flow.shown(instance).card,
    }
  }
  const newestFirst = () => [...instances].reverse().sort((a, b) => b.filed.localeCompare(a.filed))
  const byStep = (row: ReturnType<typeof card>, { state }: Step) => ({
    ...row,
    state,
    state_text: stateTexts[state],
  })
  const byInstance = (instance: Instance, id: number) => ({
    ...card(instance, currentOf(instance) ?? instance.steps.at(-1)!, id),
    state: instanceStates[instance.state],
    state_text: instanceTexts[instance.state],
  })

  return {
    flows,
    instances,
    /** Opens a kind of application under its number in `src/applications.ts`. */
    register<Subject>(flow_type: number, flow: Flow<Subject>) {
      const kind = applicationKinds[flow_type]
      if (!kind) throw new Error(`src/applications.ts has no kind of application with number ${flow_type}`)
      if (flows.has(flow_type)) throw new Error(`two applications have number ${flow_type}, ${kind.name}`)
      flows.set(flow_type, { ...(flow as Flow<never>), name: kind.name })
    },
    start,
    running,
    decide,
    find,
    byId,
    seenBy,
    /** A step's form as whoever decides fills it in. */
    formOf(logId: unknown) {
      const { step } = find(logId)
      return { add_header: step.fields.map(shownField(step)) }
    },
    behind(logId: unknown, nameCode: unknown, fileUrl: (path: string) => string) {
      const { instance, step } = find(logId)
      const field = step.fields.find(({ name_code }) => name_code === nameCode)
      if (!field?.view) throw new Refusal('未找到该资料')
      return field.view({ instance, value: field.prop_value, fileUrl })
    },

    /** Those of one kind, the newest first; with a name only its applicants'. */
    ofKind: (flow_type: number, name: unknown = '') =>
      newestFirst().filter((one) => one.flow_type === flow_type && one.applicant.name.includes(String(name))),
    waitingFor: (user_id: number) =>
      newestFirst().flatMap((instance) => {
        const step = currentOf(instance)
        return step && isFor(step, user_id) ? [byStep(card(instance, step), step)] : []
      }),
    handledBy: (user_id: number) =>
      newestFirst().flatMap((instance) =>
        instance.steps
          .slice(1)
          .filter((step) => step.state > 0 && isFor(step, user_id))
          .map((step) => byStep(card(instance, step), step)),
      ),
    startedBy: (user_id: number) =>
      newestFirst()
        .filter(({ applicant }) => applicant.user_id === user_id)
        .map((instance) => byInstance(instance, instance.in_id)),
    copiedTo: (user_id: number) =>
      newestFirst()
        .filter(({ copies }) => copies.some((copy) => copy.user_id === user_id))
        .map((instance) => byInstance(instance, instance.in_id)),

    /** Files an example some days ago, for a member of staff by phone, and lets its first steps be decided. */
    example(applicant: Applicant | string, form: Params, daysAgo: number, ...decisions: Decision[]) {
      let hours = 0
      now = () =>
        dayjs()
          .subtract(daysAgo, 'day')
          .startOf('day')
          .add(8 + hours++, 'hour')
          .add(12, 'minute')
      const who = typeof applicant === 'string' ? asApplicant(staff.byPhone(applicant)!) : applicant
      const instance = start(who, form)
      for (const decision of decisions) {
        const step = currentOf(instance)
        if (step) decide(step.id, step.people[0]!.user_id, decision)
      }
      now = () => dayjs()
      return instance
    },
  }
}

const signature =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 90"><path fill="none" stroke="#1f2937" stroke-width="4" stroke-linecap="round" d="M20 60c20-50 30-40 24-10s20 10 30-12 16-8 10 14 24 0 34-16 20-8 12 12 30 0 44-20 26-6 20 10"/></svg>'

/** Whose applications these are, by the sign-in behind a call. */
export function applicantOf(me: ReturnType<School['signIns']['me']>): Applicant {
  if (me.type === 2) return asApplicant(me.staff)
  if (me.type === 3) return studentApplicant(me.student)
  const { id, name, phone } = me.applicant
  return { user_id: id, name, phone }
}
