// Builds the app into a place of its own and serves it together with the local school.
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { installMissing } from './install.mjs'

installMissing()
const outDir = mkdtempSync(join(tmpdir(), 'quillora-'))
process.on('exit', () => rmSync(outDir, { recursive: true, force: true }))
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit())

console.info('Building the app …')
const { build, preview } = await import('vite')
await build({ logLevel: 'warn', build: { outDir, emptyOutDir: true } })
const server = await preview({ build: { outDir } })
server.printUrls()
