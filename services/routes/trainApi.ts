/*
 * Lists the years of the calendar and the terms of one year, none for an unknown year.
 */
import { ok, routes, same } from '../http.ts'

export default routes(({ calendar }) => ({
  'GET dev /system/year/get_year': () => ok(calendar.years.map(({ id, name }) => ({ id, name }))),
  'GET dev /system/year/get_year_term': ({ params }) =>
    ok(calendar.years.find((year) => same(year.id, params.year_id))?.terms ?? []),
}))
