import dayjs from 'dayjs'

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
