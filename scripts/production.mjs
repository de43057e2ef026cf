import { installMissing } from './install.mjs'

const addresses = [
  'VITE_DEV_URL',
  'VITE_SSO_STUDENT_URL',
  'VITE_SSO_TEACHER_URL',
  'VITE_SSO_ASSET_URL',
  'VITE_SSO_INSURE_URL',
  'VITE_WS_URL',
  'VITE_OSS_URL',
  'VITE_PREVIEW_URL',
  'VITE_CORRECTION_URL',
  'VITE_MAP_URL',
]
/** What they show may hold scripts, and so comes from elsewhere than the app. */
const strangers = ['VITE_OSS_URL', 'VITE_PREVIEW_URL']
const keys = ['VITE_MAP_CONVERT_KEY', 'VITE_MAP_GEOCODE_KEY']

/**
 * Builds the app into `dist`, once the settings name every service by an address of this form and hold its keys.
 * @param {RegExp} form
 * @param {string[]} more further addresses that it needs
 */
export async function buildFor(form, more = []) {
  installMissing()
  const { build, loadEnv } = await import('vite')
  const settings = loadEnv('production', process.cwd(), 'VITE_')
  const setting = (/** @type {string} */ name) => settings[name]?.trim() ?? ''
  const faulty = [
    ...[...addresses, ...more].filter((name) => !form.test(setting(name))),
    ...strangers.filter((name) => setting(name).startsWith('/')),
    ...keys.filter((name) => !setting(name)),
  ]
  if (faulty.length) {
    console.error(
      `These settings must name a service, or hold its key (see README):\n  ${faulty.join('\n  ')}`,
    )
    process.exit(1)
  }
  await build()
}
