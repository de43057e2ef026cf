import { rm } from 'node:fs/promises'
import { build } from 'vite'

/** Builds the app as it is now for the run that starts, and clears it away afterwards. */
export default async function buildApp() {
  const outDir = process.env.APP_BUILD!
  await build({
    envDir: false,
    logLevel: 'warn',
    build: { outDir, emptyOutDir: true, reportCompressedSize: false },
  })
  return () => rm(outDir, { recursive: true, force: true })
}
