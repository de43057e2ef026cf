import { computed, ref, watch, watchEffect } from 'vue'
import { $api } from '@/common/request'
import { useAnswer } from '@/common/use/useAnswer'
import { useClock } from '@/common/use/useClock'
import { dateFormat } from '@/common/utils/dates'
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
  const isPast = computed(() => date.value !== dateFormat('YYYY-mm-dd', now.value))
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
  watch(() => dateFormat('HH:MM', now.value), counts.load)

  const due = computed(() => {
    if (counts.data?.date !== date.value) return
    if (!counts.data.counts) return '无需打卡'
    const time = dateFormat('HH:MM:SS', now.value)
    return dueSign(counts.data.counts, time, !!records.data?.items?.length)
  })
  watch([due, isPast], ([sign, past]) => {
    if (past) {
      if (sign && sign !== '签退打卡') keep()
    } else if (sign === '签到打卡' && signWindows(counts.data!.counts!)) keep(date.value)
  })

  return { date, due, records, counts, load }
}
