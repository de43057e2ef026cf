// @vitest-environment node
import { expect, test } from 'vitest'
import { createSchool } from '../../services/index.ts'
import { asApplicant, type Decision } from '../../services/school/workflow.ts'
import * as people from '../support/people'

/**
 * One school serves the whole file, so what a case starts or saves is still there for the cases
 * after it.
 */
const { workflow, staff, assessments } = createSchool().school
const person = (phone: string) => asApplicant(staff.byPhone(phone)!)
const teacher = person(people.teacher)
const head = person(people.head)
const principal = person(people.principal)

const leave = {
  flow_type: 15,
  type: '事假',
  time_num: 1,
  leave_start: '2027-03-05 上午',
  leave_end: '2027-03-05 下午',
}
/** Each a batch of its own: none is sent twice. */
function scores() {
  // Takes the first item of the first task and saves a score of 1 for it; the form then refers to
  // that saved batch by its id. With `is_optional` 1 the applicant names the approver, here the
  // head, and the row that overrides it with 2 follows the preset way.
  const { id: secondly_id, theme } = assessments.tasks.at(0)!
  const charge_id = theme.groups[0]!.nodes[0]!.items[0]!.id
  const list = [{ teacher_id: teacher.staff!.teacher_id, charge_id, score: 1 }]
  const { id } = assessments.save(teacher.staff!, { secondly_id, list })
  return { flow_type: 27, id, is_optional: 1, optional_user: [head.user_id] }
}
const agree = { state: 1 }
const sign = { state: 1, form_data: { sign: 'a.png' } }
const reject = { state: 2, remarks: '时间冲突' }

// The numbers are the states of the steps in order: 5 for the applicant's own, 1 agreed, 2
// rejected, 0 for the one whose turn it is, -1 for one not reached. After a rejection the rest
// stays at -1, hence 5, 2, -1. A head who applies finds the own step at 1 without any decision.
test.each<[string, typeof teacher, object, Decision[], number[], string]>([
  ['waits for the first approver', teacher, leave, [], [5, 0, -1], 'running'],
  ['goes on to the next', teacher, leave, [sign], [5, 1, 0], 'running'],
  ['ends when everybody agreed', teacher, leave, [sign, agree], [5, 1, 1], 'agreed'],
  ['ends with a rejection', teacher, leave, [reject], [5, 2, -1], 'rejected'],
  ['passes an approver who applied', head, leave, [], [5, 1, 0], 'running'],
  [
    'goes the preset way when the applicant chose so',
    teacher,
    { ...scores(), is_optional: 2 },
    [],
    [5, 0],
    'running',
  ],
  ['ends when the approver names nobody', teacher, scores(), [agree], [5, 1], 'agreed'],
  [
    'goes on to whom the approver names',
    teacher,
    scores(),
    [{ ...agree, optional_user: [principal.user_id] }],
    [5, 1, 0],
    'running',
  ],
])('an application %s', (_, applicant, form, decisions, steps, state) => {
  const instance = workflow.start(applicant, form)
  for (const decision of decisions) {
    // Looked up anew for each decision, since agreeing moves the 0 on: with two agreements the
    // first turn finds the second step and the next turn the third. The instance from `start` has
    // to show these changes itself, as it is not fetched again.
    const current = instance.steps.find((step) => step.state === 0)!
    workflow.decide(current.id, current.people[0]!.user_id, decision)
  }
  expect(instance.steps.map((step) => step.state)).toEqual(steps)
  expect(instance.state).toBe(state)
})

test('a resignation ends with the papers that the applicant hands in', () => {
  const leaving = person(people.newAccount)
  const [card] = workflow.waitingFor(leaving.user_id)
  expect(card).toMatchObject({ self_submit: 1, state: 0, form_type: 3 })
  const { user_info, data } = workflow.seenBy(workflow.byId(card!.in_id), leaving.user_id, 86)
  expect(user_info).toMatchObject({ is_my: 1, self_submit: 1, log_id: card!.log_id })
  const hand = (form_data: object) => workflow.decide(card!.log_id, leaving.user_id, { state: 1, form_data })
  // The refused attempt must leave the step open, because the next line decides the same `log_id`
  // again.
  expect(() => hand({ handover_img: 'a.png' })).toThrow('请填写保密协议')
  hand({ handover_img: 'a.png', secrecy: 'b.png' })
  expect(workflow.byId(card!.in_id).steps.at(-1)).toMatchObject({ state: 5 })
  // What an approver filled in stays readable.
  const handover = data[1]!.add_header.find(({ name_code }) => name_code === 'assets_handover_apply')!
  // The three assets must be found both in the step as the applicant sees it and through `behind`,
  // which is asked with the step's id and the field's code.
  expect(handover.prop_value).toHaveLength(3)
  expect(workflow.behind(data[1]!.id, handover.name_code, String)).toHaveLength(3)
})
