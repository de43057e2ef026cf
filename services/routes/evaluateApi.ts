/*
 * Serves the diary of students' performance by subject, as totals and lists for a class and as
 * entries for a single student, and saves new entries. Reading and saving both go through
 * `classDiary`.
 */
import { ok, paged, routes, same } from '../http.ts'

export default routes((school) => {
  const { classDiary, students } = school
  return {
    'GET dev /api/examCourse/list': ({ params: { class_id, subject_id } }) => {
      // For a subject the class doesn't have, the name is empty and `subject_id` is undefined,
      // while the total is still counted.
      const subject = classDiary.subjectsOf(class_id).find(({ id }) => same(id, subject_id))
      const total = classDiary.ofClass(class_id, subject_id).length
      return ok({
        pageInfo: { total, subject_name: subject?.name ?? '', subject_id: subject && String(subject.id) },
      })
    },
    'GET dev /api/examCourse/teacher_list': ({ params }) =>
      paged(
        classDiary.ofClass(params.class_id, params.subject_id),
        params,
        ({ id, student, updated_at }) => ({
          id,
          student_id: student.id,
          student_name: student.name,
          id_card_number: student.id_card_number,
          updated_at,
        }),
      ),

    'GET dev /api/examCourse/student_list': ({ params }) => {
      // An entry id takes precedence: the student is then taken from the entry, and `student_id`
      // serves only when there is none.
      const wanted = params.id ? classDiary.find(params.id) : undefined
      const student = wanted?.student ?? students.find(params.student_id)
      // `[wanted ?? []].flat()` makes a list of one entry, or an empty list if the id was not
      // found, so both cases can be paged alike.
      const entries = params.id ? [wanted ?? []].flat() : classDiary.ofStudent(student?.id, params.subject_id)
      const answer = paged(entries, params, ({ id, content, kind, is_student, img, updated_at }) => ({
        id,
        content,
        type_id: kind.id,
        type: { name: kind.name },
        is_student,
        img,
        updated_at,
      }))
      // The state follows the subject of the entry, if there is one, before the subject asked for.
      // Without a student it becomes 2 in the answer.
      const course_state = student && classDiary.state(student, wanted?.subject.id ?? params.subject_id)
      return { ...answer, data: { ...(answer.data as object), course_state: course_state ?? 2 } }
    },
    'GET dev /api/examCourse/type_list': () => ok(classDiary.kinds),
    'POST dev /api/examEntering/save': ({ params }) => {
      classDiary.save(params)
      return ok(null, '保存成功')
    },
  }
})
