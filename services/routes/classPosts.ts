/*
 * Serves class posts as feeds, albums, days and single posts, and lets staff publish or delete
 * them and families keep pictures from them. `classPosts` selects the posts, and `shownTo` renders
 * them for whoever is asking, so the same post can look different to staff and to a family. What a
 * child keeps lives in `childAlbums`, which is also asked while posts are rendered for families.
 */
import type {
  AlbumMonth,
  ClassPictures,
  ClassPostDay,
} from '../../src/common/request/endpoints/classPosts.ts'
import { type Call, ok, paged, refuse, routes, same } from '../http.ts'
import type { ClassPost } from '../school/classPosts.ts'

/** Class posts with their albums, for staff and families, and what families keep of them. */
export default routes(({ childAlbums, classes, classPosts, students }) => {
  // Type 2 is staff and is passed on as a person; anyone else is passed on as a test of what the
  // child has already kept.
  const reader = ({ me }: Call) =>
    me.type === 2 ? { staff: me.staff } : { isKept: childAlbums.holds(me.student) }
  // Takes the call first and the post later, so one reader serves a whole page of posts.
  const shownTo = (call: Call) => (post: ClassPost, type?: number) =>
    classPosts.shown(post, reader(call), type)

  return {
    'GET dev /api/teacherInfo/teacher_class_img': ({ me }) =>
      ok(
        classes.of(me.staff).map(({ id, name }) => ({
          id,
          name,
          img_num: classPosts.pictures(classPosts.inClass(id)).length,
        })),
      ),
    'GET sso-student /student/classClassify/move_index': ({ params }) =>
      paged(classPosts.albums(params.class_id), params),

    'GET dev /api/classManagement/class_img_list_sky': (call) => {
      // Prepared once before paging, because `reader` asks `childAlbums` anew each time it runs.
      const shown = shownTo(call)
      const { class_id, year_id } = call.params
      return paged(classPosts.feed(class_id, year_id), call.params, ({ post, type }) => shown(post, type))
    },
    /** The posts of an album, or of a day. */
    'GET dev /api/classManagement/class_img_list': (call) => {
      const { class_id, class_classify_id, created_ats, year_id } = call.params
      // A day takes precedence over an album when both are given.
      const posts = created_ats
        ? classPosts.ofDay(created_ats, class_id, year_id)
        : classPosts.ofAlbum(class_classify_id, class_id)
      // With no posts at all the answer is a bare empty list without `pageInfo`, unlike the paged
      // answers below.
      if (!posts.length) return ok([])
      const shown = shownTo(call)
      const answer = paged(posts, call.params, (post) => shown(post))
      if (!created_ats) return answer
      const { items, pageInfo } = answer.data as { items: ReturnType<typeof shown>[]; pageInfo: object }
      // The posts of the page are wrapped into one day, so ten posts give one item with ten
      // entries in `class_img`. `pageInfo` is still the one computed for the posts, with its
      // `type` set to 2. An empty page gives no day rather than a day without posts.
      const days: ClassPostDay[] = items.length ? [{ created_ats, type: 1, class_img: items }] : []
      return ok({ items: days, pageInfo: { ...pageInfo, type: 2 } })
    },
    'GET dev /api/classManagement/class_img_info': (call) => {
      // `class_data_id` goes before `id` when a call has both.
      const post = classPosts.find(call.params.class_data_id ?? call.params.id)
      if (!post) return refuse('动态不存在或已删除')
      const { teacher_name, created_at, name } = shownTo(call)(post)
      return ok({ teacher_name, created_at, name, img: classPosts.mediaFor(post, reader(call)) })
    },

    'POST sso-student /student/ClassPublish/save': ({ params, me }) => {
      classPosts.publish(me.staff, params)
      return ok(null, '发布成功')
    },
    'DELETE sso-student /student/ClassPublish/delete': ({ params, me }) => {
      classPosts.remove(me.staff, params.ids)
      return ok(null, '删除成功')
    },

    'GET dev /api/classManagement/student_img_list': ({ me }) =>
      ok(childAlbums.months(me.student) satisfies AlbumMonth[]),
    /** One month of it; staff say whose. */
    'GET dev /api/classManagement/student_img_info': ({ params, me }) => {
      const student = me.type === 2 ? students.find(params.student_id) : me.student
      // For staff, an unknown student gets the same refusal as one from a class they don't teach.
      // Classes are compared by identity.
      if (!student || (me.type === 2 && !classes.of(me.staff).includes(student.class)))
        return refuse('只能查看自己任教班级的学生')
      return ok(
        childAlbums.months(student).find(({ year_m }) => same(year_m, params.year_m))?.class_img ?? [],
      )
    },
    'GET dev /api/classManagement/class_img_list_data': ({ params }) => {
      const posts = classPosts.inClass(params.class_id)
      // The first seven characters of `created_at` are the year and month. The set names a month
      // once and keeps the order in which the posts bring the months up.
      const months = [...new Set(posts.map(({ created_at }) => created_at.slice(0, 7)))]
      return ok(
        months.map((month): ClassPictures => ({
          title: month,
          img: classPosts
            .pictures(posts.filter(({ created_at }) => created_at.startsWith(month)))
            .map(({ img }) => ({ img, checked: false })),
        })),
      )
    },
    /** One medium of a post, or several pictures under a date. */
    'POST dev /api/classManagement/student_save_img': ({ params, me }) => {
      // A `class_img_id` decides the case: with it, `img` and `created_at` are ignored.
      if (params.class_img_id) {
        childAlbums.collect(me.student, params.class_img_id)
        return ok(null, '收藏成功')
      }
      childAlbums.add(me.student, params.img, params.created_at)
      return ok(null, '添加成功')
    },
    'DELETE dev /api/classManagement/student_delete_img': ({ params, me }) => {
      childAlbums.remove(me.student, params.class_img_id)
      return ok(null, '删除成功')
    },
  }
})
