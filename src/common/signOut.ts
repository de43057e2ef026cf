import { $api } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import { toast } from '@/platform/dialogs'
import { relaunch } from '@/platform/pages'
import { type StorageKey, storage } from '@/platform/storage'

/** What a sign-in leaves on the phone and a sign-out takes away. */
export const signInKeys: StorageKey[] = [
  'tokenInfo',
  'currentTime',
  'lastTime',
  'typeVal',
  'phoness',
  'typess',
  'userInfo',
  'typeVals',
  'appUserId',
  'typeId',
  'typeName',
  'pathUrl',
  'teaPhone',
  'codeId',
]

/** Selections and caches of other screens that go when somebody signs out of their own accord. */
const personalKeys: StorageKey[] = [
  'workTime',
  'tablist',
  'tabId',
  'assets_handover',
  'examineId',
  'agreeShows',
  'assets_handover_apply',
  'assets_handover_applySS',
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
]

interface SignOut {
  /** what the service is told of this phone's sign-in */
  call?: object
  /** removed once the service has confirmed */
  forget?: StorageKey[]
  /** fills in the phone number of the next sign-in */
  mobile?: string
}

/**
 * Ends the sign-in. The phone forgets who was signed in as soon as the call is on its way, and everything else once
 * the service has confirmed.
 */
export async function signOut({ call, forget = [...signInKeys, ...personalKeys], mobile }: SignOut = {}) {
  const answered = $api(
    'archivesApi.getlogout',
    call ?? {
      type: storage.get('obj')?.type,
      openid: storage.get('openid'),
      device_id: storage.get('deviceId'),
      code: storage.get('codeId'),
    },
  )
  storage.remove('selectedIndex', 'obj', 'openid')
  useUserStore().loginOut()
  const answer = await answered
  if (answer.success) {
    storage.remove(...forget)
    await relaunch('/pages/login/login', { mobile })
  } else toast(answer.message)
}
