/*
 * Serves the list of staff, the departments and the posts, each read from `school` and narrowed by
 * optional parameters; nothing is changed here.
 */
import { ok, paged, routes, same } from '../http.ts'
import { staffRow } from '../school/people.ts'

export default routes((school) => ({
  'GET dev /api/teacherInfo/getTeacherList': ({ params }) => {
    // The empty string is contained in every name and phone, so without a keyword everybody is
    // listed.
    const keyword = params.keyword ?? ''
    return paged(
      school.staff.all.filter(({ name, phone }) => name.includes(keyword) || phone.includes(keyword)),
      params,
      (person) => {
        // A running workflow of type 2 for this person sets `is_exam` to 1 and supplies `in_id`;
        // without one they are 0 and null.
        const change = school.workflow.running(2, person.id)
        return {
          ...staffRow(person),
          school_id: school.id,
          sex_name: person.sex === 1 ? '男' : '女',
          id_card_number: person.id_card_number,
          is_exam: change ? 1 : 0,
          in_id: change?.in_id ?? null,
        }
      },
    )
  },
  'GET dev /system/dept/tree': ({ params }) => {
    // The flat list drops the root by identity, so `all` has to hold the very same object.
    const { root, all } = school.departments
    // A flat list of what somebody can be moved to, or the whole tree.
    return ok(
      same(params.type, 2) ? all.filter((one) => one !== root).map(({ id, name }) => ({ id, name })) : [root],
    )
  },
  'GET dev /system/post/list': ({ params }) =>
    ok(
      school.staff.posts
        .filter((post) => post.name.includes(params.name ?? ''))
        .filter((post) => !params.post_type || same(post.type, params.post_type))
        .filter(() => params.school_id === undefined || same(params.school_id, school.id)),
    ),
}))
