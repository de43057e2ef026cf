/**
 * The number that somebody meant: many keyboards have a comma or full-width digits where a field takes a point and plain
 * ones. In a number copied from elsewhere a comma may stand between the thousands instead.
 */
export function plainNumber(text: string, isCopied = true) {
  const plain = text.replace(/[０-９．－，]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
  const isGrouped = isCopied && /^\D*[1-9]\d{0,2}(,\d{3})+(?![\d,])/.test(plain)
  return isGrouped ? plain.replaceAll(',', '') : plain.replace(/[,。]/g, '.')
}

/** Fields clean what they take: they get to see nothing but the plain number. */
function makePlain(event: Event) {
  const field = event.target
  const { data, isComposing } = event as InputEvent
  const isField = field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement
  if (!isField || isComposing) return
  if (field.inputMode !== 'decimal' && field.inputMode !== 'numeric') return
  const plain = plainNumber(field.value, data?.length !== 1)
  if (plain === field.value) return
  const fromEnd = field.value.length - (field.selectionEnd ?? field.value.length)
  field.value = plain
  field.setSelectionRange(plain.length - fromEnd, plain.length - fromEnd)
}
addEventListener('input', makePlain, true)
