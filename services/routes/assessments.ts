/*
 * Answers the calls with which staff give points to teachers and classes and look at the results.
 * A batch of scores is saved for a running task and tied to a workflow by its `in_id`; the batch
 * lists show it in whatever state it is, while results and rankings count only agreed scores.
 * Small row helpers turn the records of the rooms into the field names the app reads, and two of
 * them are shared with the statistics.
 */
import type {
  AssessmentTask,
  AssessmentTheme,
  ScoreBatch,
  ScoreRecord,
} from '../../src/common/request/endpoints/assessment.ts'
import { ok, paged, type Params, Refusal, routes, same } from '../http.ts'
import { type Batch, numberOf, type Score, type Target } from '../school/assessments.ts'
import { type Item, stateOf, type Task, type Theme } from '../school/assessmentThemes.ts'
import type { SchoolClass } from '../school/classes.ts'
import { ranked, totalsOf } from '../school/standings.ts'
import type { Staff } from '../school/staff.ts'

/**
 * Works on a copy, so the room's own list keeps its order. Sorting keeps equal rows as they stand,
 * so the reversal decides ties: of A and B saved at the same moment, B, added later, comes first.
 */
const latestFirst = <T>(rows: T[], saved: (row: T) => string) =>
  [...rows].reverse().sort((a, b) => saved(b).localeCompare(saved(a)))
const images = (batch: Batch) => batch.images.map((img) => ({ img }))

/**
 * `mark_type` is 2 for a theme with free marks and 1 for the others.
 */
const themeRow = ({ id, name, isDefault, free }: Theme): AssessmentTheme => ({
  id,
  name,
  is_default: isDefault ? 1 : 2,
  mark_type: free ? 2 : 1,
})
const itemRow = ({ id, name, score, floor, upper }: Item) => ({
  id,
  name,
  score,
  floor_threshold: floor,
  upper_threshold: upper,
})
const classRow = ({ grade, teacher }: SchoolClass) => ({
  level_division_id: grade.id,
  teacher_class_name: teacher.name,
})
/**
 * Needs only the grade and the short name, so callers can spread it into a row next to an id of
 * their own.
 */
export const gradeAndClass = ({ grade, short }: SchoolClass) => ({ new_leave_name: grade.name, name: short })
export const teacherRow = ({ name, phone, department, post, subject }: Staff) => ({
  name,
  phone,
  dept_new_name: department.name,
  post_new_name: post.name,
  subject_new_name: subject,
})

/**
 * Runs once for each school that is created, so the helpers below are bound to the rooms of that
 * one school.
 */
export default routes((school) => {
  const { assessments, workflow, classes } = school

  // `is_default` marks the current task with 1, and `type_state` is worked out when asked, not
  // stored in the row's source. State 1 is a running task, the only one that takes new scores.
  const taskRow = (task: Task): AssessmentTask => ({
    id: task.id,
    theme_id: task.theme.id,
    date_time: task.name,
    date_time_name: task.label,
    start_time: task.start,
    end_time: task.end,
    is_default: assessments.isCurrent(task) ? 1 : 2,
    type_state: stateOf(task),
  })
  /** The tasks of a theme, or of all themes of a kind, newest first. */
  const tasksFor = ({ theme_id, type, type_state }: Params) =>
    [...assessments.tasks]
      .reverse()
      .filter(
        (task) =>
          (theme_id ? same(task.theme.id, theme_id) : same(task.theme.kind, type)) &&
          (!type_state || same(stateOf(task), type_state)),
      )

  const batchRow = (batch: Batch): ScoreBatch => {
    // Withdrawn scores, state 4, are left out of every number below. Of four scores in the states
    // 1, 2, 3 and 4, `sum` is 3, `success_sum` 1 and `error_sum` 1.
    const counted = batch.scores.filter(({ state }) => state !== 4)
    const count = (state: number) => counted.filter((score) => score.state === state).length
    // `not_sum` is everything counted that is not agreed, so refused scores are in it as well as
    // in `error_sum`: with the states 1, 2 and 3 it is 3 - 1 = 2. `is_submit` turns to 2 as soon
    // as the batch has an `in_id`.
    return {
      id: batch.id,
      school_id: school.id,
      serial_number: batch.serial,
      state: batch.state,
      is_submit: batch.in_id ? 2 : 1,
      is_add: batch.isBonus ? 1 : 2,
      date_time: batch.saved,
      date_time_name: batch.task.label,
      explain: batch.explain,
      img: images(batch),
      in_id: batch.in_id,
      sum: counted.length,
      not_sum: counted.length - count(1),
      success_sum: count(1),
      error_sum: count(3),
    }
  }
  // One shape for both kinds of target: a teacher goes under `teacher`, a class under `class`, and
  // the other field is absent. `teacher_id` decides, so a class must not get a field of that name.
  const scoreRow = ({ id, state, target, item, type, points, remarks }: Score): ScoreRecord => ({
    id,
    state_id: state,
    ...('teacher_id' in target
      ? { teacher: teacherRow(target) }
      : { class: { ...gradeAndClass(target), ...classRow(target) } }),
    charge: { name: item.name, parent_name: item.node },
    type_id: type,
    score: points,
    remarks,
  })
  /** A score as results show it, with what the approver said. */
  const resultRow = (score: Score) => ({
    ...scoreRow(score),
    score_id: score.id + 50000,
    created_at: score.batch.saved,
    teacher_score: score.batch.scorer.name,
    opinion: workflow.byId(score.batch.in_id).steps.at(-1)!.remark,
    another: { explain: score.batch.explain },
    another_img: images(score.batch),
  })

  // Compares ids with `same`, so the value can come straight from the params as well as from a
  // task.
  const agreedIn = (taskId: unknown) =>
    assessments.agreed().filter(({ batch }) => same(batch.task.id, taskId))
  // Totals and list are made from the same scores and so agree. `whose` has to be the object from
  // the rooms, as it is compared by identity. Each score's batch needs a workflow with at least
  // one step, since `resultRow` takes the opinion from the last one; that is why only agreed
  // scores are passed.
  const resultOf = (taskId: unknown, whose: Target) => {
    const scores = agreedIn(taskId).filter(({ target }) => target === whose)
    return { ...totalsOf(scores), data: latestFirst(scores, ({ batch }) => batch.saved).map(resultRow) }
  }
  // Goes by the class teacher. Someone may lead several classes of a task or none, and then the
  // list is empty.
  const ledBy = (person: Staff, task: Task) =>
    assessments.classesOf(task).filter(({ teacher }) => teacher === person)

  // A key is method, service and path with a single blank between them, and is split at the blanks
  // when it is registered, so a path may not contain one. A key that another table already uses is
  // reported on the console.
  return {
    'GET sso-teacher /teacher/teacherAssessAnotherTheme/list': ({ params }) =>
      ok(assessments.themes.filter(({ kind }) => same(kind, params.type)).map(themeRow)),
    'GET sso-teacher /teacher/teacherAssessAnotherTheme/read': ({ params }) =>
      ok(themeRow(assessments.theme(params.id))),
    'GET sso-teacher /teacher/teacherAssessAnotherSecondly/move_index': ({ params }) =>
      paged(tasksFor(params), params, taskRow),
    'GET sso-teacher /teacher/teacherAssessAnotherSecondly/list_secondly': ({ params }) =>
      ok(tasksFor(params).map(taskRow)),
    'GET sso-teacher /teacher/teacherAssessAnotherSecondly/list_teacher_secondly': ({ me, params }) =>
      ok(assessments.assesses(me.staff) ? tasksFor(params).map(taskRow) : []),
    'GET sso-teacher /teacher/teacherAssessAnotherSecondly/list_class_secondly': ({ me, params }) =>
      ok(
        tasksFor(params).map((task) => ({
          ...taskRow(task),
          class_score: ledBy(me.staff, task).map(({ id, name }) => ({
            class_id: id,
            class_name: name,
            secondly_id: task.id,
          })),
        })),
      ),

    'GET sso-teacher /teacher/teacherAssessAnotherCharge/charge_index': ({ params }) => {
      // One call serves two questions: with a `parent_id` the items of that one node, without it
      // the whole tree of groups, nodes and items.
      const { groups } = assessments.task(params.secondly_id).theme
      if (params.parent_id) {
        const node = groups.flatMap(({ nodes }) => nodes).find(({ top_id }) => same(top_id, params.parent_id))
        // An unknown node gives an empty list rather than a refusal.
        return ok(node?.items.map(itemRow) ?? [])
      }
      // The items of a node are sent as `children`, while its other fields pass through unchanged.
      return ok(
        groups.map(({ name, nodes }) => ({
          name,
          data: nodes.map(({ items, ...node }) => ({ ...node, children: items.map(itemRow) })),
        })),
      )
    },

    'GET sso-teacher /teacher/teacherAssessAnotherScore/assess_teacher': () =>
      ok({
        data: assessments.teachers().map(({ department, people }) => ({
          id: department.id,
          name: department.name,
          data: people.map((person) => ({
            id: department.id * 1000 + person.id,
            teacher_id: person.teacher_id,
            name: person.name,
            department_name: department.name,
            post_name: person.post.name,
          })),
        })),
      }),
    'GET sso-student /basics/classManagement/get_level_division': ({ params }) =>
      ok(
        [...new Set(classes.all.map(({ grade }) => grade))]
          .map(({ id, name, division }) => ({ id, name, alias_name: `${division}${name}` }))
          .filter(({ alias_name }) => alias_name.includes(params.level_division_name ?? '')),
      ),
    'GET sso-teacher /teacher/teacherAssessAnotherClassScore/list': ({ params }) => {
      // The row ids are made from both parts: task 3 and class 12 give 3012. They stay unique as
      // long as class ids are below 1000.
      const task = assessments.task(params.secondly_id)
      return ok(
        assessments.classesOf(task).map((one) => ({
          id: task.id * 1000 + one.id,
          class_id: one.id,
          class_name: one.name,
          class: classRow(one),
        })),
      )
    },

    'POST sso-teacher /teacher/teacherAssessAnother/save': ({ me, params }) => {
      // It may have ended while the form was open.
      if (stateOf(assessments.task(params.secondly_id)) !== 1) throw new Refusal('该考核任务不在进行中')
      return ok({ id: assessments.save(me.staff, params).id }, '提交成功')
    },
    'POST sso-teacher /teacher/teacherAssessAnotherData/move_state': ({ params }) => {
      assessments.withdraw(params.id)
      return ok(null, '撤回成功')
    },
    'GET sso-teacher /teacher/teacherAssessAnother/index': ({ me, params }) => {
      const { user_id } = me.staff
      // What an approver sees is both what waits for their decision and what they have already
      // handled, so a batch does not vanish from the list once decided. The set drops those found
      // in both.
      const decides = new Set(
        [...workflow.waitingFor(user_id), ...workflow.handledBy(user_id)].map(({ in_id }) => in_id),
      )
      // With `is_examine` 1 these are the batches to decide on, otherwise the ones the caller
      // scored. `is_add` 1 narrows the list to bonus batches; any other value leaves both kinds
      // in.
      const rows = assessments.batches.filter(
        (batch) =>
          (same(params.is_examine, 1) ? decides.has(batch.in_id!) : batch.scorer === me.staff) &&
          (!same(params.is_add, 1) || batch.isBonus) &&
          same(batch.task.id, params.secondly_id),
      )
      // Sorted before it is paged, so that the first page holds the newest batches of all and not
      // just the newest of a slice.
      return paged(
        latestFirst(rows, ({ saved }) => saved),
        params,
        batchRow,
      )
    },
    'GET sso-teacher /teacher/teacherAssessAnother/read': ({ params }) =>
      ok(batchRow(assessments.batch(params.id))),
    'GET sso-teacher /teacher/teacherAssessAnotherData/list': ({ params }) => {
      // The key is the literal text `state[0]`, as it stands in the address. Only its presence
      // matters: without it withdrawn scores are listed too, with any value they are hidden.
      const withWithdrawn = !params['state[0]']
      return ok(
        assessments
          .batch(params.another_id)
          .scores.filter(({ state }) => withWithdrawn || state !== 4)
          .map(scoreRow),
      )
    },

    'GET sso-teacher /teacher/teacherAssessAnotherScore/assess_move_teacher': ({ me, params }) =>
      paged(
        assessments.assesses(me.staff) ? tasksFor(params).filter((task) => stateOf(task) !== 3) : [],
        params,
        (task) => ({
          ...taskRow(task),
          ...totalsOf(agreedIn(task.id).filter(({ target }) => target === me.staff)),
          teacher_id: me.staff.teacher_id,
          secondly_id: task.id,
        }),
      ),
    'GET sso-teacher /teacher/teacherAssessAnotherScore/index': ({ params }) =>
      paged(
        ranked(agreedIn(params.secondly_id)).filter(({ target }) =>
          target.name.includes(params.teacher_name ?? ''),
        ),
        params,
        ({ target, ranking: _, ...totals }) => ({
          ...totals,
          teacher_id: numberOf(target),
          teacher: teacherRow(target as Staff),
        }),
      ),
    'GET sso-teacher /teacher/teacherAssessAnotherScore/assess_info': ({ params }) => {
      const task = assessments.task(params.secondly_id)
      // The person is looked up within the task. The result needs this object, as scores are
      // matched to it by identity.
      const person = assessments.target(task, params.teacher_id) as Staff
      return ok({
        secondly_name: task.name,
        name: person.name,
        phone: person.phone,
        dept_name: person.department.name,
        post_name: person.post.name,
        ...resultOf(task.id, person),
      })
    },
    'GET sso-teacher /teacher/teacherAssessAnotherClassScore/index': ({ params }) =>
      paged(
        ranked(agreedIn(params.secondly_id)).filter(
          ({ target }) =>
            target.name.includes(params.class_name ?? '') &&
            (!params.level_division_id || same((target as SchoolClass).grade.id, params.level_division_id)),
        ),
        params,
        ({ target, ranking: _, ...totals }) => ({
          ...totals,
          id: Number(params.secondly_id) * 1000 + target.id,
          class_id: target.id,
          class_name: target.name,
          class: classRow(target as SchoolClass),
        }),
      ),
    'GET sso-teacher /teacher/teacherAssessAnotherClassScore/assess_info': ({ params }) => {
      const task = assessments.task(params.secondly_id)
      // The cast rests on the task's theme being about classes, where a target has a class teacher
      // to name.
      const one = assessments.target(task, params.class_id) as SchoolClass
      return ok({
        secondly_name: task.name,
        class_name: one.name,
        teacher_class_name: one.teacher.name,
        ...resultOf(task.id, one),
      })
    },
    'GET sso-teacher /teacher/teacherAssessAnotherClassScore/teacher_class': ({ me, params }) =>
      ok(
        ledBy(me.staff, assessments.task(params.secondly_id)).map((one) => ({
          class_id: one.id,
          class: gradeAndClass(one),
          ...resultOf(params.secondly_id, one),
        })),
      ),
  }
})
