import { sendCall } from '@/platform/http'
import { withQuery } from '@/platform/pages'
import type { Point } from '@/platform/position'
import { settings } from '@/settings'

/** Calls the outside map service, which knows neither token nor envelope. Nothing is said when it fails. */
async function ask<T extends object>(path: string, contentType: string, question: object) {
  const url = withQuery(settings.map.url + path, question)
  const { statusCode, data } = await sendCall({ url, header: { 'content-type': contentType } })
  return statusCode === 200 ? (data as Partial<T> | undefined) : undefined
}

/** Where a position of the phone lies on the map, as "longitude,latitude". */
export async function mapPoint({ latitude, longitude }: Point) {
  const answer = await ask<{ locations: string }>(
    '/v3/assistant/coordinate/convert',
    'application/x-www-form-urlencoded',
    { key: settings.map.convertKey, locations: `${longitude},${latitude}`, coordsys: 'gps' },
  )
  return answer?.locations || undefined
}

interface Geocoded {
  regeocode: {
    formatted_address: string
    /** an empty list where there are no street numbers */
    addressComponent?: { streetNumber?: { location?: string | [] } }
  }
}

/** The nearest street number to a point of the map, and the address there. */
export async function addressAt(location: string) {
  const answer = await ask<Geocoded>('/v3/geocode/regeo', 'application/json', {
    key: settings.map.geocodeKey,
    location,
    output: 'JSON',
  })
  const street = answer?.regeocode?.addressComponent?.streetNumber?.location
  return typeof street === 'string' && street
    ? { location: street, address: answer!.regeocode!.formatted_address }
    : undefined
}

/** The service writes the longitude first. */
export function pointOf(location: string) {
  const [longitude = '', latitude = ''] = location.split(',')
  return { latitude, longitude }
}
