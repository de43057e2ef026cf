import { afterEach, expect, test, vi } from 'vitest'
import { useAppStore } from '@/common/store/modules/app'
import { arrive, openApp, sees, tap } from '../support/app'
import { principal } from '../support/people'

class Socket extends EventTarget {
  static opened: Socket[] = []
  sent: string[] = []
  constructor(readonly url: string) {
    super()
    Socket.opened.push(this)
  }
  send = (text: string) => void this.sent.push(text)
  close = () => this.dispatchEvent(new Event('close'))
  receive = (data: string) => this.dispatchEvent(new MessageEvent('message', { data }))
}
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('the socket asks for messages, shows notices and comes back after a close', async () => {
  await openApp('/pages/index/changeModal', { as: principal })
  vi.stubGlobal('WebSocket', Socket)
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'setTimeout', 'clearTimeout'] })
  const app = useAppStore()
  app.websocketInit()
  const [socket] = Socket.opened as [Socket]
  expect(socket.url).toMatch(/\?token=[\w-]+$/)
  socket.dispatchEvent(new Event('open'))
  vi.advanceTimersByTime(6000)
  expect(socket.sent).toEqual(Array(2).fill('{"event":"get_unread_message"}'))

  socket.close()
  vi.advanceTimersByTime(2000)
  socket.close()
  vi.advanceTimersByTime(2999)
  expect(Socket.opened).toHaveLength(1)
  vi.advanceTimersByTime(6000)
  expect(Socket.opened).toHaveLength(2)
  expect(socket.sent).toHaveLength(2)

  vi.useRealTimers()
  socket.receive('连接成功')
  expect(app.websocketData).toEqual({})
  socket.receive('{"type":1,"title":"新的审批","msg":"王老师的请假申请"}')
  await sees('王老师的请假申请')
  await tap('确定')
  await arrive('/pages/workflow/list')
})
