import dayjs from 'dayjs'
import { computed, ref, watch, watchEffect } from 'vue'
import { $api } from '@/common/request'
import { useAnswer } from '@/common/use/useAnswer'
import { useClock } from '@/common/use/useClock'
import { storage } from '@/platform/storage'
import { dueSign, signDay, signWindows } from './dueSign'

/**
 * What the day asks for at this moment, with its records. A sign-in inside its window keeps its day for the sign-out,
 * which may come after midnight.
 */
export function useSignDay() {
  const now = useClock()
  const kept = ref(storage.get('time'))
  const date = computed(() => signDay(kept.value, now.value))
  const isPast = computed(() => date.value !== dayjs(now.value).format('YYYY-MM-DD'))
  function keep(day?: string) {
    kept.value = day
    storage.set('time', day)
  }
  watchEffect(() => kept.value && kept.value !== date.value && keep())

  const records = useAnswer('signOutApi.sign_in_out', () => ({ date: date.value }))
  const counts = useAnswer(
    async (question: { date: string }) => {
      // Every minute again, in the background.
      const answer = await $api('signOutApi.sign_in_out_num', question, { quiet: true })
      const isFree = !answer.success && answer.message === '未找到配置信息'
      return { ...answer, success: answer.success || isFree, data: { ...question, counts: answer.data } }
    },
    () => ({ date: date.value }),
  )
  const load = () => Promise.all([records.load(), counts.load()])
  watch(date, load)
  watch(() => dayjs(now.value).format('HH:mm'), counts.load)

  const time = computed(() => dayjs(now.value).format('HH:mm:ss'))
  const due = computed(() => {
    if (counts.data?.date !== date.value) return
    if (!counts.data.counts) return '无需打卡'
    return dueSign(counts.data.counts, time.value, !!records.data?.items?.length)
  })
  const windows = computed(() => counts.data?.counts && signWindows(counts.data.counts))
  /** Who signs out after midnight has no other sign-out to make before the next sign-in. */
  const isNight = computed(() => {
    if (!windows.value) return false
    const [signIn] = windows.value.in
    return windows.value.out[0] < signIn && time.value < signIn
  })
  watch([due, isPast, isNight], ([sign, past, night]) => {
    if (past) {
      if (sign && sign !== '签退打卡' && !night) keep()
    } else if (sign === '签到打卡' && windows.value) keep(date.value)
  })

  return { date, due, records, counts, load }
}
