/// <reference types="vitest/config" />
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { VantResolver } from '@vant/auto-import-resolver'
import components from 'unplugin-vue-components/vite'
import { defineConfig, type Plugin } from 'vite'
import { localSchool } from './services/vite.ts'

/** Vant carries its icon font inside its styles; as a file of its own it loads only when an icon shows. */
function iconFont(): Plugin {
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

export default defineConfig({
  base: './',
  // Tests know the local school only.
  envDir: process.env.VITEST ? false : undefined,
  plugins: [
    iconFont(),
    vue(),
    components({
      dirs: ['src/components'],
      directoryAsNamespace: false,
      resolvers: [VantResolver()],
      // A check reads the committed list and never changes it.
      dts: process.env.CI ? false : 'components.d.ts',
      // A build knows only the components that pages use so far; the others stay in the list.
      syncMode: 'append',
    }),
    localSchool(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  server: { host: true, port: Number(process.env.PORT) || 5173 },
  preview: { host: true, port: Number(process.env.PORT) || 5173 },
  build: {
    chunkSizeWarningLimit: 700,
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            // Libraries stay in a phone's cache when the app changes.
            { name: 'libraries', tags: ['$initial'], test: /node_modules/, priority: 2 },
            { name: 'app', tags: ['$initial'], priority: 1 },
            // What many screens need comes as one file instead of dozens.
            { name: 'shared', minShareCount: 8 },
          ],
        },
      },
    },
  },
  test: {
    environment: './tests/support/environment.ts',
    include: ['tests/**/*.test.ts'],
    exclude: ['tests/browser/**'],
    server: { deps: { inline: ['vant'] } },
    restoreMocks: true,
    // The first screen of a test file waits until all that it imports has been compiled.
    testTimeout: 30000,
  },
})
