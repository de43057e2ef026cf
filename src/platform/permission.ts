import { isAndroidApp } from './system'

export type Permission =
  'WRITE_EXTERNAL_STORAGE' | 'ACCESS_FINE_LOCATION' | 'CAMERA' | 'RECORD_AUDIO' | 'CALL_PHONE'

/** Choosing a picture and dialling a number are the user's own doing: the web asks for no permission there. */
const names: Partial<Record<Permission, string>> = {
  ACCESS_FINE_LOCATION: 'geolocation',
  CAMERA: 'camera',
  RECORD_AUDIO: 'microphone',
}

/** `prompt`: the user has not decided yet, or the phone does not tell. */
export async function permissionState(permission: Permission): Promise<PermissionState> {
  const name = names[permission]
  if (!name) return 'granted'
  try {
    return (await navigator.permissions.query({ name: name as PermissionName })).state
  } catch {
    return 'prompt'
  }
}

/** Asks the user; `denied` when refused for good, `prompt` when refused only this time. */
export async function requestPermission(permission: Permission): Promise<PermissionState> {
  try {
    if (permission === 'ACCESS_FINE_LOCATION') await askForPosition()
    if (permission === 'CAMERA') await askForMedia({ video: true })
    if (permission === 'RECORD_AUDIO') await askForMedia({ audio: true })
    return 'granted'
  } catch {
    // Android tells its web view nothing more; the way to the settings helps in either case.
    return isAndroidApp() || (await permissionState(permission)) === 'denied' ? 'denied' : 'prompt'
  }
}

const askForPosition = () =>
  new Promise<void>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      () => resolve(),
      // A phone without a signal may have been allowed all the same.
      (error) => (error.code === error.PERMISSION_DENIED ? reject(error) : resolve()),
      { timeout: 10000 },
    ),
  )

async function askForMedia(wanted: MediaStreamConstraints) {
  const stream = await navigator.mediaDevices.getUserMedia(wanted)
  for (const track of stream.getTracks()) track.stop()
}
