import { createApp, watch } from 'vue'
import { keepFile } from '../files'
import { onBackKey, pages, topPage } from '../pages/stack'
import { lockScreen } from '../screen'
import { storage } from '../storage'
import SignaturePad from './signature-pad.vue'
import { pictureOf, type Point } from './strokes'

let open: Promise<string | undefined> | undefined

/**
 * Lets the user sign with the finger, on the whole screen held sideways. Gives the picture's `blob:` address, which
 * is also left in storage `tempFilePath`; nothing when closed without a signature. The pad closes with its page.
 */
export function drawSignature() {
  open ??= draw().finally(() => (open = undefined))
  return open
}

async function draw() {
  const page = topPage()!
  ;(document.activeElement as HTMLElement | null)?.blur?.()
  await lockScreen('landscape-primary')
  const place = document.body.appendChild(document.createElement('div'))
  let closePad = () => {}
  let release = () => {}
  let forget = () => {}
  try {
    const strokes = await new Promise<Point[][] | undefined>((resolve) => {
      const pad = createApp(SignaturePad, { onDone: resolve, onClose: () => resolve(undefined) })
      pad.mount(place)
      closePad = () => pad.unmount()
      release = onBackKey(() => {
        resolve(undefined)
        return true
      })
      forget = watch(
        () => pages.includes(page),
        (isOpen) => isOpen || resolve(undefined),
        { immediate: true },
      )
    })
    const picture = strokes && (await pictureOf(strokes))
    if (!picture) return
    const address = keepFile(new File([picture], 'signature.png', { type: 'image/png' }))
    storage.set('tempFilePath', address)
    return address
  } finally {
    release()
    forget()
    closePad()
    place.remove()
    await lockScreen('portrait-primary')
  }
}
