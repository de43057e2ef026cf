/**
 * Keeps the app's own files on the phone: it opens at once, also without a network. Calls to the services pass by.
 * The build writes in front of this which files there are: BUILD with `name`, `entry` and `files`.
 */
const app = new URL('./', location.href).href
/** Other apps may stand at the same host. */
const cacheName = `${app} ${BUILD.name}`
const DAY = 24 * 60 * 60 * 1000
const PATIENCE = 3000

addEventListener('install', (event) => event.waitUntil(keepFiles()))
addEventListener('activate', (event) => event.waitUntil(takeOver()))
addEventListener('fetch', (event) => {
  const { mode, url } = event.request
  if (mode === 'navigate' && url.split(/[?#]/)[0] === app) event.respondWith(openApp(event))
  else if (url.startsWith(`${app}assets/`)) event.respondWith(keptFile(event.request))
})

async function keepFiles() {
  const cache = await caches.open(cacheName)
  const keep = async (file) => {
    // What has not changed is there from the build before.
    const answer = (await caches.match(file)) ?? (await fetch(file))
    if (!answer.ok) throw new Error(`${file}: ${answer.status}`)
    await cache.put(file, answer)
  }
  await Promise.all([...BUILD.files.map(keep), keepPage(await fetch(app, { cache: 'no-store' }))])
  await skipWaiting()
}

/** Pages that are open go on with the files of the build before; anything older goes. */
async function takeOver() {
  const builds = (await caches.keys()).filter((name) => name.startsWith(`${app} `))
  await Promise.all(builds.slice(0, -2).map((name) => caches.delete(name)))
  await clients.claim()
}

const keptFile = async (request) => (await caches.match(request, { ignoreVary: true })) ?? fetch(request)

/** At once from the phone; who has not come for a day waits for the server, so that nobody works with an old app. */
async function openApp(event) {
  const kept = await (await caches.open(cacheName)).match(app)
  const newest = fetch(event.request).then(keepPage)
  event.waitUntil(newest.catch(() => {}))
  if (!kept) return newest
  if (Date.now() - Date.parse(kept.headers.get('date')) < DAY) return kept
  const late = new Promise((resolve) => setTimeout(resolve, PATIENCE, kept))
  return Promise.race([newest.catch(() => kept), late])
}

/** The page of another build comes with that build's worker. */
async function keepPage(answer) {
  const copy = answer.clone()
  if ((await answer.clone().text()).includes(BUILD.entry)) await (await caches.open(cacheName)).put(app, copy)
  return answer
}
