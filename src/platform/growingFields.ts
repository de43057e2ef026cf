/**
 * A text field that grows with its text is measured by collapsing it for a moment. A scrolled page would then jump up,
 * and the tap that leaves the field would miss. So its place keeps its height until the next frame.
 */
function holdPlace({ target }: Event) {
  const place = target instanceof HTMLTextAreaElement && target.parentElement
  if (!place) return
  place.style.minHeight = `${place.offsetHeight}px`
  requestAnimationFrame(() => (place.style.minHeight = ''))
}

for (const event of ['focus', 'input', 'blur']) addEventListener(event, holdPlace, true)
