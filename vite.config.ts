/// <reference types="vitest/config" />
import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { VantResolver } from '@vant/auto-import-resolver'
import components from 'unplugin-vue-components/vite'
import { defineConfig, type Rolldown } from 'vite'
import { compiledAhead, homeFirst, iconFont, offlineWorker, stylesInCode } from './scripts/plugins.ts'
import { version } from './scripts/version.mjs'
import { localSchool } from './services/vite.ts'

const homes = /pages.index.(index|indexStuNew)\.vue$/

/**
 * Areas that share the file of another one: both kinds of assessment are the same screens, and the page on which a
 * homework's students are chosen opens above the form even when no further file can be fetched.
 */
const together: Record<string, string> = { assessmentClass: 'assessmentNew', studentlist: 'homeWork' }

/** The folder of a page and of all that stands beside it. */
const areaOf = (id: string) => {
  const [, folder] = /src.pages.(\w+)/.exec(id) ?? []
  return folder ? (together[folder] ?? folder) : null
}

/** What belongs to one of the homes alone. */
const homeOf: Rolldown.CodeSplittingNameFunction = (id, modules) => {
  if (homes.test(id)) return `home-${homes.exec(id)![1]}`
  const users = areaOf(id) && modules.getModuleInfo(id)?.importers.map((user) => homeOf(user, modules))
  return users && new Set(users).size === 1 ? users[0]! : null
}

/** What pages of several areas need, found by going up the importers. */
const sharedByAreas: Rolldown.CodeSplittingNameFunction = (id, modules) => {
  if (/src.screens\.ts$/.test(id)) return 'shared'
  const users = new Set([id])
  const areas = new Set<string>()
  for (const user of users) {
    const importers = modules.getModuleInfo(user)?.importers ?? []
    for (const importer of importers) users.add(importer)
    if (!importers.length) areas.add(areaOf(user) ?? user)
  }
  return areas.size > 1 ? 'shared' : null
}

export default defineConfig({
  base: './',
  // Tests know the local school only.
  envDir: process.env.VITEST ? false : undefined,
  plugins: [
    iconFont(),
    stylesInCode(),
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
    homeFirst({
      2: {
        screen: 'pages/index/index.vue',
        questions: [
          '/api/teacherInfo/find',
          '/api/teacherInfo/module_teacher_menu?is_home=1',
          '/api/teacherInfo/module_bar_menu',
        ],
      },
      3: {
        screen: 'pages/index/indexStuNew.vue',
        questions: ['/api/teacherInfo/find', '/api/teacherInfo/module_student_menu?is_home=1'],
      },
    }),
    compiledAhead(/^(index|libraries|home.*)$/),
    offlineWorker(),
    localSchool(),
  ],
  define: { VERSION: JSON.stringify(version) },
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  server: { host: true, port: Number(process.env.PORT) || 5173 },
  preview: { host: true, port: Number(process.env.PORT) || 5173 },
  build: {
    // The oldest browsers that the README names; `lib` in tsconfig.json holds the functions that they have.
    target: ['chrome92', 'safari15.4'],
    chunkSizeWarningLimit: 700,
    rolldownOptions: {
      // What pages fetch only at times may stand in a file that they have by then.
      checks: { ineffectiveDynamicImport: false },
      output: {
        codeSplitting: {
          groups: [
            // Libraries stay in a phone's cache when the app changes.
            { name: 'libraries', tags: ['$initial'], test: /node_modules/, priority: 5 },
            { name: 'app', tags: ['$initial'], priority: 4 },
            // The homes open first every day: they carry nothing that only other pages need.
            { name: homeOf, debugName: 'homes', includeDependenciesRecursively: false, priority: 3 },
            { name: 'home', test: homes, priority: 2 },
            // It follows the first page at once, with nothing else in tow.
            { name: 'punch', test: /punchByItself/, priority: 2 },
            // Few ever change their picture.
            {
              name: 'clipper',
              test: /picClipper|cropper|classnames|debounce|easy-bem/,
              includeDependenciesRecursively: false,
              priority: 2,
            },
            // Any other page takes two files, whatever it is made of: one for all areas and one for its own.
            { name: sharedByAreas, debugName: 'shared', priority: 1 },
            { name: areaOf, debugName: 'areas' },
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
    // By itself it would leave one of two processors idle.
    maxWorkers: Math.max(2, availableParallelism() - 1),
    // Only a fault takes this long, also on a busy machine: `find` gives up before, and says what is missing.
    testTimeout: 120000,
    expect: { poll: { timeout: 30000 } },
  },
})
