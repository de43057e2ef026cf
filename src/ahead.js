/**
 * Runs in index.html while the app's code is still on its way: the sign-in kept on the phone tells which home comes
 * next, so its code and its first answers are fetched already. `platform/http` takes the answers. For a page opened by
 * a link it fetches what all areas share. Where the app's code fails, it starts the app once more.
 * The build writes in front of this what each home needs: HOMES with `files` and `questions`, and SHARED and SERVICE.
 */

/** Fetches again what this page is made of, until the signal. Other pages of the browser keep their files. */
globalThis.fetchAnew = async (signal) => {
  const app = new URL('./', location.href).href
  const parts = document.querySelectorAll('script[src], link[rel=modulepreload]')
  const files = [...new Set([...parts].map(({ src, href }) => src ?? href))]
  const builds = (await globalThis.caches?.keys().catch(() => [])) ?? []
  for (const name of builds.filter((name) => name.startsWith(`${app} `))) {
    const build = await caches.open(name)
    await Promise.all([app, ...files].map((file) => build.delete(file, { ignoreVary: true })))
  }
  // The worker does not hear by itself that a page has ended its calls.
  signal?.addEventListener('abort', () => navigator.serviceWorker?.controller?.postMessage('end'))
  await Promise.all(files.map(async (file) => (await fetch(file, { cache: 'reload', signal })).blob()))
}
/** While a new build is copied to the server a file may come by half, and browsers keep it for a year. */
addEventListener('DOMContentLoaded', async () => {
  try {
    // By now the app's code has run, if it can.
    await (globalThis.opening ?? Promise.reject())
  } catch (failure) {
    if (failure) console.error(failure)
    const { state } = history
    if (Date.now() - (state?.anew ?? 0) < 60_000) return
    await fetchAnew()
    // It outlasts the reload also where nothing may be stored.
    history.replaceState({ ...state, anew: Date.now() }, '')
    location.reload()
  }
})

const kept = (key) => {
  try {
    return JSON.parse(localStorage.getItem(key))
  } catch {
    // The app says that it can keep nothing.
  }
}
const token = kept('tokenInfo')
const home = token && HOMES[kept('typeVals') ?? 2]
const isFirst = /^(#\/?|#\/pages\/(index\/index(StuNew)?|login\/login)(\?.*)?)?$/.test(location.hash)
for (const href of isFirst ? (home?.files ?? []) : SHARED)
  document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }))

if (home && isFirst) {
  const Authorization = `Bearer ${token}`
  const headers = {
    'content-type': 'application/json',
    platform: kept('platform') ?? '',
    Authorization,
    'School-id': kept('userInfo')?.school_id ?? '',
  }
  globalThis.ahead = { Authorization, answers: new Map() }
  for (const question of home.questions) {
    const url = (SERVICE || `${location.origin}/services/dev`) + question
    const answer = fetch(url, { headers }).then(async (answer) => ({ answer, text: await answer.text() }))
    answer.catch(() => {})
    ahead.answers.set(url, answer)
  }
}
