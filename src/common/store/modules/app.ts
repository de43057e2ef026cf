import { defineStore } from 'pinia'
import { markRaw } from 'vue'
import type { Id } from '@/common/types'
import { isSame } from '@/common/utils/same'
import { notice } from '@/platform/dialogs'
import { openPage } from '@/platform/pages'
import { openSocket, type Socket } from '@/platform/socket'
import { storage } from '@/platform/storage'
import { settings } from '@/settings'

interface Choice {
  id?: Id
  name?: string
}
interface ServerNotice {
  type?: Id
  title?: string
  msg?: string
}
type Timer = ReturnType<typeof setInterval>

const PAUSE = 3000
const GREETING = '连接成功'

/** Selections that older screens share, and the socket for the services' notices, which no screen starts yet. */
export const useAppStore = defineStore('app', {
  state: () => ({
    secondlyInfo: undefined as Choice | undefined,
    classInfo: undefined as Choice | undefined,
    socketTask: undefined as Socket | undefined,
    websocketData: {} as ServerNotice,
    websocketIndex: undefined as Timer | undefined,
    reconnectIndex: undefined as Timer | undefined,
  }),
  actions: {
    setSecondly(item: Choice) {
      this.secondlyInfo = item
    },
    setClassInfo(item: Choice) {
      this.classInfo = item
    },

    websocketInit() {
      const address = `${settings.services['ws-api']}?token=${encodeURIComponent(storage.get('tokenInfo') ?? '')}`
      this.socketTask = markRaw(
        openSocket(address, {
          open: this.websocketOnOpen,
          message: this.websocketOnMessage,
          close: this.websocketOnClose,
        }),
      )
    },
    websocketOnOpen() {
      clearTimeout(this.reconnectIndex)
      clearInterval(this.websocketIndex)
      this.websocketIndex = setInterval(() => this.websocketSend('{"event":"get_unread_message"}'), PAUSE)
    },
    async websocketOnMessage(text: string) {
      if (text === GREETING) return
      try {
        this.websocketData = JSON.parse(text) as ServerNotice
      } catch {
        return
      }
      const { type, title = '', msg } = this.websocketData
      if (isSame(type, 1) && (await notice(title, msg))) await openPage('/pages/workflow/list')
    },
    websocketOnClose() {
      clearInterval(this.websocketIndex)
      this.websocketIndex = undefined
      this.websocketReconnect()
    },
    websocketReconnect() {
      clearTimeout(this.reconnectIndex)
      this.reconnectIndex = setTimeout(() => this.websocketInit(), PAUSE)
    },
    websocketClose() {
      this.socketTask?.close()
    },
    websocketSend(text: string) {
      this.socketTask?.send(text)
    },
  },
})
