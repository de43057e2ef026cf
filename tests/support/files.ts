import { vi } from 'vitest'

export const photo = (name: string, size = 3) => new File([new Uint8Array(size)], name, { type: 'image/png' })

/** What the user picks when the phone's file chooser opens next. */
export function pick(...files: File[]) {
  const click = vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (
    this: HTMLInputElement,
  ) {
    click.mockRestore()
    Object.defineProperty(this, 'files', { value: files })
    this.dispatchEvent(new Event('change'))
  })
}
