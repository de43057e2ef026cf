import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { extname, join, normalize } from 'node:path'
import { gzipSync } from 'node:zlib'
import type { LocalSchool } from './index.ts'
import { isForSchool, schoolListener } from './node.ts'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.json': 'application/json',
  '.woff2': 'font/woff2',
}

/** A built app and a school on one port, for tests in a browser. Port 0 takes any free one. */
export async function serveSchool(school: LocalSchool, { dist, port = 0 }: { dist: string; port?: number }) {
  const answer = schoolListener(school)
  const server = createServer(async (request, response) => {
    // A browser quietly repeats a call that fails on a connection used before; here a dropped call stays dropped.
    response.shouldKeepAlive = false
    if (isForSchool(request.url)) return void answer(request, response)
    const path = decodeURIComponent(new URL(request.url ?? '/', 'http://localhost').pathname)
    const file = join(dist, normalize(path.endsWith('/') ? `${path}index.html` : path))
    try {
      const content = await readFile(file)
      const type = types[extname(file)] ?? 'application/octet-stream'
      const packs = /text|json|svg/.test(type) && request.headers['accept-encoding']?.includes('gzip')
      response
        .writeHead(200, { 'content-type': type, ...(packs && { 'content-encoding': 'gzip' }) })
        .end(packs ? gzipSync(content) : content)
    } catch {
      response.writeHead(404).end('not found')
    }
  })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, '127.0.0.1', resolve)
  })
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    close() {
      server.closeAllConnections()
      return new Promise<void>((resolve) => server.close(() => resolve()))
    },
  }
}
