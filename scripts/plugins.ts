import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import type { Plugin, Rolldown } from 'vite'

/** Vant carries its icon font inside its styles; as a file of its own it loads only when an icon shows. */
export function iconFont(): Plugin {
  return {
    name: 'icon-font',
    enforce: 'pre',
    apply: 'build',
    transform(code, id) {
      if (!id.includes('vant/es/icon/index.css')) return
      const font = /url\(data:font\/woff2;charset=utf-8;base64,([^)]+)\)/.exec(code)
      if (!font) return
      const file = this.emitFile({
        type: 'asset',
        name: 'icons.woff2',
        source: Buffer.from(font[1]!, 'base64'),
      })
      return code
        .replace(font[0], `url(__VITE_ASSET__${file}__)`)
        .replace(/,url\(\/\/[^)]+\) format\("woff"\)/, '')
    },
  }
}

/** Styles travel inside the code that they belong to: a page is fetched in half as many files. */
export function stylesInCode(): Plugin {
  const [before, after] = ['\0style:', '.js']
  return {
    name: 'styles-in-code',
    enforce: 'pre',
    apply: 'build',
    async resolveId(source, importer) {
      if (!source.endsWith('.css') || importer?.startsWith(before)) return
      const file = await this.resolve(source, importer, { skipSelf: true })
      return file && before + file.id.replace('?', '|') + after
    },
    load(id) {
      if (!id.startsWith(before)) return
      const [file, query] = id.slice(before.length, -after.length).split('|')
      return `import css from ${JSON.stringify(`${file}?inline${query ? `&${query}` : ''}`)}
        document.head.append(Object.assign(document.createElement('style'), { textContent: css }))`
    },
  }
}

/** The sign-in kept on the phone tells which home comes next: its code is fetched along with the app's own. */
export function homeFirst(homes: Record<number, string>): Plugin {
  return {
    name: 'home-first',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(_html, { bundle, chunk: app }) {
        const chunks = Object.values(bundle!).filter((file) => file.type === 'chunk')
        const withImports = (files: string[]): string[] => [
          ...new Set(
            files.flatMap((file) => [file, ...withImports((bundle![file] as Rolldown.OutputChunk).imports)]),
          ),
        ]
        const first = withImports([app!.fileName])
        // Every further file needs this small one.
        const runtime = chunks.find(({ name }) => name === 'rolldown-runtime')!.fileName
        const filesOf = (screen: string) => {
          const { fileName } = chunks.find(({ moduleIds }) => moduleIds.some((id) => id.endsWith(screen)))!
          return withImports([fileName]).filter((file) => file !== runtime && !first.includes(file))
        }
        const files = Object.fromEntries(
          Object.entries(homes).map(([kind, screen]) => [kind, filesOf(screen)]),
        )
        const script = `for (const href of ${JSON.stringify(files)}[localStorage.tokenInfo && JSON.parse(localStorage.typeVals ?? 2)] ?? [])
      document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }))`
        return [
          { tag: 'script', children: script, injectTo: 'head-prepend' },
          { tag: 'link', attrs: { rel: 'modulepreload', crossorigin: true, href: `./${runtime}` } },
        ]
      },
    },
  }
}

/** The worker keeps the files of this build on the phone; its list of them goes in front of its code. */
export function offlineWorker(): Plugin {
  return {
    name: 'offline-worker',
    generateBundle(_options, bundle) {
      const files = Object.keys(bundle).filter((file) => file.startsWith('assets/'))
      const name = createHash('sha256').update(files.join()).digest('hex').slice(0, 8)
      const entry = Object.values(bundle).find((file) => file.type === 'chunk' && file.isEntry)!.fileName
      const source = readFileSync(new URL('../src/worker.js', import.meta.url), 'utf8')
      this.emitFile({
        type: 'asset',
        fileName: 'worker.js',
        source: `const BUILD = ${JSON.stringify({ name, entry, files })}\n${source}`,
      })
    },
    // A developer may have used the built app at the same address before.
    configureServer(server) {
      server.middlewares.use('/worker.js', (_request, response) => {
        response.setHeader('content-type', 'text/javascript').end('registration.unregister()')
      })
    },
  }
}
