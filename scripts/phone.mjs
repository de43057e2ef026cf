// Builds the app for phones and brings the Android and iOS projects up to date.
import { execFileSync } from 'node:child_process'
import { readFileSync, writeFileSync } from 'node:fs'
import { buildFor } from './production.mjs'
import { version } from './version.mjs'

// Phones refuse services without encryption. Without this setting the app for browsers is looked for on the app's own
// server, and a phone has none.
await buildFor(/^(https|wss):\/\/\w/, ['VITE_WEB_URL'])

const { appName } = JSON.parse(readFileSync('capacitor.config.json', 'utf8'))
const about = { APP_NAME: appName, MARKETING_VERSION: version.name, CURRENT_PROJECT_VERSION: version.code }
const lines = Object.entries(about).map(([name, value]) => `${name} = ${value}\n`)
for (const file of ['android/app.properties', 'ios/app.xcconfig']) writeFileSync(file, lines.join(''))

// As in a build service the tool neither asks nor reports anything.
const env = { ...process.env, CI: 'true' }
execFileSync(process.execPath, ['node_modules/@capacitor/cli/bin/capacitor', 'sync'], {
  stdio: 'inherit',
  env,
})

// An iPhone would open the page for old web views also when a tap leads out of the app, as on a phone number.
const settings = 'ios/App/App/capacitor.config.json'
const forIPhone = JSON.parse(readFileSync(settings, 'utf8'))
delete forIPhone.server
writeFileSync(settings, JSON.stringify(forIPhone, null, 2))

console.info('\nReady to build: android/ in Android Studio, ios/App/App.xcodeproj in Xcode.')
