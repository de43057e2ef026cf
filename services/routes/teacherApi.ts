import { ok, routes, same } from '../http.ts'

export default routes((school) => ({
  'GET dev /system/dept/tree': () => ok([school.departments.root]),
  'GET dev /system/post/list': ({ params }) =>
    ok(
      school.staff.posts
        .filter((post) => post.name.includes(params.name ?? ''))
        .filter((post) => !params.post_type || same(post.type, params.post_type)),
    ),
}))
