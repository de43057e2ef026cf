/*
 * Passes requests for the signed-in member's growth archive on to `school.growth`, always with
 * `me.staff`, so no parameter chooses whose archive is read. Two small lists, kinds of work
 * reports and school terms, complete the routes.
 */
import { ok, paged, routes } from '../http.ts'

/** The growth archive of the signed-in member of staff. */
export default routes((school) => {
  // Shared by the archive's routes; the last two have paths of their own.
  const path = '/api/teacherGrowRecord'
  return {
    [`GET dev ${path}/teacher_cert_info`]: ({ me }) => ok(school.growth.honours(me.staff)),
    [`GET dev ${path}/teacher_cert_more`]: ({ me, params }) =>
      ok(school.growth.moreHonours(me.staff, params)),
    [`GET dev ${path}/teacher_assess_info`]: ({ me }) => ok(school.growth.assessments(me.staff)),
    [`GET dev ${path}/teacher_assess_data`]: ({ me, params }) =>
      ok(school.growth.assessedItems(me.staff, params)),
    [`GET dev ${path}/teacher_everyday_info`]: ({ me }) => ok(school.growth.checks(me.staff)),
    // The one paged list here: `params` first selects the records, then the page.
    [`GET dev ${path}/teacher_everyday_data`]: ({ me, params }) =>
      paged(school.growth.checkRecords(me.staff, params), params),
    [`POST dev ${path}/teacher_work_info`]: ({ me, params }) => ok(school.growth.workload(me.staff, params)),
    [`POST dev ${path}/teacher_work_picture`]: ({ me, params }) =>
      ok(school.growth.workloadChart(me.staff, params)),
    // Like the two routes before it, this one is a POST although it just answers with data.
    [`POST dev ${path}/teacher_work_data`]: ({ me, params }) =>
      ok(school.growth.workloadRecords(me.staff, params)),
    'GET dev /api/teacherWorkData/get_list': () => ok(school.workReports.kinds),
    'GET dev /system/year/get_year_term_new': () =>
      ok(school.calendar.terms.map(({ id, name }) => ({ id, name }))),
  }
})
