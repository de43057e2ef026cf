/**
 * Runs in index.html while the app's code is still on its way: the sign-in kept on the phone tells which home comes
 * next, so its code and its first answers are fetched already. `platform/http` takes the answers. For a page opened by
 * a link it fetches what all areas share.
 * The build writes in front of this what each home needs: HOMES with `files` and `questions`, and SHARED and SERVICE.
 */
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
