import dayjs from 'dayjs'
import { Refusal, same } from '../http.ts'
import type { School } from './index.ts'

interface Message {
  id: number
  title: string
  message: string
  created_at: string
  /** of an application */
  init_id?: number
  in_id?: number
  extras: { path?: string }
  isRead?: boolean
}

const outcomes = { agreed: '已通过', rejected: '已被驳回' }

/** What is pushed to people's phones: news of applications, and what the school tells everybody. */
export function makeMessages({ workflow }: School) {
  /** whoever has read what */
  const reads = new Set<string>()

  /** Somebody has a step to decide; an application of one's own has ended. */
  function ofWorkflow(user_id: number) {
    return workflow.instances.flatMap(({ in_id, applicant, flow, steps, state }): Message[] => {
      const about = { init_id: in_id, in_id, extras: { path: `/pages/workflow/index?in_id=${in_id}` } }
      const isOwn = applicant.user_id === user_id
      const toDecide = steps.flatMap((step, at): Message[] => {
        const isMine = at > 0 && step.state >= 0 && step.people.some((one) => one.user_id === user_id)
        if (!isMine || (isOwn && !step.own)) return []
        return [
          {
            ...about,
            id: step.id,
            title: '审批提醒',
            message: step.own
              ? `您的${flow.name}申请需要您继续填写`
              : `${applicant.name}的${flow.name}申请待您审批`,
            created_at: steps[at - 1]!.date,
            isRead: step.state > 0,
          },
        ]
      })
      if (!isOwn || state === 'running') return toDecide
      const last = steps.filter(({ date }) => date).at(-1)!
      const message = `您的${flow.name}申请${outcomes[state]}`
      const isRead = dayjs(last.date).isBefore(dayjs().subtract(1, 'week'))
      return [...toDecide, { ...about, id: in_id, title: '审批结果', message, created_at: last.date, isRead }]
    })
  }

  const notices = [
    ['系统维护', '今晚 22:00 至 23:00 系统维护，期间请勿提交申请。'],
    ['课表更新', '您的课表有调整，请查看。', '/pages/course/courseShow'],
    ['校园资讯', '关于寒假放假安排的通知已发布。', '/pages/index/newsInfo?id=6202'],
  ].map(([title, message, path], i): Message => {
    const at = dayjs().subtract(i * 29 + 2, 'hour')
    return {
      id: 6301 + i,
      title: title!,
      message: message!,
      created_at: at.format('YYYY-MM-DD HH:mm'),
      extras: { path },
    }
  })

  return {
    /** 1 from applications, 2 from the school; the newest first. */
    of: (user_id: number, type: unknown) =>
      (same(type, 2) ? notices : ofWorkflow(user_id))
        .map(({ isRead, ...message }) => ({
          ...message,
          msg_state: isRead || reads.has(`${user_id}/${message.id}`) ? 1 : 2,
        }))
        .sort((a, b) => b.created_at.localeCompare(a.created_at) || b.id - a.id),
    read(user_id: number, id: unknown) {
      const isTheirs = [1, 2].some((type) => this.of(user_id, type).some((message) => same(message.id, id)))
      if (!isTheirs) throw new Refusal('未找到该消息')
      reads.add(`${user_id}/${id}`)
    },
  }
}
