// Builds the app and serves it together with the local school.
import { installMissing } from './install.mjs'

installMissing()
const { build, preview } = await import('vite')
await build({ logLevel: 'warn' })
const server = await preview()
server.printUrls()
