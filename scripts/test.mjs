// Runs every check and ends with the number of tests that passed and failed.
import { spawn } from 'node:child_process'
import { installBrowser } from './browser.mjs'
import { installMissing } from './install.mjs'

installMissing()
installBrowser()

let passed = 0
let failed = 0
const faulty = []

await Promise.all([
  check('types', 'vue-tsc --noEmit'),
  check('lint', 'eslint --max-warnings 0 .'),
  check('format', 'prettier --check --log-level warn .'),
  check('tests', 'vitest run'),
])
// Journeys build the app and need the processor for themselves.
await check('build and journeys', 'playwright test')

if (faulty.length) console.error(`Failed: ${faulty.join(', ')}`)
console.info(`${passed} passed, ${failed} failed`)
process.exit(faulty.length ? 1 : 0)

/** Runs a tool; its output shows only when it finds a fault. */
async function check(name, command) {
  const start = Date.now()
  const env = { ...process.env, NO_COLOR: '1' }
  delete env.FORCE_COLOR
  const tool = spawn(command, { shell: true, env, stdio: ['ignore', 'pipe', 'pipe'] })
  let output = ''
  for (const stream of [tool.stdout, tool.stderr])
    stream.setEncoding('utf8').on('data', (text) => (output += text))
  const code = await new Promise((resolve) => tool.on('close', resolve))

  // Test runners close with their sums; another tool that finds a fault counts as one failed test.
  const sum = (word) => Number([...output.matchAll(new RegExp(`\\b(\\d+) ${word}\\b`, 'g'))].at(-1)?.[1] ?? 0)
  const hasTests = /test/.test(command)
  if (hasTests) passed += sum('passed')
  if (code) {
    failed += (hasTests && sum('failed')) || 1
    faulty.push(name)
    console.error(`\n${output.trim()}\n`)
  }
  console.info(`${code ? '✗' : '✓'} ${name} (${Math.round((Date.now() - start) / 1000)} s)`)
}
