/*
 * Serves open lessons and the evaluations that colleagues write on them. Lists filter lessons.all,
 * mostly by whether the caller teaches a lesson or has it open to them, and go out through
 * lessonRow. The detail adds the counts and the caller's own evaluation. Saving, issuing and
 * evaluating are handed to lessons together with me.staff.
 */
import { forStaff, ok, paged, refuse, routes, same } from '../http.ts'
import type { Evaluation, OpenLesson } from '../school/lessons.ts'

export default routes(({ lessons, staff }) => {
  const lessonRow = ({ id, name, teacher, attend_class_time, introduce, remark }: OpenLesson) => ({
    id,
    name,
    teacher: { name: teacher.name },
    attend_class_time,
    introduce,
    remark,
  })
  // Zero evaluations are tested first, so a lesson without evaluators also reads 待评课. With 3
  // evaluators, 0 evaluations give 待评课, 1 or 2 give 评课中 and 3 give 已评课.
  const counts = (lesson: OpenLesson) => {
    const num = lessons.evaluatorsOf(lesson).length
    const success_num = lessons.evaluationsOf(lesson).length
    const state_name = !success_num ? '待评课' : success_num < num ? '评课中' : '已评课'
    return { num, success_num, state_name }
  }

  // lesson and staff are linked records and are taken out; the remaining fields pass through, so a
  // field added to Evaluation reaches the client too.
  const evaluationRow = ({ lesson: _, staff: __, ...evaluation }: Evaluation) => ({
    ...evaluation,
    state_name: '已评课',
  })

  return {
    'GET sso-teacher /teacher/courseAccept/index': ({ me, params }) =>
      paged(
        lessons.all.filter(
          (lesson) =>
            lessons.isOpenTo(lesson, me.staff) || (lesson.isPublished && lesson.teacher === me.staff),
        ),
        params,
        lessonRow,
      ),
    'GET dev /api/courseAccept/index': ({ me, params }) =>
      paged(
        lessons.all.filter(({ teacher, isPublished }) => isPublished && teacher === me.staff),
        params,
        lessonRow,
      ),
    'GET dev /api/courseAccept/info_index': ({ me, params }) =>
      paged(
        lessons.all.filter(
          (lesson) =>
            lessons.isOpenTo(lesson, me.staff) &&
            !!lessons.evaluationBy(lesson, me.staff) === same(params.is_info, 2),
        ),
        params,
        lessonRow,
      ),

    'GET sso-teacher /teacher/courseType/list': () => ok(lessons.types),
    'GET sso-teacher /teacher/teacherInfo/teacher_access_list': forStaff(({ params }) =>
      paged(
        staff.all.filter(({ name, user_id }) => user_id && name.includes(params.name ?? '')),
        params,
        ({ id, name, post }) => ({ id, name, post_id: post.name }),
      ),
    ),
    'POST sso-teacher /teacher/courseAccept/save': ({ me, params }) =>
      ok({ id: lessons.save(me.staff, params).id }),
    'PUT sso-teacher /teacher/courseAccept/issue': ({ me, params }) => {
      lessons.issue(me.staff, params.id)
      return ok()
    },

    'GET dev /api/courseAccept/info_fond': ({ me, params }) => {
      if (!params.id) return ok()
      const lesson = lessons.find(params.id)
      // An unknown lesson and one that the caller may not see get the same refusal. For the
      // lesson's own teacher isPublished is not tested, so a draft opens as well.
      if (!lesson || !(lesson.teacher === me.staff || lessons.isOpenTo(lesson, me.staff))) {
        return refuse('未找到该课程')
      }
      // Only the caller's own evaluation goes along; without one course_accept_info is null.
      const own = lessons.evaluationBy(lesson, me.staff)
      return ok({
        ...lessonRow(lesson),
        teacher_name: lesson.teacher.name,
        plan_data_name: lesson.plan_data_name,
        ...counts(lesson),
        course_accept_info: own ? evaluationRow(own) : null,
      })
    },
    'POST dev /api/courseAccept/info_save': ({ me, params }) => {
      lessons.evaluate(me.staff, params)
      return ok()
    },
    'GET sso-teacher /teacher/courseAccept/info_index': forStaff(({ params }) => {
      // An unknown lesson gives an empty page here, not a refusal.
      const lesson = lessons.find(params.course_accept_id)
      return paged(lesson ? lessons.evaluationsOf(lesson).reverse() : [], params, evaluationRow)
    }),

    'GET sso-teacher /teacher/courseAcceptConfig/count_index': forStaff(({ params }) => {
      const person = staff.all.find(({ teacher_id }) => same(teacher_id, params.teacher_id))
      return paged(lessons.quotas(person, params), params)
    }),
  }
})
