import { open, routes } from '../http.ts'

/** The asset service is a system of its own: its users have ids of its own, and `code` 1 means success. */
export default routes(({ staff }) => ({
  'GET sso-asset /Velunor/get_user': open(({ params }) => {
    const page = Number(params.page) || 1
    const limit = Number(params.limit) || 20
    const found = staff.all.filter(({ name }) => name.includes(String(params.name ?? '')))
    const data = found
      .slice((page - 1) * limit, page * limit)
      .map(({ id, name, phone }) => ({ userid: 80000 + id, name, mobile: phone }))
    return { code: 1, data: { page, data } }
  }),
}))
