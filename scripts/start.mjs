// Builds the app and serves it together with the local school.
import { installMissing } from './install.mjs'

installMissing()
console.info('Building the app …')
const { build, preview } = await import('vite')
await build({ logLevel: 'warn' })
const server = await preview()
server.printUrls()
