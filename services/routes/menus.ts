import { ok, open, paged, routes, same } from '../http.ts'

/** Menus and news of the home pages. */
export default routes(({ menus, news }) => ({
  'GET dev /api/teacherInfo/module_teacher_menu': ({ params, origin }) =>
    ok({ data: same(params.is_home, 1) ? menus.staffHome(origin) : menus.staffGroups(origin) }),
  'GET dev /api/teacherInfo/module_menu': ({ params, origin }) =>
    ok({
      module_state: 1,
      data: {
        menus: same(params.type, 2) ? menus.studentWork(origin) : menus.below(params.parent_id, origin).menus,
      },
    }),
  'GET dev /api/teacherInfo/find_menus': ({ params, origin }) =>
    ok(menus.below(params.parent_id ?? params.menu_id, origin)),
  'GET dev /api/teacherInfo/module_bar_menu': ({ origin }) => ok({ menus: menus.tabs(origin) }),
  'GET dev /api/teacherInfo/module_student_menu': ({ params, origin }) =>
    ok({
      module_state: 2,
      data: same(params.is_home, 1) ? menus.familyHome(origin) : menus.familyGroups(origin),
    }),
  'GET dev /api/Auth/unifyStudentModule': ({ origin }) => ok(menus.familyHome(origin)),

  'POST dev /system/systemSearch/search': ({ params, origin }) => ok(menus.search(params.name, origin)),

  'GET dev /system/schoolConsultType/list': () => ok(news.types.map(({ id, name }) => ({ id, name }))),
  'GET dev /system/schoolConsult/index': ({ params }) => {
    const page = paged(news.ofType(params.type_id), params)
    const data = page.data as { pageInfo: { totalPage: number } }
    // The staff home reads the number of pages here, the other screens in `pageInfo`.
    return { ...page, data: { ...data, totalPage: data.pageInfo.totalPage } }
  },
  // A link to a piece of news opens where nobody is signed in.
  'POST dev /system/schoolConsult/read': open(({ params, origin }) => ok(news.read(params.id, origin))),
}))
