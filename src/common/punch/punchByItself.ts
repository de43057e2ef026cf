import dayjs from 'dayjs'
import { $api, isStillValid } from '@/common/request'
import { isBusy, toast, untilFree } from '@/platform/dialogs'
import { native } from '@/platform/native'
import { isQuestionDue } from '@/platform/position'
import { storage } from '@/platform/storage'
import { automaticPunch } from './automaticPunch'
import { clockValue } from './clockValue'
import { filePunch, punches } from './filePunch'
import { locate } from './locate'
import { placeAround } from './places'

let turn = 0
let isFiling = false

/**
 * Makes the punch that was due when the app was opened, if its user is at school and the day has not ended meanwhile. One
 * run at a time: the next takes the place of the last, unless that one's punch is on its way.
 */
export async function punchByItself(openedAt: Date): Promise<void> {
  if (isFiling) return
  const mine = ++turn
  const token = storage.get('tokenInfo')
  const isOver = () => mine !== turn || !isStillValid(token) || !dayjs().isSame(openedAt, 'day')
  await punches.unanswered
  if (isOver()) return
  const { made } = punches
  const answer = await $api('worklogApi.punchFond', {}, { quiet: true, withoutSchool: true }).catch(() => {})
  if (!answer || isOver()) return
  storage.remove('workTime')
  const rule = answer.success && answer.data
  const due = rule && automaticPunch(rule, clockValue(openedAt))
  if (!due) return
  if (isQuestionDue() && isBusy()) {
    // By then another punch may be due, or none.
    if (await untilFree(() => !isOver())) await punchByItself(new Date())
    return
  }
  const time = dayjs().format('H:mm')
  // In a browser, which may never tell, nobody is told about a punch that they have not asked for.
  const { position } = await locate(() => native() && !isOver())
  if (isOver() || !position || !placeAround(position, rule.location)) return
  // Meanwhile somebody punched by hand.
  if (punches.unanswered || punches.made !== made) return punchByItself(openedAt)
  isFiling = true
  if (due.type === 1) storage.set('workTime', time)
  const filed = await filePunch({ rule, ...due, position, punch_way: 1 }, { quiet: true })
    .catch(() => undefined)
    .finally(() => (isFiling = false))
  if (!filed || !isStillValid(token)) return
  toast(filed.success ? '打卡成功' : filed.message)
  if (filed.success) storage.set('workState', due.state === 1 ? '正常' : '迟到')
}
