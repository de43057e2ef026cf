import { existsSync, readFileSync } from 'node:fs'

/** Pages whose opening ends a sign-in, or leads out of the app. */
const leaving = ['pages/info/apply', 'pages/insure/collection/info', 'pages/insure/collection2/info2']

/** The pages of the page table that have a screen and can be opened one after another, without a slash before them. */
export const builtPages = () =>
  [...readFileSync('src/pages.ts', 'utf8').matchAll(/^ {2}'([\w/]+)':/gm)]
    .map(([, path]) => path!)
    .filter((path) => !leaving.includes(path) && existsSync(`src/${path}.vue`))
