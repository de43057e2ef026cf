/**
 * A cross that empties a field takes along the word still underlined in it, of which Vant hears nothing: it would wait
 * for that word and miss all that is typed next.
 */
function endWord({ target, isComposing, inputType }: InputEvent) {
  if (isComposing === false && !inputType.includes('Composition'))
    (target as HTMLInputElement & { composing?: boolean }).composing = false
}
addEventListener('input', (event) => event instanceof InputEvent && endWord(event), true)
