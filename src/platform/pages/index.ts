export { parseAddress, recordFrom, withQuery, type Query, type Target } from './address'
export { provideEmbedding, useBackToClose, usePage, type PageContext } from './context'
export {
  isLeading,
  openPage,
  pages,
  placeOf,
  pressBack,
  relaunch,
  startPages,
  topPage,
  type OpenPage,
  type Redirect,
} from './stack'
export { type Fate, isGone, isKept, type Keepable, keepPage, sendFrom } from './keep'
export { onEnter, useOwnPage } from './ownPage'
export { browserTrail, memoryTrail } from './trail'
export { joinLoads, type Load, usePageLoad, useMissingLoads } from './loads'
