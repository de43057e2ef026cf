import { shallowRef } from 'vue'
import { storage } from './storage'
import { isAndroidApp, isIPhoneApp } from './system'

export interface Point {
  latitude: number
  longitude: number
}

/** Browsers themselves would wait for ever. */
const options = { enableHighAccuracy: true, timeout: 10000 }

/** Where the phone is, in WGS-84 degrees; nothing when it may not tell, cannot, or takes too long. */
export async function currentPosition(): Promise<Point | undefined> {
  if (!(await mayLook())) return undefined
  try {
    const { coords } = await (isIPhoneApp() ? askPhone() : askBrowser())
    storage.set('located', true)
    return { latitude: coords.latitude, longitude: coords.longitude }
  } catch {
    return undefined
  }
}

/** Set while the user is to be asked whether the phone may tell; takes the answer. */
export const placeQuestion = shallowRef<(isAllowed: boolean) => void>()
let asking: Promise<void> | undefined

/** Android asks without a word: the app explains its question. Whoever refuses is asked no more until they come back. */
export const isQuestionDue = () => isAndroidApp() && storage.get('located') === undefined
async function mayLook() {
  if (!isAndroidApp()) return true
  if (isQuestionDue()) await (asking ??= askUser())
  return storage.get('located')
}
async function askUser() {
  storage.set('located', await new Promise<boolean>((resolve) => (placeQuestion.value = resolve)))
  placeQuestion.value = asking = undefined
}
/** Whoever comes back to the app may have allowed it in the phone's settings. */
function forgetRefusal() {
  if (storage.get('located') === false) storage.remove('located')
}
forgetRefusal()
document.addEventListener('visibilitychange', forgetRefusal)

/** A browser counts no time while its own question waits for an answer. */
const askBrowser = () =>
  new Promise<GeolocationPosition>((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(resolve, reject, options)
    setTimeout(reject, 20_000)
  })

/** An iPhone would ask the user twice: for the app, and at each start again for its web view. */
async function askPhone() {
  const { Geolocation } = await import('@capacitor/geolocation')
  await Geolocation.requestPermissions()
  // Once it has failed, the plugin answers nothing more until it is stopped; nor does it know a time limit.
  await Geolocation.clearWatch({ id: '' })
  const late = new Promise<never>((_, reject) => setTimeout(reject, options.timeout))
  return Promise.race([Geolocation.getCurrentPosition(options), late])
}

/** False while the phone's own location service is off. */
export const isLocationOn = async () => !!(await currentPosition())
