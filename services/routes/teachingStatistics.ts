/*
 * Ranks teachers, and the parts of their groups by grade, by the marks of `materialScores`.
 * `groups` builds the groups from the teams and the class teachers, and `parts` splits a group by
 * grade. The id of a ranking row leads back through `behind` to the people whose marks make it up,
 * which gives the breakdown by item. Groups and parts are rebuilt when needed and not stored, so
 * their ids have to come out the same each time.
 */
import type {
  GroupStanding,
  ItemScore,
  TeacherStanding,
} from '../../src/common/request/endpoints/teachingStatistics.ts'
import { forStaff, ok, routes, same } from '../http.ts'
import { average, type MaterialPeriod } from '../school/materialScores.ts'
import type { Staff } from '../school/staff.ts'

interface Group {
  id: number
  name: string
  /**
   * Somebody can be in several groups, for example in a team and among the class teachers.
   */
  people: Staff[]
}

/** How teachers and the parts of their teaching groups stand in the assessment by submitted material. */
export default routes(({ assessments, classes, materialScores, staff }) => {
  const { markOf, periodOf, sheetId } = materialScores

  // Team 2 gets the id 38302 and the class teachers have 38399, so no team may have the id 99.
  // Team members without a subject are left out, and a teacher of several classes is listed once.
  const groups = (): Group[] => [
    ...assessments.teams.map((team) => ({
      id: 38300 + team.id,
      name: team.name,
      people: staff.inDepartment(team).filter(({ subject }) => subject),
    })),
    {
      id: 38399,
      name: '班主任工作组',
      people: [...new Set(classes.all.map(({ teacher }) => teacher))],
    },
  ]
  const find = (id: unknown) => groups().find((group) => same(group.id, id))
  /** Whoever has no class helps in the first grade. */
  const gradesOf = (person: Staff) => {
    // Somebody with two classes in a grade has that grade twice here; the callers only test
    // whether a grade is contained.
    const taught = classes.of(person).map(({ grade }) => grade)
    return taught.length ? taught : [classes.all[0]!.grade]
  }
  /** A group by the grades that its people teach, in the order of the grades. */
  const parts = ({ id, name, people }: Group) =>
    [...new Set(classes.all.map(({ grade }) => grade))]
      .map((grade) => ({
        id: Number(`${id}${grade.id}`),
        name: `${name}-${grade.name}备课组`,
        grade,
        people: people.filter((person) => gradesOf(person).includes(grade)),
      }))
      .filter(({ people }) => people.length)

  // Highest first. A score may be a string, and `Number` makes the comparison numeric, so that 100
  // comes before 95.
  const byScore = (a: { score: number | string }, b: { score: number | string }) =>
    Number(b.score) - Number(a.score)
  const totals = (rows: { score: number | string }[]) => ({
    num: rows.length,
    score: average(rows.map(({ score }) => Number(score))),
  })
  /** Whose scores a row of either ranking adds up. */
  function behind(row: unknown, period: MaterialPeriod) {
    // The id is tried as the sheet of a teacher in this period first and as a part second; one
    // that matches neither gives no people. A part's id joins the digits of group and grade: group
    // 38302 and grade 4 give 383024.
    const teacher = staff.all.find((person) => same(sheetId(person, period), row))
    return teacher
      ? [teacher]
      : (groups()
          .flatMap(parts)
          .find(({ id }) => same(id, row))?.people ?? [])
  }

  const path = '/teacher/teacherAssessScoreStatistics'
  return {
    [`GET sso-teacher ${path}/teaching_index`]: forStaff(({ me }) =>
      ok(
        groups()
          .filter(({ people }) => people.includes(me.staff))
          .map(({ id, name }) => ({ id, name })),
      ),
    ),
    [`GET sso-teacher ${path}/teaching_level_list`]: forStaff(({ params }) => {
      const group = find(params.teaching_id)
      return ok(group ? parts(group).map(({ grade: { id, name } }) => ({ id, name })) : [])
    }),
    [`GET sso-teacher ${path}/teaching_list`]: forStaff(({ params }) => {
      const period = periodOf(params.secondly_id)
      const people = find(params.teaching_id)?.people ?? []
      const inGrade = (person: Staff) =>
        !params.level_division_id || gradesOf(person).some(({ id }) => same(id, params.level_division_id))
      // An unknown period empties the list before `map` runs, so `period!` is never undefined
      // inside the callback.
      const rows = (period ? people.filter(inGrade) : []).map((person): TeacherStanding => ({
        id: sheetId(person, period!),
        teacher_name: person.name,
        score: markOf(person, period!),
        teacher: {
          name: person.name,
          phone: person.phone,
          class_subject_name: person.subject,
          department_name: person.department.name,
        },
      }))
      return ok({ info: totals(rows), data: rows.sort(byScore) })
    }),
    [`GET sso-teacher ${path}/index`]: forStaff(({ params }) => {
      const period = periodOf(params.secondly_id)
      const group = find(params.teaching_id)
      // `parts` leaves out parts without people, so `people[0]` exists; that first person is the
      // teacher named in the row.
      const rows = (period && group ? parts(group) : []).map(({ id, name, people }): GroupStanding => ({
        id,
        teaching_name: name,
        teacher_name: people[0]!.name,
        score: average(people.map((person) => markOf(person, period!))),
      }))
      // The total averages the averages of the parts, so a part of two people weighs as much as
      // one of ten.
      return ok({ info: totals(rows), items: rows.sort(byScore) })
    }),
    [`GET sso-teacher ${path}/teaching_charge_list`]: forStaff(({ params }) => {
      const period = periodOf(params.secondly_id)
      const people = period ? behind(params.id, period) : []
      // With `charge_id` the children of that item are listed, none if it is unknown; without it
      // the top items.
      const items = params.charge_id
        ? (materialScores.itemOf(params.charge_id)?.children ?? [])
        : materialScores.items
      return ok(
        (people.length ? items : []).map((item): ItemScore => {
          // One mark for each person, so marks of 8 and 6 give a `num` of 2 and a `mark` of 14.
          // With nobody behind the row there are no items, and no average is taken over an empty
          // list.
          const marks = people.map((person) => markOf(person, period!, item))
          return {
            charge_id: item.id,
            charge_name: item.name,
            children: item.children.length ? item.children.map(({ id }) => ({ charge_id: id })) : null,
            num: marks.length,
            mark_avg: average(marks),
            mark: marks.reduce((total, mark) => total + mark, 0),
          }
        }),
      )
    }),
  }
})
