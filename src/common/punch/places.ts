import type { PunchLocation } from '@/common/request/endpoints/worklogApi'
import type { Id } from '@/common/types'

const EARTH_RADIUS = 6378137

/** Whole metres between two points given in degrees. */
export function calculateDistance(
  latitude1: number,
  longitude1: number,
  latitude2: number,
  longitude2: number,
) {
  const [lat1, lng1, lat2, lng2] = [latitude1, longitude1, latitude2, longitude2].map(
    (degrees) => (degrees * Math.PI) / 180,
  ) as [number, number, number, number]
  const half =
    Math.sin((lat1 - lat2) / 2) ** 2 + Math.cos(lat1) * Math.cos(lat2) * Math.sin((lng1 - lng2) / 2) ** 2
  return Math.trunc(2 * Math.asin(Math.sqrt(half)) * EARTH_RADIUS)
}

/** The place in which somebody stands; of several, the last. */
export const placeAround = (
  { latitude, longitude }: { latitude: Id; longitude: Id },
  places: PunchLocation[] | null | undefined,
) =>
  places
    ?.filter(
      ({ lat, lng, scope }) =>
        calculateDistance(Number(latitude), Number(longitude), Number(lat), Number(lng)) <= Number(scope),
    )
    .at(-1)
