import { ok, routes } from '../http.ts'

export default routes(() => ({
  // There is no newer version of the app than the one at hand.
  'GET dev /system/appVersionsUpgrade/latest_version': () => ok(null),
}))
