/**
 * Keeps the app's own files on the phone: it opens at once, also without a network. Calls to the services pass by.
 * The build writes in front of this which files there are: BUILD with `name`, `entry` and `files`.
 */
const app = new URL('./', location.href).href
/** Other apps may stand at the same host. */
const cacheName = `${app} ${BUILD.name}`
const DAY = 24 * 60 * 60 * 1000
const PATIENCE = 3000

addEventListener('install', (event) => event.waitUntil(keepBuild()))
addEventListener('activate', (event) => event.waitUntil(takeOver()))
addEventListener('fetch', (event) => {
  const { mode, url } = event.request
  const isPage = [app, `${app}index.html`].includes(url.split(/[?#]/)[0])
  if (mode === 'navigate' && isPage) event.respondWith(openApp(event))
  else if (url.startsWith(`${app}assets/`)) event.respondWith(findFile(event.request))
})

/**
 * One file after the other, so that a weak network has room for what its user opens meanwhile. The page comes last: it
 * opens from the phone once everything else is there.
 */
async function keepBuild() {
  const cache = await caches.open(cacheName)
  for (const file of BUILD.files) {
    const answer = await findFile(file)
    if (!isFile(answer)) throw new Error(`${file} is missing`)
    await cache.put(file, answer)
  }
  await fetchPage()
  if (!(await cache.match(app))) throw new Error('The page belongs to another build')
  await skipWaiting()
}

/** Pages that are open go on with the files of the build before; anything older goes. */
async function takeOver() {
  const builds = (await caches.keys()).filter((name) => name.startsWith(`${app} `))
  await Promise.all(builds.slice(0, -2).map((name) => caches.delete(name)))
  await clients.claim()
}

/** Many servers answer with the page where a file is missing, or not yet copied. */
const isFile = (answer) => !!answer?.ok && !/html/.test(answer.headers.get('content-type'))

/** What pages fetch anew, until they say that it takes too long. */
let anew = new AbortController()
addEventListener('message', () => {
  anew.abort()
  anew = new AbortController()
})

/** What has not changed is there from the build before. */
async function findFile(file) {
  for (const place of [{ cacheName }, {}]) {
    const kept = await caches.match(file, { ...place, ignoreVary: true })
    if (isFile(kept)) return kept
  }
  const answer = await fetch(file, file.cache === 'reload' ? { signal: anew.signal } : {})
  // The browser itself may have kept the page in its place.
  return isFile(answer) ? answer : fetch(file, { cache: 'reload' })
}

/** At once from the phone; who has not come for a day waits for the server, so that nobody works with an old app. */
async function openApp(event) {
  const kept = await caches.match(app, { cacheName })
  if (!kept) {
    // The page has the line to itself first.
    const later = new Promise((resolve) => setTimeout(resolve, PATIENCE))
    event.waitUntil(later.then(keepBuild).catch(() => {}))
    return fetch(event.request)
  }
  const newest = fetchPage()
  event.waitUntil(newest.catch(() => {}))
  if (Date.now() - Date.parse(kept.headers.get('date')) < DAY) return kept
  const late = new Promise((resolve) => setTimeout(resolve, PATIENCE, kept))
  return Promise.race([newest.catch(() => kept), late])
}

/** The page that the server holds, if the app opens with it. That of another build comes with that build's worker. */
async function fetchPage() {
  const answer = await fetch(app, { cache: 'no-cache' })
  const text = await answer.text()
  // Browsers refuse a page to which the server has led on, as from / to /index.html; a copy is like any other.
  const page = new Response(text, answer)
  if (answer.ok && text.includes(BUILD.entry)) await (await caches.open(cacheName)).put(app, page.clone())
  else if (!answer.ok || !(await hasFiles(text))) throw new Error('The server has no app to show')
  return page
}

/** A new build may still be on its way to the server. */
async function hasFiles(text) {
  const files = text.match(/assets\/[^"]+/g) ?? []
  const answers = await Promise.all(files.map((file) => fetch(file, { method: 'HEAD' })))
  return !!files.length && answers.every(isFile)
}
