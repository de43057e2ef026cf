const mark = '{sign_name}'

/** Puts the signature, or an empty place for it, where the text first says `{sign_name}`. */
export function placeSignature(text: Node, signature: string) {
  const walker = document.createTreeWalker(text, NodeFilter.SHOW_TEXT)
  while (walker.nextNode()) {
    const words = walker.currentNode as Text
    const at = words.data.indexOf(mark)
    if (at < 0) continue
    const place = document.createElement('span')
    place.id = 'sign_name'
    if (signature) {
      const picture = document.createElement('img')
      picture.src = signature
      picture.alt = '签名'
      place.append(picture)
    }
    const rest = words.splitText(at)
    rest.data = rest.data.slice(mark.length)
    rest.before(place)
    return
  }
}
