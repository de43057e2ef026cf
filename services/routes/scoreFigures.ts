/*
 * Turns exam scores into rankings, rates and histories for the score screens. Handlers find the
 * exam and often a class from params, results lists the students' results for a subject, and
 * compared gathers these into one row per class or grade with its place and rates. inLevels splits
 * the same results into levels for the charts. When the exam or class is not found, a handler
 * answers with an empty or zero result or a refusal.
 */
import { forStaff, ok, list, paged, type Params, refuse, routes, same } from '../http.ts'
import type { SchoolClass } from '../school/classes.ts'
import { allSubjects, compared, inLevels, rates, type Result, results } from '../school/scoreFigures.ts'
import type { Exam } from '../school/scores.ts'
import { subjects } from '../school/staff.ts'

/** The departments that serve as teaching-research groups, with what they teach. */
const groups: Record<string, string[]> = {
  语文组: ['语文'],
  数学组: ['数学'],
  英语组: ['英语'],
  科学组: ['科学'],
  艺体组: ['音乐', '体育', '美术', '书法'],
}
/**
 * Finds a subject by id, counting allSubjects as one of them; an unknown id gives undefined, which
 * callers have to handle.
 */
const named = (subject: unknown) => [...subjects, allSubjects].find(({ id }) => same(id, subject))

/**
 * itself and gradeOf tell compared what a row stands for: a single class, or the grade that
 * several classes share. Both return the shared object and not a copy, because history matches
 * units with ===.
 */
const itself = (one: SchoolClass) => one
const gradeOf = ({ grade }: SchoolClass) => grade
/**
 * Called with a grade id, it gives the class filter that results takes as its third argument.
 */
const inGrade = (grade: unknown) => (one: SchoolClass) => same(one.grade.id, grade)

/** Students, classes and grades beside each other, counted from the score book. */
export default routes((school) => {
  // Goes from department id to department name to subject names to subjects. An unknown
  // department, or one outside groups, ends in an empty list, so the routes built on it return no
  // rows.
  const taughtBy = (group: unknown) => {
    const names = groups[school.departments.find(group)?.name ?? ''] ?? []
    return subjects.filter(({ name }) => names.includes(name))
  }
  /** The class teacher stands for all subjects together. */
  function teacherOf(one: SchoolClass, subject: string) {
    // Lessons hold the subject's name and not its id, so callers must pass the name. A class
    // without a lesson in that subject falls back to its class teacher as well.
    const { name, phone } = one.lessons.find((lesson) => lesson.subject === subject)?.teacher ?? one.teacher
    return { name, phone }
  }
  // Handlers that also read a row's place rename it while destructuring, as in place: sort, or it
  // would shadow this function.
  const place = ({ id, name, grade }: SchoolClass) => ({
    class: id,
    class_name: name,
    level_division_id: grade.id,
    level_division_name: grade.name,
  })

  /** The exam and the class that a question is about. */
  function about({ exam_config_id, class_id }: Params) {
    const exam = school.scores.find(exam_config_id)
    const one = school.classes.find(class_id)
    // Gives undefined unless both exam and class are found, so callers destructure from an empty
    // object instead and test the parts.
    return exam && one && { exam, one, sheets: school.scores.sheetsOf(exam, class_id) }
  }
  /** The ranking of students in the grade of a class. */
  const ofGrade = (exam: Exam, subject: unknown, one: SchoolClass) =>
    results(exam, subject, inGrade(one.grade.id))

  /** The classes of a grade by the average (1) or by how many are excellent (2). */
  function classRanking({ me, params }: { me: { staff: object }; params: Params }) {
    const { exam, one } = about(params) ?? {}
    // Without a subject it is about the one that the user teaches there.
    const own = one?.lessons.find(({ teacher }) => teacher === me.staff)?.subject
    // A given subject_id may also mean all subjects; if it is unknown, the caller's own subject
    // does not step in. Without one, the name from the caller's lesson is looked up, and a caller
    // who teaches nothing in the class gets an empty ranking.
    const subject = params.subject_id ? named(params.subject_id) : subjects.find(({ name }) => name === own)
    if (!exam || !one || !subject) return []
    const by = same(params.type_id, 2) ? 'excellent_rate' : 'average_rate'
    // The whole grade is compared, not just the class asked about. rate repeats whichever figure
    // decided the order, so readers need not know which one it was.
    return compared(ofGrade(exam, subject.id, one), itself, by).map((row) => ({
      ...row,
      rate: row[by],
      subject,
    }))
  }

  // Both callers refuse an empty list first, so rates gets at least one result.
  function analysis(subject: unknown, all: Result[]) {
    return { subject_name: named(subject)?.name ?? '', examination_num: all.length, ...rates(all) }
  }
  /** The places by the average, up to an exam in its school year. */
  function history<T>(exam: Exam, unit: T, unitOf: (one: SchoolClass) => T, allOf: (exam: Exam) => Result[]) {
    // An exam in which the unit has no row is dropped whole, which keeps name and data equal in
    // length and matched by index. Places 3, none and 1 in three exams give data [3, 1] with the
    // names of the first and third.
    const exams = school.scores.upTo(exam).flatMap((one) => {
      const row = compared(allOf(one), unitOf).find((row) => row.unit === unit)
      return row ? { name: one.name, place: row.place } : []
    })
    return { name: exams.map(({ name }) => name), data: exams.map(({ place }) => place) }
  }

  return {
    'GET dev /api/examEntering/entering_data': forStaff(({ params }) => {
      const { exam, one, sheets = [] } = about(params) ?? {}
      if (!exam || !sheets.length) return ok({ num: 0 })
      // A subject that the exam does not have gives way to its first.
      const offered = [...sheets.map(({ subject }) => subject), allSubjects]
      // sheets is known to hold something here, so the fallback offered[0] is a real subject of
      // the exam and not allSubjects.
      const subject = offered.find(({ id }) => same(id, params.subject_id)) ?? offered[0]!
      // Only this class counts, matched as the same object that about found.
      const all = results(exam, subject.id, (other) => other === one)
      const total = all.reduce((sum, { score }) => sum + score, 0)
      // For all subjects together the answer is the plain sum of the scores, so 90 and 85 give
      // 175; a single subject gets its rates instead.
      return ok({
        subject_id: subject.id,
        subject_name: subject.name,
        num: all.length,
        ...(subject === allSubjects ? { score_num: total } : rates(all)),
      })
    }),

    'GET dev /api/examEntering/entering_level_list': forStaff(({ params }) => {
      const { exam, one } = about(params) ?? {}
      if (!exam || !one) return ok([])
      // limit has to be given: Number(undefined) is NaN, and slice then returns nothing.
      return ok(
        ofGrade(exam, params.subject_id, one)
          .slice(0, Number(params.limit))
          .map((result) => ({
            name: result.student.name,
            class_name: result.class.name,
            score_num: result.score,
            is_class: result.class === one ? 1 : 0,
          })),
      )
    }),
    /** How many of the first in each subject are from the class. */
    'GET dev /api/examEntering/entering_class_data': forStaff(({ params }) => {
      const { exam, one, sheets = [] } = about(params) ?? {}
      if (!exam || !one || !sheets.length) return ok([])
      return ok(
        [...sheets.map(({ subject }) => subject), allSubjects].map(({ id, name }) => {
          // The cut is made over the whole grade and the class is picked out afterwards. With a
          // limit of 10 and 3 of those ten from the class, num is 3.
          const first = ofGrade(exam, id, one).slice(0, Number(params.limit))
          const ids = first.filter((result) => result.class === one).map(({ student }) => student.id)
          // type and ids are the params that entering_class_data_info reads to list these
          // students.
          return { name, num: ids.length, ids, type: id }
        }),
      )
    }),
    'GET dev /api/examEntering/entering_class_data_info': forStaff(({ params }) => {
      const { exam, one } = about(params) ?? {}
      if (!exam || !one) return ok([])
      // The grade is ranked before the filter, so level_sort stays the place in the grade and not
      // among the chosen students. Ids are compared as text, hence String.
      return ok(
        ofGrade(exam, params.type, one)
          .filter(({ student }) => list(params.ids).includes(String(student.id)))
          .map((result) => ({
            level_sort: result.place,
            name: result.student.name,
            class_name: result.class.name,
            points: result.score,
            is_class: result.class === one ? 1 : 0,
          })),
      )
    }),

    'GET dev /api/teacherInfo/getClassTeacher': forStaff(({ me, params }) =>
      ok({ is_teacher: school.classes.find(params.class_id)?.teacher === me.staff ? 1 : 0 }),
    ),
    'GET dev /api/examEntering/entering_class_num': forStaff((call) => {
      // Takes the class's row out of the same ranking that entering_class_list shows, so both give
      // the same rate. A class without a row gets an answer without data.
      const own = classRanking(call).find(({ unit }) => same(unit.id, call.params.class_id))
      if (!own) return ok()
      return ok({
        sort: own.place,
        rate: own.rate,
        subject_id: own.subject.id,
        subject_name: own.subject.name,
      })
    }),
    'GET dev /api/examEntering/entering_class_list': forStaff((call) =>
      ok(
        classRanking(call).map(({ unit, rate, subject }) => ({
          ...place(unit),
          rate,
          is_class: same(unit.id, call.params.class_id) ? 1 : 0,
          subject_id: subject.id,
          teacher: teacherOf(unit, subject.name),
        })),
      ),
    ),

    'GET sso-teacher /teacher/teacherTeachingType/index_list': forStaff(() =>
      ok(Object.keys(groups).map((name) => ({ id: school.departments.named(name).id, name }))),
    ),
    'GET sso-teacher /teacher/examEntering/level_index': forStaff(({ params }) => {
      const exam = school.scores.find(params.exam_config_id)
      // One row for each subject of the group and each grade with results in it; without an exam
      // there are none.
      const rows = taughtBy(params.teaching_id).flatMap(({ id, name }) =>
        (exam ? compared(results(exam, id), gradeOf) : []).map(({ unit, average_rate }) => ({
          level_division_id: unit.id,
          level_division_name: unit.name,
          subject_id: id,
          subject_name: name,
          avg_score: average_rate,
        })),
      )
      // The sort is stable, so within a grade the subjects keep their order: subjects A and B over
      // grades 1 and 2 come out as 1A, 1B, 2A, 2B.
      return paged(
        rows.sort((a, b) => a.level_division_id - b.level_division_id),
        params,
      )
    }),
    'GET sso-teacher /teacher/examEntering/level_subject_info': forStaff(({ params }) => {
      const { subject_id, level_division_id } = params
      const exam = school.scores.find(params.exam_config_id)
      const all = exam ? results(exam, subject_id, inGrade(level_division_id)) : []
      if (!exam || !all.length) return refuse('该年级没有这次考试的成绩')
      const levels = inLevels(all)
      // history needs the shared grade object, which is taken from the first result because params
      // carry only an id. Its results are not narrowed to the grade, since a grade's place comes
      // from comparing it with the others.
      return ok({
        ...analysis(subject_id, all),
        class_data_list: levels.map(({ name, num }) => ({ title: name, value: num })),
        class_data_title: levels.map(({ name }) => name),
        class_data_value: levels.map(({ share }) => share),
        history_ranking: history(exam, all[0]!.class.grade, gradeOf, (one) => results(one, subject_id)),
      })
    }),

    /** The classes in each subject of a group: by how many are excellent (1) or by the average (2). */
    'GET sso-teacher /teacher/examEntering/class_index': forStaff(({ params }) => {
      const exam = school.scores.find(params.exam_config_id)
      // type_rate counts the other way round from type_id in classRanking: 2 means the average
      // here and the excellent rate there.
      const { level_division_id, type_rate } = params
      // Without a grade the filter stays undefined, and results is called without a restriction on
      // classes.
      const isIn = level_division_id ? inGrade(level_division_id) : undefined
      return ok(
        taughtBy(params.teaching_id).flatMap(({ id, name }) =>
          compared(
            exam ? results(exam, id, isIn) : [],
            itself,
            same(type_rate, 2) ? 'average_rate' : 'excellent_rate',
          ).map(({ unit, place: sort, average_rate, excellent_rate }) => ({
            sort,
            ...place(unit),
            subject_id: id,
            subject_name: name,
            teacher_name: teacherOf(unit, name).name,
            teacher: teacherOf(unit, name),
            average_rate,
            excellent_rate,
          })),
        ),
      )
    }),
    'GET sso-teacher /teacher/examEntering/class_subject_info': forStaff(({ params }) => {
      const { subject_id } = params
      const exam = school.scores.find(params.exam_config_id)
      const one = school.classes.find(params.class)
      const all = exam ? results(exam, subject_id, (other) => other === one) : []
      if (!exam || !one || !all.length) return refuse('该班级没有这次考试的成绩')
      const levels = inLevels(all)
      // The levels cover this class alone, while the history ranks it among all classes of its
      // grade.
      return ok({
        ...analysis(subject_id, all),
        class_data: levels.map(({ name, num }) => ({ name, num })),
        exam_rate: { name: levels.map(({ name }) => name), data: levels.map(({ share }) => share) },
        history_ranking: history(exam, one, itself, (before) => ofGrade(before, subject_id, one)),
      })
    }),

    /** The classes of the school in one subject; the last exam tells how many places they have won or lost. */
    'GET sso-teacher /teacher/examSubjectInfo/exam_detection': forStaff(({ params }) => {
      // find is handed to map as a bare function, so it has to work without its object as this.
      const [exam, last] = [params.exam_config_id, params.last_config_id].map(school.scores.find)
      // subject_id may be a list, of which only the first entry counts.
      const subject = named(list(params.subject_id)[0])
      if (!exam || !subject) return ok({ items: [] })
      const before = last ? compared(results(last, subject.id), itself) : []
      return ok({
        items: compared(results(exam, subject.id), itself).map(({ unit, place: ranking }) => {
          const lastRanking = before.find((row) => row.unit === unit)?.place
          // A smaller place is better, so moving from 5 to 2 gives won 3, Lift 1 and Lifting 3,
          // while 2 to 5 gives won -3, Lift 2 and Lifting 3. Without an earlier place, the three
          // comparison fields are left out of the row.
          const won = (lastRanking ?? 0) - ranking
          return {
            teacher_name: teacherOf(unit, subject.name).name,
            class_name: unit.name,
            ranking,
            ...(lastRanking && { lastRanking, Lift: won > 0 ? 1 : won < 0 ? 2 : 0, Lifting: Math.abs(won) }),
          }
        }),
      })
    }),
  }
})
