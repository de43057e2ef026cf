/**
 * Enter, Space and Tab of somebody who works without a finger or a mouse. They reach what a finger reaches: what lies over
 * the page keeps them, and while something is being sent they wait.
 */

/** Vant's own buttons take the focus, but listen to taps alone. */
const buttons = 'div:is([role=button], [role=checkbox], [role=radio], [role=switch], [role=tab])'
const covers = '.van-overlay + [role=dialog], [aria-modal=true]'
const stops = 'a[href], button, input, textarea, iframe, video, [tabindex]'

const shows = (element: Element) => !!element.getClientRects().length

/** The topmost of what lies over the page on screen. Questions lie over all pages. */
function findCover() {
  const height = (cover: Element) =>
    (cover.closest('.page') ? 0 : 1e6) + (Number(getComputedStyle(cover).zIndex) || 0)
  return [...document.querySelectorAll<HTMLElement>(covers)]
    .filter((cover) => shows(cover) && !cover.closest('.covered, [class*=leave-active]'))
    .sort((one, other) => height(one) - height(other))
    .at(-1)
}

/** Tab goes round in what lies over the page. */
function goRound(cover: Element, event: KeyboardEvent) {
  const places = [...cover.querySelectorAll<HTMLElement>(stops)].filter(
    (place) => shows(place) && !place.matches(':disabled, [tabindex="-1"]'),
  )
  const at = places.indexOf(document.activeElement as HTMLElement)
  if (event.shiftKey ? at > 0 : at < places.length - 1) return
  event.preventDefault()
  places.at(event.shiftKey ? -1 : 0)?.focus()
}

/** Where somebody was on the page: once nothing lies over it any more, Tab leads on from there. */
let left: HTMLElement | undefined
addEventListener('focusin', ({ target, relatedTarget }) => {
  const from = relatedTarget as HTMLElement | null
  if (from && !from.closest(covers) && (target as Element).closest(covers)) left = from
})
addEventListener('pointerdown', () => (left = undefined), true)

function guard(event: KeyboardEvent) {
  const { key, repeat } = event
  if (key !== 'Enter' && key !== ' ' && key !== 'Tab') return
  const target = event.target as HTMLElement
  const drop = () => {
    event.preventDefault()
    event.stopPropagation()
  }
  const isTyped = target.matches(key === 'Enter' ? 'textarea' : 'input, textarea')
  // Held a little long, Enter would answer the question that it has just opened.
  if (key === 'Enter' && repeat && !isTyped) return drop()
  if (key !== 'Tab' && !isTyped && target.closest('.working #app')) return drop()

  const cover = findCover()
  if (cover && !cover.contains(target)) {
    // Not as soon as it opens: that would close a phone's keyboard.
    cover.focus({ preventScroll: true })
    if (key !== 'Tab') return drop()
  }
  if (key !== 'Tab') return
  if (cover) return goRound(cover, event)
  if (target === document.body || target.closest(covers)) left?.focus({ preventScroll: true })
  left = undefined
}
addEventListener('keydown', guard, true)

addEventListener('keydown', (event) => {
  const target = event.target as HTMLElement
  const isPressed = event.key === 'Enter' || event.key === ' '
  if (!isPressed || event.defaultPrevented || !target.matches(buttons)) return
  // Space would scroll the page.
  event.preventDefault()
  if (!event.repeat) target.click()
})
