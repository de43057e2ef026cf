import { onScopeDispose } from 'vue'
import type { Applicant, Id, MenuItem, UserInfo } from '@/common/types'
import type { KeptPage } from './pages/keep'

type Row = Record<string, unknown>

interface LentAsset {
  property_id: Id
  name: string
  num: number
  code: string
  /** with markup, as is `sn_code` */
  brand?: string
  sn_code?: string
  /** who returns it */
  back_userid: Id
}
/** Who takes over an asset: a user of the asset service. */
export interface AssetHandover {
  property_id: Id
  get_userid: Id
  property_name?: string
  back_userid?: Id
}

interface KeptRegistration {
  /** the applicant */
  id: Id
  school_id?: Id
  /** the approval of what they filed last */
  in_id?: Id | null
  savedAt: number
  parts: Row
}

/**
 * Every key of the phone's storage, with its owner. A feature that needs a key of its own adds it here and never borrows
 * another's. One that belongs to a person also goes into the lists of `common/identity.ts`, which forget it.
 */
export interface Stored {
  // sign-in and identity
  tokenInfo: string
  /** the token that the present one renewed: answers to its calls may still be on their way */
  formerToken: string
  /** how many there have been on this phone: each is another person */
  signIns: number
  userInfo: UserInfo
  /** 2 staff, 3 student or parent */
  typeVal: Id
  /** of the last sign-in answer: 1 not chosen yet, 2 staff, 3 student or parent */
  typeVals: Id
  appUserId: Id
  codeId: string
  cid: string
  deviceId: string
  /** whether this phone tells where it is: it has done so, or its user has said */
  located: boolean
  phoness: string
  teaPhone: string
  loginTearId: Id
  /** sent along with every call; the app itself never sets it */
  platform: string
  /** of somebody who registers for a post */
  applyInfo: Applicant
  /** what newcomers have filled in on this phone and not filed yet: see `useKeptRegistration` */
  registrations: KeptRegistration[]
  /** kept by `seavePages` until the next sign-in; no screen uses it yet */
  pageInfo: Row
  studentInfo: Row
  // older sign-in keys that a sign-out still clears on phones that have them
  currentTime: unknown
  lastTime: unknown
  typess: unknown
  selectedIndex: unknown
  /** a notice that a link brought, until the student home has opened it; the type is 1 to 4 */
  noticeId: Id
  noticeType: Id
  // links from WeChat
  obj: { school_id?: string; menu_id?: string; is_menu?: Id; type?: Id }
  openid: string
  // navigation
  /** what pages hold, by their keys in the history: see `keep` */
  keptPages: Record<string, KeptPage>
  pathUrl: string
  /** where `setTokenAndBack` leads to */
  fromLogin: { path: string; query?: Record<string, string> }
  /** the payment pages of the two purchase forms, with what was entered */
  from111: { path: string; query: Record<string, string> }
  from113: { path: string; query: Record<string, string> }
  /** the signature confirmed last on the letter of a purchase, on this phone */
  signUrl: string
  /** who pays, to WeChat's account of the insurer */
  openIds: string
  /** this tab has asked who pays: the page that opens next brings the answer */
  payerAsked: boolean
  /** when answers came last to a tab that did not know of its question */
  payersDoubted: number[]
  // what a step's form leaves for the decision on that step
  objSign: { sign_img: string; sign_type: Id }
  /** 1 use the saved signature again, 2 do not */
  objSignType: Id
  /** the signature drawn last, on this phone */
  tempFilePath: string
  // the approval that is open, and the assets of its step
  stepList: { id?: Id; add_header?: { name_code: string; prop_value?: unknown }[] }[]
  log_id: Id
  /** the step that is being decided: the asset return page goes back to its form */
  examineId: Id
  assets_table: Row[]
  assets_handover_apply: LentAsset[]
  /** receivers chosen earlier: in the step that is open, and in the one that is looked at */
  assets_handover_applySS: AssetHandover[]
  assets_handover: AssetHandover[]
  /** receivers just chosen, by the `log_id` of their step */
  assets_handovers: Record<Id, AssetHandover[] | undefined>
  /** a step form is open on the approval page, or on the list */
  agreeShows: boolean
  agreeShowss: boolean
  /** chosen on the search page to get a copy */
  ccPeople: { id: Id; name: string; url: string | null; deptId?: Id }[]
  /** what the preview page shows: the path of a stored document, or of several pictures */
  pdf: string | string[]
  /** the notice that is to be signed, and its file for the preview */
  signDetail: Row
  pdfSign: string | string[]
  // menus of the staff
  /** the pinned entries, in the user's order, at most seven */
  firstList: MenuItem[]
  /** whose pins they are */
  teacherIdMenu: Id
  /** the home menus composed last */
  menusList: MenuItem[]
  tablist: { id: Id; pagePath: string; iconPath: string; selectedIconPath: string; text: string }[]
  tabId: Id
  // clock-in
  /** when the last in punch was made, and its state when that was normal */
  workTime: string
  workState: string
  /** the day of the counted sign-in, to which its sign-out belongs too */
  time: string
  /** the overtime confirmed on the page of its hours, until the form has taken it */
  hourNumber: string
  /** what was searched for on this phone, the newest first */
  searchHistoty: { name: string }[]
  /** children with a homework, as the page that checks them shows them */
  studentList: { student?: { name: string }; status: Id; student_id: Id }[]
  // the last selections of features, which the application centre and the sign-out forget
  leaveDeptId: Id
  leaveDeptIdName: string
  outDeptId: Id
  outDeptIdName: string
  newsList: unknown
  newsListTotal: unknown
  yearDynamics: Id
  yearDynamicsName: string
  /** the newest school year at the time of that choice */
  yearDynamicsNewest: Id
  classDynamics: Id
  classDynamicsName: string
  /** of the insured, and of the claims for them */
  insureClassId: Id
  insureClassName: string
  insureClassId1: Id
  insureClassName1: string
  /** how far the claims have come that were looked at last */
  claimTab: number
  is_sumbit: unknown
  titleInfo: unknown
  clasIdIndex: Id
  // the period of the figures of leave and going out: its kind, and its dates when it is one's own
  timeId: Id
  timeName: string
  showTime: boolean
  startTime: string
  endTime: string
  // student records
  typeId: Id
  typeName: string
}
export type StorageKey = keyof Stored

/** Another tab of the browser may have another step or notice open: each keeps its own. */
const ofTab = new Set<StorageKey>([
  'objSign',
  'objSignType',
  'stepList',
  'log_id',
  'examineId',
  'assets_table',
  'assets_handover_apply',
  'assets_handover_applySS',
  'assets_handover',
  'signDetail',
  'pdf',
  'pdfSign',
  'openIds',
  'payerAsked',
  'keptPages',
])
const storeOf = (key: StorageKey) => (ofTab.has(key) ? sessionStorage : localStorage)

/** What the phone had no room for lasts until the app closes: nobody has to file again because of it. */
const unkept = new Map<StorageKey, string>()

/** A browser without cookies refuses even the question. */
export function hasStorage() {
  try {
    return !!localStorage && !!sessionStorage
  } catch {
    return false
  }
}

export const storage = {
  get<K extends StorageKey>(key: K): Stored[K] | undefined {
    try {
      const text = storeOf(key).getItem(key) ?? unkept.get(key)
      return text === undefined ? undefined : (JSON.parse(text) as Stored[K])
    } catch {
      return undefined
    }
  },
  set<K extends StorageKey>(key: K, value: Stored[K] | undefined) {
    if (value === undefined) return storage.remove(key)
    const text = JSON.stringify(value)
    try {
      storeOf(key).setItem(key, text)
      if (ofTab.has(key)) sessionStorage.setItem('appUserId', localStorage.getItem('appUserId') ?? '')
      unkept.delete(key)
    } catch {
      storeOf(key).removeItem(key)
      unkept.set(key, text)
    }
  },
  /** Forgets what this tab alone keeps; the rest may be somebody else's by now. */
  forgetTab() {
    sessionStorage.clear()
    for (const key of ofTab) unkept.delete(key)
  },
  /** A phone may close a tab and open it again later, when somebody else has signed in: what it kept goes then. */
  forgetLeftOver() {
    const owner = sessionStorage.getItem('appUserId')
    if (owner && owner !== localStorage.getItem('appUserId')) storage.forgetTab()
  },
  remove(...keys: StorageKey[]) {
    for (const key of keys) {
      localStorage.removeItem(key)
      sessionStorage.removeItem(key)
      unkept.delete(key)
    }
  },
}

/**
 * Who is signed in on this phone: the same person as long as tokens are only renewed, another one after every sign-in
 * and every choice of an identity; nothing while there is nobody. A tab with an older build counts no sign-ins: there
 * the account tells.
 */
export const person = () =>
  storage.get('tokenInfo') &&
  [storage.get('signIns'), storage.get('appUserId'), storage.get('typeVals')].join()

/** Hears when another tab of the browser changes a value. */
export function onChangeElsewhere(key: StorageKey, hook: () => void) {
  const changed = (event: StorageEvent) => {
    // News that something newer has overtaken is left out.
    if (event.key === key && event.newValue === localStorage.getItem(key)) hook()
  }
  addEventListener('storage', changed)
  onScopeDispose(() => removeEventListener('storage', changed))
}
