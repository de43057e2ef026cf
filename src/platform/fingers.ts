/** What listens to fingers alone: wheels, pages that are turned, and the cross that empties a field. */
const places = '.van-picker-column, .van-swipe, .van-field__clear'

/** Answers false when nothing else is to come of it. */
function touch(target: Element, type: 'start' | 'move' | 'end', clientX = 0, clientY = 0) {
  const event = new Event(`touch${type}`, { bubbles: true, cancelable: true })
  return target.dispatchEvent(Object.assign(event, { touches: type === 'end' ? [] : [{ clientX, clientY }] }))
}

/** There the left button of a mouse is a finger, also on a computer that has a touch screen besides. */
let pressed: Element | undefined
function release() {
  if (pressed) touch(pressed, 'end')
  pressed = undefined
}
addEventListener('pointerdown', (event) => {
  const target = event.target as Element
  if (event.pointerType !== 'mouse' || event.button || !target.closest(places)) return
  pressed = target
  if (!touch(target, 'start', event.clientX, event.clientY)) event.preventDefault()
})
addEventListener('pointermove', ({ buttons, clientX, clientY }) => {
  if (pressed && buttons) touch(pressed, 'move', clientX, clientY)
  else release()
})
addEventListener('pointerup', release)
addEventListener('pointercancel', release)
// The browser would carry a picture away in place of turning it.
addEventListener('dragstart', (event) => pressed && event.preventDefault())

/** The arrow keys turn the pages in the middle of the screen. */
addEventListener('keydown', ({ key }) => {
  const way = { ArrowLeft: 1, ArrowRight: -1 }[key]
  const page = way && document.elementFromPoint(innerWidth / 2, innerHeight / 2)
  if (!page || !page.closest('.van-swipe')) return
  touch(page, 'start', 100)
  touch(page, 'move', 100 + way * 50)
  touch(page, 'end')
})

/** Beside the column that the app is on a computer, the mouse wheel moves what scrolls in its middle. */
addEventListener('wheel', ({ target, deltaY }) => {
  if (target !== document.documentElement) return
  let area = document.elementFromPoint(innerWidth / 2, innerHeight / 2)
  const scrolls = ({ scrollHeight, clientHeight }: Element) => scrollHeight > clientHeight
  while (area && !(scrolls(area) && /auto|scroll/.test(getComputedStyle(area).overflowY)))
    // What lies over a page keeps it still.
    area = area.matches('.van-overlay, .van-popup') ? null : area.parentElement
  area?.scrollBy(0, deltaY)
})
