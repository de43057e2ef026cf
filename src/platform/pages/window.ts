/** A page's title and how its window differs from the others. */
export interface PageWindow {
  title: string
  /** the page draws its own header, there is no title bar */
  ownHeader?: boolean
  noBack?: boolean
  noBounce?: boolean
  /** the page does not scroll, its own areas do */
  noScroll?: boolean
  blueBar?: boolean
  /** a button at the right end of the title bar */
  button?: string
}
