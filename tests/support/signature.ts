// Otherwise it would be compiled while a test waits for it.
import '@/platform/signature/signature-pad.vue'
import { find, fireEvent, tap } from './app'

/** Draws a line on the signature pad and confirms it. */
export async function sign() {
  const sheet = await find('签名区')
  const at = (clientX: number, clientY: number) => ({ pointerId: 1, clientX, clientY })
  fireEvent.pointerDown(sheet, at(40, 40))
  fireEvent.pointerMove(sheet, at(120, 90))
  fireEvent.pointerUp(sheet, at(120, 90))
  await tap('确定')
}
