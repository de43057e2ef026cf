export interface Point {
  latitude: number
  longitude: number
}

/** Browsers themselves would wait for ever. */
const TIMEOUT = 10000

/** Where the phone is, in WGS-84 degrees; nothing when it may not tell, cannot, or takes too long. */
export const currentPosition = () =>
  new Promise<Point | undefined>((resolve) => {
    if (!navigator.geolocation) return resolve(undefined)
    navigator.geolocation.getCurrentPosition(
      ({ coords: { latitude, longitude } }) => resolve({ latitude, longitude }),
      () => resolve(undefined),
      { enableHighAccuracy: true, timeout: TIMEOUT },
    )
  })

/** False while the phone's own location service is off. */
export const isLocationOn = async () => !!(await currentPosition())
