/** A notice's text in one line: without markup and without blanks, its entities as the signs that they stand for. */
export function plainText(html: string | null | undefined) {
  const text = (html ?? '')
    .replace(/<[^>]+>/g, '')
    .replaceAll('&nbsp;', '')
    .replace(/\s/g, '')
  return new DOMParser().parseFromString(text, 'text/html').body.textContent
}
