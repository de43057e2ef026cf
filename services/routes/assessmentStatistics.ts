/*
 * Works out rankings, averages and lines of totals from the agreed scores, for teachers and
 * classes alike. A handler turns its params into a `Period`, and the helpers then pick the agreed
 * scores by the tasks of that period and, where asked, by target before adding them up. Nothing is
 * stored, so the figures are computed anew for each call and follow the scores as they stand.
 */
import dayjs from 'dayjs'
import type {
  RankingRow,
  ScoreOverview,
  StatisticsDetail,
  TaskStanding,
  YearStanding,
} from '../../src/common/request/endpoints/assessmentStatistics.ts'
import { ok, type Params, routes, same } from '../http.ts'
import type { Score, Target } from '../school/assessments.ts'
import { stateOf, type Task, type Theme } from '../school/assessmentThemes.ts'
import type { SchoolClass } from '../school/classes.ts'
import { average, grouped, ranked, standing, totalsOf } from '../school/standings.ts'
import type { Staff } from '../school/staff.ts'
import { gradeAndClass, teacherRow } from './assessments.ts'

/** What figures are asked for: a task, or a year of a theme. */
interface Period {
  theme: Theme
  /**
   * The tasks whose scores count: a single one, or those of a year that have begun. For a year
   * without any this is empty.
   */
  tasks: Task[]
  /** the task or year before */
  before: Task[]
  /** the tasks whose totals are drawn as a line */
  drawn: Task[]
}

export default routes(({ assessments, classes }) => {
  // Leaves out tasks in state 3, so that one which has not begun adds no point to a line and no
  // number to the yearly average.
  const begun = (tasks: Task[]) => tasks.filter((task) => stateOf(task) !== 3)
  function ofTask({ secondly_id }: Params): Period {
    const task = assessments.task(secondly_id)
    const { theme } = task
    // The task before is the neighbour in `theme.tasks`, so that list must be in order of time. At
    // index 2 the slice is (1, 2), the one before; at index 0 it is (0, 0), which leaves `before`
    // empty.
    const at = theme.tasks.indexOf(task)
    return {
      theme,
      tasks: [task],
      before: theme.tasks.slice(Math.max(0, at - 1), at),
      drawn: begun(theme.tasks),
    }
  }
  function ofYear({ theme_id, year }: Params): Period {
    const theme = assessments.theme(theme_id)
    // A task belongs to the year in which it starts: one that runs from December 2023 into January
    // 2024 counts for 2023 only.
    const tasksOf = (one: number) => begun(theme.tasks).filter(({ start }) => start.startsWith(`${one}-`))
    const tasks = tasksOf(Number(year))
    // In a year the tasks that count are also the ones drawn, unlike a single task, whose line
    // spans all begun tasks of the theme.
    return { theme, tasks, before: tasksOf(Number(year) - 1), drawn: tasks }
  }
  // Tasks are compared as objects, not by id, so they have to come from the same `assessments`
  // room as the scores.
  const scoresIn = (tasks: Task[]) => assessments.agreed().filter(({ batch }) => tasks.includes(batch.task))

  /** Of everybody, or of one teaching-research group by its id. */
  function ranking({ theme, tasks }: Period, group?: unknown) {
    // Only staff have a department here, so a group may be passed only for themes about teachers.
    // Without one the first test already passes and the department of a class is not read.
    const scores = scoresIn(tasks).filter(
      ({ target }) => group === undefined || same((target as Staff).department.id, group),
    )
    // Rows are built from scores alone, so whoever has none in the period is missing, and the
    // number of rows is the number of targets scored. `teacher_id` tells a teacher from a class;
    // in the row of a class it is that of its class teacher.
    return ranked(scores).map(({ target, ranking, score }): RankingRow => ({
      theme_id: theme.id,
      // In a year, too: that of its last task.
      secondly_id: tasks.at(-1)?.id,
      ranking,
      score,
      ...('teacher_id' in target
        ? { teacher_id: target.teacher_id, teacher_name: target.name }
        : {
            class_id: target.id,
            class_name: target.name,
            teacher_class_name: target.teacher.name,
            teacher_id: target.teacher.teacher_id,
          }),
    }))
  }

  // Gives one entry for each drawn task, even where nobody was scored, so that lines of different
  // targets have the same points along them. Without `whose` the totals are over everybody.
  const totalsByTask = ({ drawn }: Period, whose?: Target) =>
    drawn.map((task) => ({
      label: task.label,
      ...totalsOf(scoresIn([task]).filter(({ target }) => !whose || target === whose)),
    }))

  // Places the target among the scores of the period and hands over those of the period before for
  // comparison. For a first task the latter are empty.
  const place = ({ tasks, before }: Period, whose: Target) =>
    standing(whose, scoresIn(tasks), scoresIn(before))
  // Ranks anew within the person's own department, so this place can be better than the one among
  // everybody. It is 0 for someone without a score in the period.
  const inGroup = ({ teacher_id, department }: Staff, period: Period) =>
    ranking(period, department.id).find((row) => row.teacher_id === teacher_id)?.ranking ?? 0
  const total = ({ tasks }: Period, whose: Target) =>
    totalsOf(scoresIn(tasks).filter(({ target }) => target === whose)).score
  /** Nobody has a line who is never assessed. */
  const line = (period: Period, whose: Target) =>
    'teacher_id' in whose && !assessments.assesses(whose)
      ? []
      : totalsByTask(period, whose).map(({ label, score }) => ({
          secondly: { date_time_name: label },
          score,
        }))
  // `average` gets one total for each task on the line, not one for each score: two tasks with
  // three scores each hand it two numbers. A teacher who is never assessed hands it none.
  const yearly = (period: Period, whose: Target) => average(line(period, whose).map(({ score }) => score))

  function overview(period: Period) {
    // Ranks everybody, without regard to `teaching_type`. The average is taken over these rows, so
    // people or classes without a score in the period do not enter it.
    const rows = ranking(period)
    return {
      rows,
      average_score: average(rows.map(({ score }) => score)),
      secondly_data: totalsByTask(period).map(({ label, score }) => ({ name: label, score })),
    }
  }

  /** Where the points of a teacher or class come from. */
  function figuresOf(params: Params, targetId: unknown) {
    const isTask = !!params.secondlyId
    const period = isTask ? ofTask(params) : ofYear(params)
    const whose = assessments.target(period, targetId)
    // Oldest first. The times are written year first, so comparing them as text gives the order of
    // time, and the groups by date below are fed in that order.
    const scores = scoresIn(period.tasks)
      .filter(({ target }) => target === whose)
      .sort((a, b) => a.batch.saved.localeCompare(b.batch.saved))
    // A task is broken down by day and a year by month: a batch saved on 2024-03-15 falls under
    // `03-15` in the one and `2024-03` in the other.
    const moment = ({ batch: { saved } }: Score) => (isTask ? saved.slice(5, 10) : saved.slice(0, 7))
    // The same scores are cut twice, by the node of their item and by moment. `score_list` reaches
    // further: for a single task it still covers all begun tasks of the theme.
    const figures = {
      ...totalsOf(scores),
      charge_data: grouped(scores, ({ item }) => item.node).map(([name, own]) => ({
        name,
        ...totalsOf(own),
      })),
      data_info: grouped(scores, moment).map(([date_time, own]) => {
        const { add_score, minus_score } = totalsOf(own)
        return { date_time, add_score_data: add_score, minus_score_data: minus_score }
      }),
      score_list: totalsByTask(period, whose).map(({ label, ...totals }) => ({
        date_time: label,
        ...totals,
      })),
    }
    return { whose, figures }
  }

  return {
    'GET sso-teacher /teacher/teacherTeachingType/list': () =>
      ok(assessments.teams.map(({ id, name }) => ({ id, name }))),

    'GET sso-teacher /teacher/teacherAssessAnotherScore/assess_statistics': ({ me, params }) => {
      // With `is_teacher` 1 the caller's own department wins over `teaching_type`. If neither is
      // given the group is undefined, which ranks everybody.
      const group = same(params.is_teacher, 1) ? me.staff.department.id : params.teaching_type
      return ok(ranking(ofTask(params), group))
    },
    'GET sso-teacher /teacher/teacherAssessAnotherScore/assess_year_statistics': ({ params }) =>
      ok(ranking(ofYear(params), params.teaching_type)),
    'GET sso-teacher /teacher/teacherAssessAnotherScore/assess_statistics_fond': ({ params }) => {
      // The rows are taken out and only their number is sent, as the ranking has a call of its
      // own.
      const { rows, ...figures } = overview(ofTask(params))
      return ok({ ...figures, score_num: rows.length } satisfies ScoreOverview)
    },
    'GET sso-teacher /teacher/teacherAssessAnotherScore/assess_year_statistics_fond': ({ params }) => {
      const { rows, ...figures } = overview(ofYear(params))
      return ok({ ...figures, score_num: rows.length } satisfies ScoreOverview)
    },
    'GET sso-teacher /teacher/teacherAssessAnotherStatistics/class_move': ({ params }) => {
      const { rows, ...figures } = overview(ofTask(params))
      return ok({
        ...figures,
        score_num: rows.length,
        score_info: rows,
      } satisfies ScoreOverview)
    },
    'GET sso-teacher /teacher/teacherAssessAnotherStatistics/year_class': ({ params }) => {
      // Same figures as for a task, but here the number and the rows go by `num` and `score_data`.
      const { rows, ...figures } = overview(ofYear(params))
      return ok({ ...figures, num: rows.length, score_data: rows } satisfies ScoreOverview)
    },

    'GET sso-teacher /teacher/teacherAssessAnotherStatistics/teacher_ranking': ({ me, params }) => {
      // `count` is the number of teachers with a score in this task, not of all who could be
      // assessed.
      const period = ofTask(params)
      return ok({
        ...place(period, me.staff),
        teaching_ranking: inGroup(me.staff, period),
        score: total(period, me.staff),
        count: ranking(period).length,
        list: line(period, me.staff),
      } satisfies TaskStanding)
    },
    'GET sso-teacher /teacher/teacherAssessAnotherStatistics/teacher_year_info': ({ me, params }) => {
      // Two rankings go out: `year_data` over everybody and `teacher_teaching` over the caller's
      // department, with places counted separately in each.
      const period = ofYear(params)
      return ok({
        ...place(period, me.staff),
        teaching_ranking: inGroup(me.staff, period),
        average_score: yearly(period, me.staff),
        year_data: ranking(period),
        teacher_teaching: ranking(period, me.staff.department.id),
        secondly_data: line(period, me.staff),
      } satisfies YearStanding)
    },
    'GET sso-teacher /teacher/teacherAssessAnotherStatistics/class_list': ({ params }) =>
      ok(
        classes.all
          .filter(({ teacher }) => same(teacher.teacher_id, params.teacher_id))
          .map((one) => ({ id: one.id, ...gradeAndClass(one) })),
      ),
    'GET sso-teacher /teacher/teacherAssessAnotherStatistics/assess_class': ({ params }) => {
      const period = ofTask(params)
      // Resolved to the class object first, because `place`, `total` and `line` compare targets by
      // identity and an id would match no score.
      const one = assessments.target(period, params.class_id)
      const rows = ranking(period)
      return ok({
        ...place(period, one),
        score: total(period, one),
        count: rows.length,
        list: line(period, one),
        class_score: rows,
      } satisfies TaskStanding)
    },
    'GET sso-teacher /teacher/teacherAssessAnotherStatistics/class_year_info': ({ params }) => {
      const period = ofYear(params)
      const one = assessments.target(period, params.class_id)
      const rows = ranking(period)
      return ok({
        ...place(period, one),
        average_score: yearly(period, one),
        count: rows.length,
        secondly_data: line(period, one),
        year_data: rows,
      } satisfies YearStanding)
    },

    'GET sso-teacher /teacher/teacherAssessAnotherStatistics/month_info': ({ params }) => {
      const { whose, figures } = figuresOf(params, params.teacher_id)
      // The cast rests on the id having been a teacher's. `diff` cuts down to whole years, so 2
      // years and 11 months read `2年`.
      const person = whose as Staff
      return ok({
        ...teacherRow(person),
        entry_length: `${dayjs().diff(person.entry_date, 'year')}年`,
        ...figures,
      } satisfies StatisticsDetail)
    },
    'GET sso-teacher /teacher/teacherAssessAnotherStatistics/class_month_info': ({ params }) => {
      const { whose, figures } = figuresOf(params, params.class_id)
      const one = whose as SchoolClass
      return ok({
        ...gradeAndClass(one),
        teacher_class_name: one.teacher.name,
        ...figures,
      } satisfies StatisticsDetail)
    },
  }
})
