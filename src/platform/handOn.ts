import { Directory, Filesystem } from '@capacitor/filesystem'
import { Share } from '@capacitor/share'
import { toast } from './dialogs'
import { isAndroidApp } from './system'

/**
 * Web views keep no files: the phone's own sheet offers to save this one, to open it or to send it on. False when that
 * fails, nothing when the user closes the sheet. Android's sheet saves no pictures: since version 11 they go straight
 * into the phone's album.
 */
export async function handOn(file: Blob, name: string): Promise<boolean | undefined> {
  const address = await new Promise<string>((resolve) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.readAsDataURL(file)
  })
  const data = address.slice(address.indexOf(',') + 1)
  if (isAndroidApp() && file.type.startsWith('image/')) {
    const place = { path: `Pictures/${name}`, directory: Directory.ExternalStorage }
    const saved = await Filesystem.writeFile({ ...place, data }).catch(() => undefined)
    if (saved) {
      toast('已保存到相册')
      return true
    }
  }
  try {
    const { uri } = await Filesystem.writeFile({ path: name, data, directory: Directory.Cache })
    await Share.share({ files: [uri], dialogTitle: name })
    return true
  } catch (failure) {
    return /cancel/i.test(String(failure)) ? undefined : false
  }
}
