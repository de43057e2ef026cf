import { ok, routes } from '../http'

export default routes(({ staff }) => ({
  'GET dev /work/work/index': ({ params }) => ok(staff.treeLevel(params.deptId)),
}))
