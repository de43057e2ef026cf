import { systemName } from './system'

/** Opens WeChat by its own address; false when this phone does not react, since it has none. */
export function openWeChat(): Promise<boolean> {
  if (!systemName()) return Promise.resolve(false)
  return new Promise((resolve) => {
    const done = (left: boolean) => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', hidden)
      resolve(left)
    }
    const hidden = () => document.visibilityState === 'hidden' && done(true)
    const timer = setTimeout(() => done(false), 1500)
    document.addEventListener('visibilitychange', hidden)
    location.href = 'weixin://'
  })
}
