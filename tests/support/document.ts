/**
 * Cleaning a text from outside asks the document things that this one, unlike a browser's, answers wrongly: the name
 * of any node, and a walk that goes on although nodes are removed on the way.
 */
export function mendDocument({ Node, document }: Pick<typeof globalThis, 'Node' | 'document'>) {
  const names: Record<number, string> = {
    3: '#text',
    8: '#comment',
    9: '#document',
    11: '#document-fragment',
  }
  Object.defineProperty(Node.prototype, 'nodeName', {
    get(this: Element) {
      return names[this.nodeType] ?? this.tagName
    },
  })
  document.createNodeIterator = nodeIterator as typeof document.createNodeIterator
}

function nodeIterator(root: Node, shown = 0xffffffff) {
  const after = (node: Node): Node | null => {
    if (node.firstChild) return node.firstChild
    for (let at: Node | null = node; at && at !== root; at = at.parentNode)
      if (at.nextSibling) return at.nextSibling
    return null
  }
  const seen: Node[] = []
  return {
    nextNode() {
      while (seen.length > 1 && !root.contains(seen.at(-1)!)) seen.pop()
      for (;;) {
        const next = seen.length ? after(seen.at(-1)!) : root
        if (!next) return null
        seen.push(next)
        if ((1 << (next.nodeType - 1)) & shown) return next
      }
    },
  }
}
