/** The pages that open without a token. */
const paths = new Set([
  '/pages/login/login',
  '/pages/index/indexStuNew',
  '/pages/index/myselfStu',
  '/pages/index/changeRole',
  '/pages/login/userModal',
  '/pages/login/solution',
  '/pages/info/apply',
  '/pages/appUpload/appUpload',
  '/pages/visitor/index',
  '/pages/visitor/addVistor',
  '/pages/index/network',
  '/pages/stuInsure/info',
  '/pages/index/wxInfo',
  '/pages/index/newsInfo',
  '/pages/insure/collection/info',
  '/pages/insure/collection/payment',
  '/pages/insure/testH5Pay',
  '/pages/insure/collection/agreement',
  '/pages/insure/collection2/info2',
  '/pages/insure/collection2/payment2',
  '/pages/insure/collection2/agreement2',
  '/pages/insure/collection/infoKind',
  '/pages/index/changeIdentity',
])

export const isLoginFree = (path: string) => paths.has(path)
/** Where guests and parents go on, whoever has signed in or out meanwhile. The others lead to a sign-in. */
export const isForGuests = (path: string) =>
  isLoginFree(path) && !/^\/pages\/(login|info)\/|\/(change(Role|Identity)|myselfStu)$/.test(path)
