import { defineStore } from 'pinia'
import { enterAccount, enterIdentity } from '@/common/identity'
import { showPerson } from '@/common/person'
import { $api, isStillValid } from '@/common/request'
import type { Applicant, Id, UserInfo } from '@/common/types'
import { isNull } from '@/common/utils/text'
import { $tools } from '@/common/utils/tools'
import { sayWhenLate, toast } from '@/platform/dialogs'
import { relaunch } from '@/platform/pages'
import { storage } from '@/platform/storage'

interface PhoneSignIn {
  phone: string
  code: string
  device_id?: string
  /** 1 Android, 2 iOS */
  client: number
}
interface StudentSignIn {
  name: string
  id_card_number: string
  openid?: string
  type?: Id
  school_id?: Id
  is_bind?: number
}
interface ApplicantSignIn {
  school_id?: Id
  phone?: string
  name?: string
  code?: string
}

let lastQuestion = 0

export const useUserStore = defineStore('user', {
  state: () => ({
    /** The signed-in user's record; an applicant's while somebody registers for a post. */
    userInfo: storage.get('userInfo') ?? ({} as UserInfo),
    applyInfo: storage.get('applyInfo') ?? ({} as Applicant),
  }),
  actions: {
    USER_INFO(record: UserInfo) {
      this.userInfo = record
    },
    OUT_LOGIN() {
      storage.remove('tokenInfo', 'formerToken', 'userInfo')
      showPerson()
      this.userInfo = {}
    },
    REMOVE_PAGES() {
      storage.remove('pageInfo')
    },

    /** Signs in. A refusal has been shown; callers test `success`. */
    async login(form: PhoneSignIn | StudentSignIn) {
      const answer = await $api('user.login', form)
      if (!answer.success) toast(answer.message)
      else if ('phone' in form) enterIdentity(answer.data)
      else enterAccount(answer.data)
      return answer
    },
    /** Registers the device for push messages. */
    setJpId(device: { device_id?: string; notify: 1; code?: string }) {
      $api('user.setJpId', device, { quiet: true }).catch(() => {})
    },
    /** Asks for the signed-in user's record and keeps it; aside, where the one on file shows meanwhile. */
    async refresh({ isAside }: { isAside?: boolean } = {}) {
      const token = storage.get('tokenInfo')
      const answer = await $api('user.info', {}, { isAside })
      // Some services write an empty list or record for none.
      const data = isNull(answer.data) ? null : answer.data
      if (answer.success && data && isStillValid(token)) {
        storage.set('userInfo', data)
        this.USER_INFO(data)
      }
      return { ...answer, data }
    },
    /** Pages name their user as soon as they open: a record that is late or was refused is asked for first. */
    async meet() {
      const stored = storage.get('userInfo')
      // Another tab of the browser may have got it.
      if (stored && isNull(this.userInfo)) this.USER_INFO(stored)
      if (!storage.get('typeVal') || !isNull(stored)) return true
      const answer = await sayWhenLate(this.refresh()).catch(() => undefined)
      const isThere = !!answer?.success && !!answer.data
      if (answer && !isThere) toast((!answer.success && answer.message) || '个人信息加载失败，请重试')
      return isThere
    },
    loginOut() {
      this.OUT_LOGIN()
      this.REMOVE_PAGES()
      // The next applicant on this phone must not find the last one's registration.
      storage.remove('applyInfo')
      this.applyInfo = {}
    },

    async applyLogin(form: ApplicantSignIn) {
      const answer = await $api('user.applyLogin', form)
      if (answer.success) {
        enterIdentity({ access_token: answer.data?.token })
        const { school_id, name, phone } = form
        this.keepApplicant({ school_id, name, phone })
        void this.setApplyInfo(form)
      }
      return answer
    },
    async setApplyInfo(parameters: ApplicantSignIn) {
      const token = storage.get('tokenInfo')
      const mine = ++lastQuestion
      const answer = await $api('entryApi.entry_status', parameters)
      // Once registered, an answer from before says that they still may.
      const { success, data } = answer
      if (success && data && !isNull(data) && isStillValid(token) && mine === lastQuestion) {
        this.keepApplicant(data)
      }
      return answer
    },
    keepApplicant(record: Applicant) {
      storage.set('applyInfo', record)
      this.applyInfo = record
      storage.set('userInfo', record)
      this.USER_INFO(record)
    },

    seavePages(record: Record<string, unknown>) {
      storage.set('pageInfo', record)
    },
    setTokenAndBack(token: string) {
      storage.set('tokenInfo', token)
      const from = storage.get('fromLogin')
      storage.remove('fromLogin')
      return from ? $tools.routerTo(from.path, from.query, true) : relaunch('/pages/index/index')
    },
  },
})
