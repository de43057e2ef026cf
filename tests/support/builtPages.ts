import { existsSync, readFileSync } from 'node:fs'

/** The one page whose opening ends a sign-in. */
const signsOut = 'pages/info/apply'

/** The pages of the page table that have a screen and can be opened one after another, without a slash before them. */
export const builtPages = () =>
  [...readFileSync('src/pages.ts', 'utf8').matchAll(/^ {2}'([\w/]+)':/gm)]
    .map(([, path]) => path!)
    .filter((path) => path !== signsOut && existsSync(`src/${path}.vue`))
