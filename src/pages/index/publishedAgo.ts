import dayjs from 'dayjs'
import { ref, watch } from 'vue'
import { usePage } from '@/platform/pages'

/** When something was published, as the feeds say it. */
export function publishedAgo(created: string | undefined, now = Date.now()) {
  const moment = dayjs(created || null)
  if (!moment.isValid()) return ''
  const seconds = Math.floor((now - moment.valueOf()) / 1000)
  if (seconds < 60) return '刚刚发布'
  if (seconds < 3600) return `${Math.floor(seconds / 60)}分钟前发布`
  if (seconds < 86400) return `${Math.floor(seconds / 3600)}小时前发布`
  return moment.format('M-D  HH:mm')
}

/** For a card of a feed: a phone can lie in a pocket for hours with the feed open. */
export function usePublished(record: () => { created_at?: string }) {
  const text = ref('')
  const tell = () => (text.value = publishedAgo(record().created_at))
  watch(record, tell, { immediate: true })
  usePage().onShow(tell)
  return text
}
