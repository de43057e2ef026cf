/*
 * Copies the project into a folder of its own, runs `npm run phone` there and checks what comes
 * out. The copy becomes a new git repository with everything staged, so git can tell afterwards
 * which files the command changed. One run with faulty settings must be refused before the run
 * with good settings makes the projects.
 */
import { execFileSync, spawnSync } from 'node:child_process'
import { appendFileSync, cpSync, mkdirSync, readFileSync, symlinkSync } from 'node:fs'
import { basename, join, resolve } from 'node:path'
import { expect, test } from '@playwright/test'
import { numberOf } from '../../../scripts/version.mjs'
import { copy, school } from './place'

const git = (...args: string[]) => execFileSync('git', args, { cwd: copy, encoding: 'utf8' })

/** The project as it is here, committed or not, without anything that was ever built in it. */
function copyProject() {
  const left = ['node_modules', '.git', 'dist', 'test-results']
  mkdirSync(copy, { recursive: true })
  // The names are compared at every depth, so a `dist` further down is left out as well, with all
  // that it holds.
  cpSync('.', copy, { recursive: true, filter: (file) => !left.includes(basename(file)) })
  git('init', '-q')
  git('add', '.')
  // `-X` removes just what the ignore rules cover, so the staged files stay. The link to
  // `node_modules` must come after this, or it could be removed too.
  git('clean', '-fdXq')
  // Without a slash at the end the pattern also covers a link, which git does not treat as a
  // folder.
  appendFileSync(join(copy, '.git/info/exclude'), 'node_modules\n')
  // The target is made absolute because a junction on Windows needs that.
  symlinkSync(resolve('node_modules'), join(copy, 'node_modules'), 'junction')
}

const settings = {
  VITE_DEV_URL: `${school}/services/dev`,
  VITE_SSO_STUDENT_URL: `${school}/services/sso-student`,
  VITE_SSO_TEACHER_URL: `${school}/services/sso-teacher/`,
  VITE_SSO_ASSET_URL: `${school}/services/sso-asset`,
  VITE_SSO_INSURE_URL: `${school}/services/sso-insure`,
  VITE_MAP_URL: `${school}/services/map/`,
  VITE_MAP_CONVERT_KEY: 'for positions',
  VITE_MAP_GEOCODE_KEY: 'for addresses',
  VITE_WEB_URL: `${school}/`,
  VITE_WS_URL: 'wss://school.example/message.io',
  VITE_OSS_URL: `${school}/files/`,
  VITE_PREVIEW_URL: `${school}/preview`,
  VITE_CORRECTION_URL: `${school}/preview/correction`,
}
/**
 * The given settings come last, so they win over variables of the same name in the environment.
 */
const runPhone = (given: typeof settings) =>
  spawnSync('npm', ['run', 'phone'], {
    cwd: copy,
    encoding: 'utf8',
    shell: process.platform === 'win32',
    env: { ...process.env, CI: '', ...given },
  })

test('npm run phone makes both projects ready in a fresh copy and changes nothing else', () => {
  test.setTimeout(120_000)
  copyProject()
  // One address without a host, one without https, and two empty values. The complaint must name
  // exactly these four, once each and in this order.
  const faulty = {
    VITE_DEV_URL: '/services/dev',
    VITE_OSS_URL: 'http://school.example/',
    VITE_MAP_URL: '',
    VITE_MAP_GEOCODE_KEY: '',
  }
  const refused = runPhone({ ...settings, ...faulty })
  expect(refused.status).toBe(1)
  expect(refused.stderr.match(/VITE_\w+/g)).toEqual(Object.keys(faulty))

  const made = runPhone(settings)
  expect(made.status, made.stderr).toBe(0)
  const changes = git('status', '--porcelain').split('\n')
  // A staged file that is untouched since reads `A  path`. One changed afterwards reads `AM path`
  // and a new one `?? path`, so either would remain in the list and fail the test.
  expect(changes.filter((line) => line && !line.startsWith('A  '))).toEqual([])

  const read = (file: string) => readFileSync(join(copy, file), 'utf8')
  const { version } = JSON.parse(read('package.json'))
  for (const [about, app] of [
    ['android/app.properties', 'android/app/src/main/assets/public'],
    ['ios/app.xcconfig', 'ios/App/App/public'],
  ]) {
    // The empty last entry stands for the line break that ends the file.
    expect(read(about!).split('\n')).toEqual([
      'APP_NAME = Quillora',
      `MARKETING_VERSION = ${version}`,
      `CURRENT_PROJECT_VERSION = ${numberOf(version)}`,
      '',
    ])
    expect(read(`${app}/index.html`)).toContain(settings.VITE_DEV_URL)
  }

  const { server } = JSON.parse(read('android/app/src/main/assets/capacitor.config.json'))
  expect(read(`android/app/src/main/assets/public/${server.errorPath}`)).toContain('Android System WebView')
  expect(JSON.parse(read('ios/App/App/capacitor.config.json'))).not.toHaveProperty('server')
})
