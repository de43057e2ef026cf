/*
 * Converts a point to map coordinates and looks up the street near a point, with empty arrays in
 * place of text when no street is found.
 */
import { open, routes } from '../http.ts'

const pointOf = (text: unknown) => {
  // '120.15,30.25' gives longitude 120.15 and latitude 30.25. Missing or non-numeric input does
  // not throw; it leaves NaN or undefined, which the ! below hides from the type checker.
  const [longitude, latitude] = String(text).split(',').map(Number)
  return { latitude: latitude!, longitude: longitude! }
}

/** The map service: it knows neither token nor envelope, and writes the longitude first. */
export default routes(({ map }) => ({
  'GET map /v3/assistant/coordinate/convert': open(({ params }) => {
    const { latitude, longitude } = map.onMap(pointOf(params.locations))
    return { status: '1', info: 'ok', locations: `${longitude},${latitude}` }
  }),

  'GET map /v3/geocode/regeo': open(({ params }) => {
    const street = map.streetNear(pointOf(params.location))
    return {
      status: '1',
      info: 'OK',
      regeocode: {
        formatted_address: street ? `浙江省杭州市西湖区湖滨路${street.number}` : [],
        addressComponent: {
          streetNumber: street
            ? { street: '湖滨路', number: street.number, location: `${street.longitude},${street.latitude}` }
            : { street: [], number: [], location: [] },
        },
      },
    }
  }),
}))
