import { cities, communes, countries, regions } from '../../accounts/geography/records'
import { fold } from '../../core/text'
import { COMMON_STREETS, STREETS } from './streets'

type Point = { lat: number; lng: number }
type Place = Point & { text: string; isStreet: boolean; words: string }

/** As a geocoder gives them: some with their position, some only with an identifier to ask for it. */
type Suggestion = { display_name: string; place_id: string; lat: number | null; lng: number | null }

const MOST = 6

export function searchAddresses(query: string): Suggestion[] {
  const { words, number } = read(query)
  if (!words.length) return []
  const ranked = places()
    .filter(place => words.every(word => place.words.includes(` ${word}`)))
    .sort((a, b) => a.words.indexOf(` ${words[0]}`) - b.words.indexOf(` ${words[0]}`))
  return ranked.slice(0, MOST).map(place => suggestionOf(place, number))
}

/** The address behind an identifier that `searchAddresses` gave out. */
export function resolvePlace(placeId: string): (Point & { display_name: string }) | undefined {
  const [text, number = ''] = Buffer.from(placeId, 'base64url').toString().split('|')
  const place = places().find(other => other.text === text)
  return place && { display_name: nameOf(place, number), ...pointAt(place, number) }
}

const NEAR_KM = 25

/** The address nearest to a position, where there is one to speak of. */
export function addressNear(point: Point): string | undefined {
  const [nearest] = places()
    .map(place => ({ place, distance: distanceKm(place, point) }))
    .sort((a, b) => a.distance - b.distance)
  if (!nearest || nearest.distance > NEAR_KM) return undefined
  const number = nearest.place.isStreet ? String(100 + (Math.round(nearest.distance * 1000) % 4900)) : ''
  return nameOf(nearest.place, number)
}

export function distanceKm(a: Point, b: Point): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const half = (angle: number) => Math.sin(radians(angle) / 2) ** 2
  const chord =
    half(b.lat - a.lat) + Math.cos(radians(a.lat)) * Math.cos(radians(b.lat)) * half(b.lng - a.lng)
  return 2 * 6371 * Math.asin(Math.sqrt(chord))
}

/** `Av. O'Higgins, Talca` → `av ohiggins talca` */
const simple = (text: string) =>
  fold(text)
    .replaceAll("'", '')
    .replace(/[\s,.#]+/g, ' ')

/** What follows these names a door inside the house. */
const INNER_DOOR = /\b(local|depto|departamento|oficina|of|piso) \w+/g

/** `Irarrazaval 2401, local 5, Ñuñoa` asks for words in any order, and for a house number. */
function read(query: string): { words: string[]; number: string } {
  const parts = simple(query)
    .replace(INNER_DOOR, '')
    .split(' ')
    .filter(part => part && part !== 'chile')
  const number = parts.find((part, index) => index > 0 && /^\d{1,5}$/.test(part)) ?? ''
  return { words: parts.filter(part => part !== number), number }
}

/** Streets with their town, and the towns themselves. */
function places(): Place[] {
  const known = STREETS.map(street => {
    // People write the city where the address has its commune.
    const region = regions.find(communes.first({ nombre: street.area })?.region_id)?.nombre
    return place(`${street.name}, ${street.area}`, street, true, region)
  })
  const towns = cities
    .where(({ lat }) => lat !== undefined)
    .flatMap(city => {
      const region = regions.find(city.id_region)?.nombre
      const country = countries.find(city.id_pais)?.nombre_pais
      const name = `${city.nombre_ciudad}, ${region}, ${country}`
      const center = { lat: city.lat!, lng: city.lng! }
      return [
        place(name, center, false),
        ...COMMON_STREETS.map(street => place(`${street}, ${city.nombre_ciudad}`, center, true)),
      ]
    })
  return [...known, ...towns]
}

const place = (text: string, { lat, lng }: Point, isStreet: boolean, alsoFoundBy = ''): Place => ({
  text,
  lat,
  lng,
  isStreet,
  words: ` ${simple(`${text} ${alsoFoundBy}`)}`,
})

/** `Av. Irarrázaval 2401, Ñuñoa, Chile` */
function nameOf({ text, isStreet }: Place, number: string): string {
  if (!isStreet) return text
  const [street, ...rest] = text.split(', ')
  return [`${street} ${number}`.trim(), ...rest, 'Chile'].join(', ')
}

/** House numbers spread along the street, 100 to a block. */
function pointAt({ lat, lng }: Point, number: string): Point {
  const blocks = (Number(number) % 2000) / 100
  return { lat: round(lat + blocks * 0.0002), lng: round(lng + blocks * 0.0009) }
}

const round = (degrees: number) => Math.round(degrees * 1e6) / 1e6

function suggestionOf(found: Place, number: string): Suggestion {
  const isKnown = !found.isStreet || STREETS.some(({ name, area }) => `${name}, ${area}` === found.text)
  return {
    display_name: nameOf(found, number),
    place_id: Buffer.from(`${found.text}|${number}`).toString('base64url'),
    ...(isKnown ? pointAt(found, number) : { lat: null, lng: null }),
  }
}
