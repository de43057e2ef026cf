import { readFileSync } from 'node:fs'

const app = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'))
const [major, minor, patch] = app.version.split('.').map(Number)

/** The app's version, and the number by which phones and stores tell which is newer: 1.2.68 is 1268, 1.3.0 is 1300. */
export const version = { name: app.version, code: major * 1000 + minor * 100 + patch }
