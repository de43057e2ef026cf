/**
 * Runs in index.html while the app's code is still on its way: the sign-in kept on the phone tells which home comes
 * next, so its code and its first answers are fetched already. `platform/http` takes the answers.
 * The build writes in front of this what each home needs: HOMES with `files` and `questions`, and SERVICE.
 */
const kept = (key) => JSON.parse(localStorage.getItem(key))
const token = kept('tokenInfo')
const home = token && HOMES[kept('typeVals') ?? 2]
for (const href of home?.files ?? [])
  document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }))

if (home && /^(#\/?|#\/pages\/index\/index(StuNew)?(\?.*)?)?$/.test(location.hash)) {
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
