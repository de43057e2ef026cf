import { readFile } from 'node:fs/promises'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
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

/** Answers with the files of a built app. Those in `assets` have names that change with their content. */
export function appFiles(dist: string) {
  const packed = new Map<string, Buffer>()
  return async (request: IncomingMessage, response: ServerResponse) => {
    try {
      const path = decodeURIComponent(new URL(request.url ?? '/', 'http://localhost').pathname)
      const file = join(dist, normalize(path.endsWith('/') ? `${path}index.html` : path))
      const content = await readFile(file)
      const type = types[extname(file)] ?? 'application/octet-stream'
      const packs = /text|json|svg/.test(type) && request.headers['accept-encoding']?.includes('gzip')
      if (packs && !packed.has(file)) packed.set(file, gzipSync(content))
      response
        .writeHead(200, {
          'content-type': type,
          'cache-control': path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
          ...(packs && { 'content-encoding': 'gzip' }),
        })
        .end(packs ? packed.get(file) : content)
    } catch {
      response.writeHead(404).end('not found')
    }
  }
}

/** A built app and a school on one port, for tests in a browser. Port 0 takes any free one. */
export async function serveSchool(school: LocalSchool, { dist, port = 0 }: { dist: string; port?: number }) {
  const answer = schoolListener(school)
  const files = appFiles(dist)
  const server = createServer((request, response) => {
    // A browser quietly repeats a call that fails on a connection used before; here a dropped call stays dropped.
    response.shouldKeepAlive = false
    void (isForSchool(request.url) ? answer : files)(request, response)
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
