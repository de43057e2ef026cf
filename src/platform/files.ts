import { native } from './native'
import { isAndroidApp } from './system'

/**
 * Files picked or drawn on the phone. Each is known by a `blob:` address that lives as long as the app runs; after a
 * reload an old address counts as no file. Such an address never leaves the phone: what is sent has been uploaded.
 */
const files = new Map<string, File>()

export function keepFile(file: File) {
  const address = URL.createObjectURL(file)
  files.set(address, file)
  return address
}
export const fileOf = (address: string) => files.get(address)
export const isLocalFile = (address: unknown): address is string =>
  typeof address === 'string' && address.startsWith('blob:')

export function dropFile(address: string) {
  if (files.delete(address)) URL.revokeObjectURL(address)
}

export interface PickedFile {
  /** the `blob:` address */
  path: string
  name: string
  size: number
  type: string
}

let choosing = false
/** True while the camera or a file chooser covers the app: coming back from it is no return to the foreground. */
export const isChoosing = () => choosing

interface Choice {
  accept: string
  multiple?: boolean
}

/** Lets the user pick files; an empty list when nothing was chosen. */
export function chooseFiles(choice: Choice): Promise<PickedFile[]> {
  return isAndroidApp() && /^(image|video)/.test(choice.accept) ? filmOrChoose(choice) : openChooser(choice)
}
export const chooseImages = (count = 1) => chooseFiles({ accept: 'image/*', multiple: count > 1 })

/** Browsers and iPhones offer the camera among the files, Android's web view only when told. */
async function filmOrChoose(choice: Choice) {
  const { choose } = await import('./dialogs/choose')
  const source = await choose({ camera: '拍摄', files: '从相册选择' })
  return source ? openChooser(choice, source === 'camera') : []
}

function openChooser({ accept, multiple = false }: Choice, camera = false): Promise<PickedFile[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = accept
    input.multiple = multiple
    input.hidden = true
    if (camera) input.setAttribute('capture', 'environment')
    choosing = true
    const finish = () => {
      input.remove()
      setTimeout(() => (choosing = false), 300)
      resolve(
        [...(input.files ?? [])].map((file) => ({
          path: keepFile(file),
          name: file.name,
          size: file.size,
          type: file.type,
        })),
      )
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    document.body.append(input)
    input.click()
  })
}

/**
 * Hands a file from the services, or a drawn one, to the phone, which keeps or opens it. False when that fails, nothing
 * when the user decides otherwise.
 */
export async function downloadFile(address: string, name = address.split(/[?#]/)[0]!.split('/').pop() ?? '') {
  // As an address object it is written without Chinese letters, which an iPhone's own calls refuse.
  const answer = await fetch(new URL(address, location.href)).catch(() => undefined)
  if (!answer?.ok) return false
  const file = await answer.blob()
  if (native()) return (await import('./handOn')).handOn(file, name)
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  return true
}
