import { expired, ok, open, paged, routes } from '../http.ts'

/** Guests enter themselves without an account; only staff read who else has come. */
export default routes(({ guests, signIns }) => ({
  'GET dev /sso/safetyGuest/index': open(({ me, params, token }) =>
    token && !signIns.isValid(token) ? expired : paged(me.identity?.staff ? guests.all : [], params),
  ),
  'POST dev /sso/safetyGuest/save': open(({ params }) => {
    guests.save(params)
    return ok()
  }),
}))
