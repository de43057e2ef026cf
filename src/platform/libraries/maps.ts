import { circle, divIcon, latLngBounds, map, marker, point, tileLayer } from 'leaflet'
import 'leaflet/dist/leaflet.css'

type Amount = number | string
interface MapPoint {
  latitude: Amount
  longitude: Amount
}
export interface MapMarker extends MapPoint {
  label: string
  /** the first one that can be shown */
  pictures: string[]
  /** a person, who looks different from a place */
  person?: boolean
  /** metres around it that belong to it */
  scope?: Amount
}

const FARTHEST = 11
const NEAREST = 16
const SIZE = 40

/** Draws markers around the centre, as near as all of them can be seen. Nobody can move the map. */
export function drawMap(
  box: HTMLElement,
  { latitude, longitude }: MapPoint,
  markers: MapMarker[],
  tiles: string,
) {
  const [lat, lng] = [Number(latitude), Number(longitude)]
  const view = map(box, {
    attributionControl: false,
    boxZoom: false,
    doubleClickZoom: false,
    dragging: false,
    fadeAnimation: false,
    keyboard: false,
    scrollWheelZoom: false,
    touchZoom: false,
    zoomAnimation: false,
    zoomControl: false,
    zoomSnap: 0,
  }).setView([lat, lng], FARTHEST)

  const corners = markers.flatMap((at): [number, number][] => [
    [Number(at.latitude), Number(at.longitude)],
    [2 * lat - Number(at.latitude), 2 * lng - Number(at.longitude)],
  ])
  const zoom = view.getBoundsZoom(latLngBounds(corners).pad(0.25))
  view.setView([lat, lng], Math.max(FARTHEST, Math.min(NEAREST, zoom)))

  if (tiles) tileLayer(tiles).addTo(view)
  for (const [index, { latitude, longitude, label, pictures, person, scope }] of markers.entries()) {
    const at: [number, number] = [Number(latitude), Number(longitude)]
    if (scope) circle(at, { radius: Number(scope), className: 'scope', interactive: false }).addTo(view)
    const picture = document.createElement('div')
    picture.style.backgroundImage = pictures.map((address) => `url(${JSON.stringify(address)})`).join()
    const icon = divIcon({
      html: picture,
      className: person ? 'marker person' : 'marker',
      iconSize: point(SIZE, SIZE),
      iconAnchor: point(SIZE / 2, SIZE),
    })
    const isAbove = person || index % 2 === 0
    const text = document.createElement('span')
    text.textContent = label
    marker(at, { icon, interactive: false, keyboard: false, zIndexOffset: person ? 1000 : 0 })
      .addTo(view)
      .bindTooltip(text, {
        permanent: true,
        // Those of neighbours stay apart.
        direction: isAbove ? 'top' : 'bottom',
        offset: point(0, isAbove ? -SIZE : 0),
        className: person ? 'label person' : 'label',
      })
  }
  return view
}
