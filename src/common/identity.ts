import { watch } from 'vue'
import type { LoginAnswer } from '@/common/request/endpoints/user'
import { person, showPerson, shownPerson } from '@/common/person'
import { RequestFailure } from '@/common/request'
import { isForGuests } from '@/common/router/loginFree'
import { useAssessmentStore } from '@/common/store/modules/assessment'
import { useStudentStore } from '@/common/store/modules/student'
import { useUserStore } from '@/common/store/modules/user'
import { isSame } from '@/common/utils/same'
import { isNull } from '@/common/utils/text'
import { toast, withMask } from '@/platform/dialogs'
import { relaunch, topPage } from '@/platform/pages'
import { onChangeElsewhere, type StorageKey, storage } from '@/platform/storage'

/** What pages show of somebody's contract, notice, signature, and of a step with its assets. */
const papers: StorageKey[] = [
  'pdf',
  'pdfSign',
  'signDetail',
  'objSign',
  'objSignType',
  'stepList',
  'assets_table',
  'assets_handover',
  'assets_handovers',
  'assets_handover_apply',
  'assets_handover_applySS',
]

/** Whom screens concern has been chosen by whoever was signed in, and the papers are theirs. */
function forgetChosen() {
  useStudentStore().forget()
  useAssessmentStore().$reset()
  storage.remove(...papers, 'keptPages')
  storage.remove('classDynamics', 'classDynamicsName', 'yearDynamics', 'yearDynamicsName')
  storage.remove('clasIdIndex', 'claimTab')
}

/**
 * Goes on as the person of a sign-in's answer. Their home asks for the record. An answer without a token signs nobody
 * in: it counts as a call that failed.
 */
export function enterIdentity(answer: Partial<LoginAnswer> | null) {
  const { access_token, type, app_user_id, app_user_info } = answer ?? {}
  if (!access_token) {
    toast('登录失败，请重试')
    throw new RequestFailure({ errMsg: 'no token' })
  }
  const isChosen = !isSame(type, 1)
  storage.remove('userInfo', 'applyInfo', 'formerToken', 'tablist', 'tabId')
  const user = useUserStore()
  user.USER_INFO({})
  user.applyInfo = {}
  forgetChosen()
  storage.set('typeVals', type)
  storage.set('typeVal', isChosen ? type : undefined)
  storage.set('phoness', isChosen ? undefined : app_user_info?.phone)
  storage.set('appUserId', app_user_id)
  storage.set('tokenInfo', access_token)
  // Last: other tabs of the browser look at the rest as soon as this changes.
  storage.set('signIns', (storage.get('signIns') ?? 0) + 1)
  showPerson()
}

/** The same on the older account pages: without a type in the answer, whom the account stands for stays as it was. */
export function enterAccount(answer: Partial<LoginAnswer> | null) {
  const kept = { type: storage.get('typeVals'), app_user_id: storage.get('appUserId') }
  enterIdentity(isNull(answer?.type) ? { ...answer, ...kept } : { ...kept, ...answer })
}

/** Insurance that is not paid for yet, with the identity numbers of child and guardian. */
const unpaid: StorageKey[] = ['from111', 'from113']

const signInKeys: StorageKey[] = [
  'currentTime',
  'lastTime',
  'typeVal',
  'phoness',
  'typess',
  'typeVals',
  'appUserId',
  'typeId',
  'typeName',
  'pathUrl',
  'teaPhone',
  'codeId',
  'selectedIndex',
  'obj',
  'openid',
  'noticeId',
  'noticeType',
]
const signInKeysBut = (...kept: StorageKey[]) => signInKeys.filter((key) => !kept.includes(key))

/** What the phone forgets besides the token and the record. */
const forgotten = {
  /** Somebody signs out: also what they selected on other screens. */
  signOut: [
    ...signInKeys,
    ...unpaid,
    'workTime',
    'workState',
    'tablist',
    'tabId',
    'examineId',
    'agreeShows',
    'log_id',
    'time',
    'ccPeople',
    'loginTearId',
    'leaveDeptId',
    'leaveDeptIdName',
    'outDeptId',
    'outDeptIdName',
    'newsList',
    'newsListTotal',
    'menusList',
  ],
  /** They sign out before they were staff or family. */
  signOutEarly: [...signInKeysBut('teaPhone'), ...unpaid],
  /** The account is used on another phone now. */
  elsewhere: signInKeys,
  /** A new phone number changes neither the account nor what was chosen on this phone. */
  newNumber: signInKeysBut('appUserId', 'typeId', 'typeName', 'teaPhone'),
  /** The services no longer know the token: most likely the same person signs in again. */
  refused: [],
} satisfies Record<string, StorageKey[]>
export type Leaving = keyof typeof forgotten

/**
 * Forgets who is signed in and opens the sign-in page, with the phone number filled in when one is given. Guests and
 * parents whose token is dead stay where nobody has to sign in.
 */
export function leaveIdentity(why: Leaving, mobile?: string) {
  // Only staff and families have a type.
  const newcomer = storage.get('typeVals') ? undefined : storage.get('applyInfo')
  useUserStore().loginOut()
  forgetChosen()
  storage.remove(...forgotten[why])
  if (why !== 'refused') return relaunch(signInPage, { mobile })
  if (isForGuests(topPage()?.path ?? '')) return
  toast('登录已过期，请重新登录')
  return newcomer ? relaunch('/pages/info/apply', { school_id: newcomer.school_id }) : relaunch(signInPage)
}

const signInPage = '/pages/login/login'
const familyHome = '/pages/index/indexStuNew'
/** Somebody signs in or out in another tab of the browser: this one goes along, unless a guest enters something here. */
export function followOtherTabs() {
  storage.forgetLeftOver()
  showPerson()
  function isOvertaken() {
    const { path = '' } = topPage() ?? {}
    // Guests see the home of the families, too, but have nothing to enter there.
    const isGuests = shownPerson() === undefined && isForGuests(path) && path !== familyHome
    return person() !== shownPerson() && !isGuests
  }
  function follow() {
    if (!isOvertaken()) return
    const next = relaunch(storage.get('tokenInfo') ? '/pages/index/index' : signInPage)
    void withMask('跳转中 请稍等...', () => next)
  }
  /** Until the next page shows, this tab belongs to whoever was here before. */
  function goAlong() {
    if (!isOvertaken()) return
    // They signed out, and somebody has signed in since. Newcomers have no type yet, and no home to follow to.
    const hasHome = storage.get('tokenInfo') && storage.get('typeVals')
    if (hasHome && topPage()?.path === signInPage) return follow()
    useUserStore().$reset()
    useStudentStore().$reset()
    useAssessmentStore().$reset()
    storage.forgetTab()
    showPerson()
  }
  onChangeElsewhere('signIns', follow)
  onChangeElsewhere('tokenInfo', follow)
  watch(topPage, goAlong, { flush: 'sync' })
}
