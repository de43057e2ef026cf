import purify from 'dompurify'

/**
 * Text with markup from outside, as elements that run nothing: no scripts, frames, forms, drawings or styles of their
 * own, and links that open http and https only, in a new tab.
 */
export function cleanHtml(html: string): DocumentFragment {
  const clean =
    purify.sanitize(html, {
      RETURN_DOM_FRAGMENT: true,
      USE_PROFILES: { html: true },
      FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog'],
    }) ?? document.createDocumentFragment()
  for (const link of clean.querySelectorAll('a, area')) {
    if (/^https?:\/\//i.test(link.getAttribute('href')?.trim() ?? '')) {
      link.setAttribute('target', '_blank')
      link.setAttribute('rel', 'noopener noreferrer')
    } else link.removeAttribute('href')
  }
  for (const table of clean.querySelectorAll('table')) {
    const frame = document.createElement('div')
    frame.className = 'table-frame'
    table.replaceWith(frame)
    frame.append(table)
  }
  return clean
}
