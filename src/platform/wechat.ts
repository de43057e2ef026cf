import { systemName } from './system'

/** Opens WeChat by its own kind of address; false when this phone does not react, since it has none. */
export function openWeChat(address = 'weixin://'): Promise<boolean> {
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
    location.href = address
  })
}

/** Opens a page of a mini program in its released version. */
export function openMiniProgram(id: string, path: string, query: string) {
  const place = new URLSearchParams({ appid: id, path, query, env_version: 'release' })
  return id ? openWeChat(`weixin://dl/business/?${place}`) : Promise.resolve(false)
}
