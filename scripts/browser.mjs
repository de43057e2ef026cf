import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const names = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
  'microsoft-edge',
  'msedge',
]
const inMacApps = ['Google Chrome', 'Chromium', 'Microsoft Edge']
const inWindowsPrograms = [
  'Google\\Chrome\\Application\\chrome.exe',
  'Microsoft\\Edge\\Application\\msedge.exe',
]

/** The browser for the journeys: the one that CHROMIUM names, one on the PATH or in its usual place. */
function findBrowser() {
  const { CHROMIUM, PATH = '', ProgramFiles, LOCALAPPDATA } = process.env
  if (CHROMIUM) return CHROMIUM
  const ending = process.platform === 'win32' ? '.exe' : ''
  const programs = [ProgramFiles, process.env['ProgramFiles(x86)'], LOCALAPPDATA].filter(
    (folder) => folder !== undefined,
  )
  return [
    ...names.flatMap((name) => PATH.split(delimiter).map((folder) => join(folder, name + ending))),
    ...inMacApps.map((name) => `/Applications/${name}.app/Contents/MacOS/${name}`),
    ...programs.flatMap((folder) => inWindowsPrograms.map((place) => join(folder, place))),
  ].find((file) => existsSync(file))
}

/** The same for those who cannot go on without one. */
export function needBrowser() {
  const browser = findBrowser()
  if (browser) return browser
  console.error('No browser found: install Chromium, Chrome or Edge, or name one in the setting CHROMIUM.')
  process.exit(1)
}

/** Debian machines without a user, such as those of a build service, get what the journeys need. */
export function installBrowser() {
  if (findBrowser() || process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  const apt = (/** @type {string[]} */ ...args) =>
    execFileSync('apt-get', ['-qq', ...args], { stdio: ['ignore', 'ignore', 'inherit'], env })
  console.info('Installing Chromium …')
  try {
    apt('update')
    apt('install', '-y', '--no-install-recommends', 'chromium', 'fonts-noto-cjk')
  } catch {
    console.error('Chromium could not be installed.')
  }
}
