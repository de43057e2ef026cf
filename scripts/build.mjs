// Builds the app for a server into `dist`, once the settings name every service.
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
]

installMissing()
const { build, loadEnv } = await import('vite')
const settings = loadEnv('production', process.cwd(), 'VITE_')
const faulty = addresses.filter((name) => !/^((https?|wss?):\/)?\/\w/.test(settings[name] ?? ''))
if (faulty.length) {
  console.error(`These settings must name the address of a service (see README):\n  ${faulty.join('\n  ')}`)
  process.exit(1)
}
await build()
