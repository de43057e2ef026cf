import { existsSync, readFileSync } from 'node:fs'

/** The pages of the page table that have a screen, without a slash before them. */
export const builtPages = () =>
  [...readFileSync('src/pages.ts', 'utf8').matchAll(/^ {2}'([\w/]+)':/gm)]
    .map(([, path]) => path!)
    .filter((path) => existsSync(`src/${path}.vue`))
