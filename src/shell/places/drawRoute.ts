/// <reference types="google.maps" />
import { type Coordinates, DEFAULT_MAP_OPTIONS } from '@/shell/places/googleMaps'
import { legText, type OptimisedRoute, pointOf, type RouteStop } from '@/shell/places/optimisedRoute'

/**
 * The loaded namespace is passed from function to function, so the code here reads no global
 * google at run time.
 */
type Maps = typeof google.maps

const LINE = { strokeColor: '#4285F4', strokeWeight: 5 }
const START_ICON = 'https://maps.google.com/mapfiles/ms/icons/green-dot.png'
/**
 * Pixels that fitBounds keeps free around the route.
 */
const MARGIN = 50

/** Draws a route on a new map. What it answers takes everything off again. */
export function drawRoute(
  maps: Maps,
  container: HTMLElement,
  route: OptimisedRoute,
  origin: Coordinates | undefined,
): () => void {
  // Centre and zoom are only a beginning: fitting the bounds or showing directions moves the view
  // afterwards.
  const map = new maps.Map(container, {
    zoom: 12,
    center: origin ?? DEFAULT_MAP_OPTIONS.center,
    mapTypeControl: false,
    streetViewControl: false,
  })
  // A route with its own line is drawn without a request. A missing or empty polyline leads to the
  // directions service.
  const marks = route.polyline
    ? drawLine(maps, map, route, route.polyline, origin)
    : askForWay(maps, map, route, origin)
  return () => {
    // Line, markers and directions renderer all come off with setMap(null), which is why Mark asks
    // for nothing more.
    for (const mark of marks) mark.setMap(null)
  }
}

type Mark = { setMap: (map: null) => void }

function drawLine(
  maps: Maps,
  map: google.maps.Map,
  { stops, legs }: OptimisedRoute,
  polyline: string,
  origin: Coordinates | undefined,
): Mark[] {
  // decodePath belongs to the geometry library, which has to be loaded by now; RouteMap imports it
  // before it calls drawRoute.
  const path = maps.geometry.encoding.decodePath(polyline)
  const line = new maps.Polyline({ map, path, ...LINE, strokeOpacity: 0.8 })
  // The view is fitted to the origin and the line. Stops are not counted, so one that lies far off
  // the line may fall outside.
  const bounds = new maps.LatLngBounds()
  if (origin) bounds.extend(origin)
  for (const point of path) bounds.extend(point)
  map.fitBounds(bounds, MARGIN)

  const start = origin && startMark(maps, map, origin, 'Tu ubicación (Inicio)')
  // One window serves all stops, so opening it at one marker takes it away from the former.
  const info = new maps.InfoWindow()
  // A stop without a point gets no marker but keeps its number: if the second of three has none,
  // the map shows 1 and 3.
  const marks = stops.flatMap((stop, index) => {
    const position = pointOf(stop)
    if (!position) return []
    // Measured against the whole list: if the last stop has no point, no other marker turns red in
    // its place.
    const isLast = index === stops.length - 1
    const title = stop.name || stop.direccion
    const mark = new maps.Marker({
      map,
      position,
      title: title ? `${index + 1}. ${title}` : undefined,
      label: { text: String(index + 1), color: 'white', fontWeight: 'bold', fontSize: '12px' },
      icon: {
        path: maps.SymbolPath.CIRCLE,
        scale: 16,
        fillColor: isLast ? '#EF4444' : '#3B82F6',
        fillOpacity: 1,
        strokeColor: 'white',
        strokeWeight: 2,
      },
    })
    mark.addListener('click', () => {
      // The card is built on each click. The leg at the same index goes with the stop, so the
      // first leg stands on card 1; without legs that line is left out.
      info.setContent(stopCard(stop, index, legs?.[index] && legText(legs[index], index), isLast))
      info.open({ map, anchor: mark })
    })
    return mark
  })
  return [line, ...marks, ...(start ? [start] : [])]
}

const startMark = (maps: Maps, map: google.maps.Map, position: Coordinates, title: string) =>
  new maps.Marker({ map, position, title, icon: START_ICON, zIndex: 100 })

/** Names and addresses come from imports and chats: they stand there as text. */
function stopCard(stop: RouteStop, index: number, leg: string | undefined, isLast: boolean): HTMLElement {
  const card = document.createElement('div')
  // The window is white in the dark theme too.
  card.className = 'max-w-60 text-slate-900'
  card.append(
    line(`${index + 1}. ${stop.name || stop.number || ''}`, 'font-semibold'),
    line(stop.direccion, 'text-slate-500 text-xs'),
  )
  if (leg) card.append(line(leg, 'mt-1 text-xs'))
  if (isLast)
    card.append(line('DESTINO FINAL', 'mt-1 inline-block rounded-sm bg-red-700 px-1.5 text-white text-xs'))
  return card
}

function line(text: string, className: string): HTMLElement {
  const element = document.createElement('p')
  element.className = className
  element.textContent = text
  return element
}

/** Without a line of its own the route is asked from the maps service, in the same order. */
function askForWay(
  maps: Maps,
  map: google.maps.Map,
  { stops, mode }: OptimisedRoute,
  origin: Coordinates | undefined,
): Mark[] {
  const renderer = new maps.DirectionsRenderer({ map, polylineOptions: LINE })
  // Directions need a starting point. Without one the map stays without a route, and the renderer
  // is still returned so that it can be taken off.
  if (!origin) return [renderer]
  // The service also accepts an address as text, so a stop without coordinates can still be part
  // of the way.
  const places = stops.map(stop => pointOf(stop) ?? stop.direccion)
  // At least one stop is needed, as the last becomes the destination. With stops A, B and C the
  // way leads from the origin through A and B to C, and optimizeWaypoints stays off to keep that
  // order.
  const answer: unknown = new maps.DirectionsService().route(
    {
      origin,
      destination: places.at(-1)!,
      waypoints: places.slice(0, -1).map(location => ({ location, stopover: true })),
      optimizeWaypoints: false,
      travelMode: travelModeOf(maps, mode),
    },
    (result, status) => {
      if (status === 'OK') renderer.setDirections(result)
    },
  )
  // A refused question may also come back as a failed promise; the map then stands without a route.
  Promise.resolve(answer).catch(() => undefined)
  return [renderer, startMark(maps, map, origin, 'Tu ubicación')]
}

/**
 * Every mode other than "walking" and "bicycling" counts as driving, an unknown one included.
 */
function travelModeOf({ TravelMode }: Maps, mode: string): google.maps.TravelMode {
  if (mode === 'walking') return TravelMode.WALKING
  return mode === 'bicycling' ? TravelMode.BICYCLING : TravelMode.DRIVING
}
