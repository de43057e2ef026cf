import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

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

interface Home {
  screen: string
  /** what it asks the main service first */
  questions: string[]
}

/** Puts `ahead.js` into the page, with the files and questions of each home by the kind of its users. */
export function homeFirst(homes: Record<number, Home>): Plugin {
  let service = ''
  return {
    name: 'home-first',
    apply: 'build',
    configResolved: ({ env }) => void (service = (env.VITE_DEV_URL ?? '').trim().replace(/\/+$/, '')),
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle, chunk: app }) {
        const chunks = Object.values(bundle!).filter((file) => file.type === 'chunk')
        const withImports = (file: string): string[] => [
          file,
          ...chunks.find(({ fileName }) => fileName === file)!.imports.flatMap(withImports),
        ]
        // Every further file needs this small one.
        const runtime = chunks.find(({ name }) => name === 'rolldown-runtime')!.fileName
        const there = [runtime, ...withImports(app!.fileName)]
        const filesOf = (screen: string) => {
          const { fileName } = chunks.find(({ moduleIds }) => moduleIds.some((id) => id.endsWith(screen)))!
          return [...new Set(withImports(fileName))].filter((file) => !there.includes(file))
        }
        const needs = Object.entries(homes).map(([kind, { screen, questions }]) => [
          kind,
          { files: filesOf(screen), questions },
        ])
        const values = Object.entries({
          SERVICE: service,
          HOMES: Object.fromEntries(needs),
          SHARED: filesOf('src/screens.ts'),
        })
          .map(([name, value]) => `const ${name} = ${JSON.stringify(value)}`)
          .join('\n')
        const script = readFileSync(new URL('../src/ahead.js', import.meta.url), 'utf8').replace(
          /^\/\*\*.*?\*\/\n/s,
          '',
        )
        return {
          // Browsers look for the character set in the first kilobyte.
          html: html.replace(
            /<meta charset=.*/,
            (charset) => `${charset}\n<script>{\n${values}\n${script}}</script>`,
          ),
          tags: [{ tag: 'link', attrs: { rel: 'modulepreload', crossorigin: true, href: `./${runtime}` } }],
        }
      },
    },
  }
}

/** Lets a browser compile what opens the app in the background, instead of each function at its first call. */
export function compiledAhead(names: RegExp): Plugin {
  return {
    name: 'compiled-ahead',
    apply: 'build',
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        for (const file of Object.values(bundle))
          if (file.type === 'chunk' && names.test(file.name))
            file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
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
