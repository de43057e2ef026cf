import { Directory, Filesystem } from '@capacitor/filesystem'
import { Share } from '@capacitor/share'

/**
 * Web views keep no files: the phone's own sheet offers to save this one, to open it or to send it on. False when the
 * user closes the sheet.
 */
export async function handOn(file: Blob, name: string) {
  const address = await new Promise<string>((resolve) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.readAsDataURL(file)
  })
  try {
    const data = address.slice(address.indexOf(',') + 1)
    const { uri } = await Filesystem.writeFile({ path: name, data, directory: Directory.Cache })
    await Share.share({ files: [uri], dialogTitle: name })
    return true
  } catch {
    return false
  }
}
