import type { PunchLocation } from '../../src/common/request/endpoints/worklogApi.ts'

interface Point {
  latitude: number
  longitude: number
}

/** The map lies some hundred metres beside what phones say, so that a position used as it came shows. */
const shift: Point = { latitude: 0.0024, longitude: -0.0047 }

/** Where staff punch: two circles that overlap. */
const places: PunchLocation[] = [
  { lat: '30.2740', lng: '120.1160', scope: 300, address: '湖滨路18号羽桥实验学校' },
  { lat: '30.2740', lng: '120.1195', scope: 300, address: '湖滨路26号羽桥实验学校体育馆' },
]

/** The only street numbers that the map knows: in both circles, in the second only, and outside. */
const streets = [
  { latitude: 30.274, longitude: 120.1177, number: '20号' },
  { latitude: 30.274, longitude: 120.121, number: '30号' },
  { latitude: 30.274, longitude: 120.126, number: '88号' },
]
/** How far a street number reaches, in degrees. */
const REACH = 0.0012

const round = (degrees: number) => Math.round(degrees * 1e6) / 1e6

export function makeMap() {
  /** What a phone says at a street number. */
  const positionAt = ({ latitude, longitude }: Point): Point => ({
    latitude: round(latitude - shift.latitude),
    longitude: round(longitude - shift.longitude),
  })
  const [insideBoth, insideSecond, outside] = streets.map(positionAt) as [Point, Point, Point]

  return {
    places,
    /** Positions of a phone, to try the clock-in with. */
    positions: { insideBoth, insideSecond, outside },

    onMap: ({ latitude, longitude }: Point): Point => ({
      latitude: round(latitude + shift.latitude),
      longitude: round(longitude + shift.longitude),
    }),
    streetNear: (point: Point) =>
      streets.find(
        ({ latitude, longitude }) =>
          Math.abs(latitude - point.latitude) < REACH && Math.abs(longitude - point.longitude) < REACH,
      ),
  }
}
