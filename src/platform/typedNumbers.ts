/**
 * The number that somebody meant: many keyboards have a comma or full-width digits where a field takes a point and plain
 * ones. In a number copied from elsewhere a comma may stand between the thousands instead.
 */
export function plainNumber(text: string, isCopied = true) {
  const plain = text.replace(/[０-９．－，]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
  const isGrouped = isCopied && /^\D*[1-9]\d{0,2}(,\d{3})+(?![\d,])/.test(plain)
  return isGrouped ? plain.replaceAll(',', '') : plain.replace(/[,。]/g, '.')
}

/** The number of a student or of a document: copied ones come with blanks, and with signs that have no width. */
export const documentNumber = (text: string) => text.normalize('NFKC').replace(/[\s\p{Cf}]/gu, '')

/** The plus of another country stays: without it, "+1 415 555 2671" would be a number here. */
const digitsOf = (phone: string) =>
  documentNumber(phone)
    .replace(/(?!^\+)\D/g, '')
    .replace(/^(\+|00)?86(?=1)/, '')
/**
 * For a field that takes mobile numbers alone. Phones fill in their own as "+86 138 0000 0003"; numbers from abroad have up
 * to 15 digits.
 */
export const mobileNumber = (text: string) => /^(\+\d{0,15}|\d{0,11})/.exec(digitsOf(text))![0]

/** Other fields for phones take a landline, an extension or two numbers as well: these stay as they are. */
export function phoneNumber(text: string) {
  const digits = digitsOf(text)
  return /^1\d{10}$/.test(digits) && /^[+\d()-]+$/.test(documentNumber(text)) ? digits : text
}

function plainText(field: HTMLInputElement | HTMLTextAreaElement, isCopied: boolean) {
  const { inputMode, type, value } = field
  if (inputMode === 'decimal' || inputMode === 'numeric') return plainNumber(value, isCopied)
  // An identity number can end in a capital X. By now its `maxlength` cuts no copied one off.
  if (field.getAttribute('autocapitalize') === 'characters') return documentNumber(value)
  return isCopied && (inputMode === 'tel' || type === 'tel') ? phoneNumber(value) : value
}

/** Fields clean what they take: they get to see nothing but the plain number. */
function makePlain(event: Event) {
  const field = event.target
  const { data, isComposing } = event as InputEvent
  const isField = field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement
  if (!isField || isComposing) return
  const plain = plainText(field, data?.length !== 1)
  if (plain === field.value) return
  const fromEnd = field.value.length - (field.selectionEnd ?? field.value.length)
  field.value = plain
  field.setSelectionRange(plain.length - fromEnd, plain.length - fromEnd)
}
addEventListener('input', makePlain, true)
