/*
 * Turns an incident's stored states, dates, visit windows and address into the labels, badge
 * classes and map links that are shown for it. Labels and classes of states come from
 * `QPLEstados`, but the result of a closed incident, or the detail in its brackets, decides over
 * the state itself. Windows are judged by the moment they end, which `endOf` works out for
 * `isPastVisit`, `windowIsOver` and `siguienteFechaAgendamiento` alike. Nothing is stored here,
 * yet those three read the clock, so the same incident can give another answer later.
 */
import { isExists } from 'date-fns'
import { dateAs } from '@/lib/dates'
import { type DateInput, toDate } from '@/lib/format'
import { joined, nameOf } from '@/servicedesk/model/address'
import type { IncidentRecord, Location, VisitWindows, WindowNumber } from '@/servicedesk/model/incident'
import { WINDOW_NUMBERS } from '@/servicedesk/model/incident'
import { getEstadoBadgeClass, getEstadoLabel } from '@/servicedesk/model/QPLEstados'
import { SOLID_TONES, TONES, type ToneName } from '@/servicedesk/model/tones'

type Text = string | null | undefined
type Look = { class: string; label: string }
type Provider = { nombre?: Text; razon_social?: Text }

/** `En Proceso []` and `en_proceso` are the same state. */
const normalised = (state: Text) =>
  (state ?? '')
    .replace(/\s*\[\]$/, '')
    .toLowerCase()
    .replace(/\s+/g, '_')

export function formatEstadoIncidente(
  estado: Text,
  resultado?: Text,
  proveedor?: Provider | null,
  marcarTerreno = false,
): string {
  // Looks at the state alone: `terreno_con_exito` gets the tick when asked for, `cerrado` with
  // that value as its result does not.
  const mark = marcarTerreno && /^terreno_(con|sin)_exito$/.test(estado ?? '') ? ' ✓' : ''
  return stateLabel(estado, resultado, proveedor) + mark
}

function stateLabel(estado: Text, resultado: Text, proveedor: Provider | null | undefined): string {
  // A closed incident is named by how it ended: `cerrado` with `terreno_con_exito` reads "Terreno
  // Con Éxito".
  if (estado === 'cerrado' && resultado) {
    return resultado === 'proveedor_sin_exito' ? 'Proveedor Sin Éxito' : getEstadoLabel(resultado)
  }
  const state = normalised(estado)
  if (state === 'asignado_proveedor' && proveedor) {
    return `Asignado a ${proveedor.nombre || proveedor.razon_social || 'Proveedor'}`
  }
  return getEstadoLabel(state)
}

/**
 * A result missing from this map is painted as a success by `getEstadoIncidenteClase`, so a new
 * kind of failure needs an entry.
 */
const RESULT_TONES = new Map<string, ToneName>([
  ['sin_exito', 'error'],
  ['equipo_retirado_qpl', 'error'],
  ['irrecuperable', 'error'],
  ['incomunicable', 'error'],
  ['proveedor_sin_exito', 'error'],
  ['equipo_perdido_robado', 'violet'],
  ['no_recibio_equipo', 'rose'],
  ['terreno_sin_exito', 'rose'],
])

export function getEstadoIncidenteClase(estado: Text, resultado?: Text): string {
  const state = normalised(estado)
  if (state !== 'cerrado') return getEstadoBadgeClass(state)
  return TONES[RESULT_TONES.get(resultado ?? '') ?? 'success'].badge
}

const GOOD_END = /exitoso|éxito|completado/
/**
 * Overrules `GOOD_END`, whose words also occur inside these: "no exitoso" matches both. The two
 * expect text in lower case.
 */
const BAD_END = /sin éxito|sin exito|no exitoso/

/** A stored state with its detail: `cerrado [exitoso]`. */
export function parseEstadoConDetalle(stored: string): Look {
  // The brackets must hold at least one character. Where the pattern does not match, the defaults
  // take the whole text as the state, with no detail.
  const [, start = stored, inside = ''] = /^([^[]*)\[(.+)\]$/s.exec(stored) ?? []
  const base = start.trim()
  const detail = inside.trim()
  if (base === 'cerrado' && detail) {
    const words = detail.toLowerCase()
    const isGood = GOOD_END.test(words) && !BAD_END.test(words)
    return { label: `Cerrado - ${detail}`, class: SOLID_TONES[isGood ? 'success' : 'error'] }
  }
  return { label: joined([getEstadoLabel(base), detail], ' - '), class: getEstadoBadgeClass(base) }
}

/** "05/03/2025 14:30" */
export function formatFechaHora(value: DateInput): string {
  const date = toDate(value)
  if (!date) return '-'
  const two = (figure: number) => String(figure).padStart(2, '0')
  const day = `${two(date.getDate())}/${two(date.getMonth() + 1)}/${date.getFullYear()}`
  return `${day} ${two(date.getHours())}:${two(date.getMinutes())}`
}

/** "5 mar 2025" */
export function formatFechaCorta(value: DateInput): string {
  // The first argument is a sample of the wanted form, not a date to show.
  return dateAs('5 may 2025', value, { empty: '-' })
}

/**
 * Keys have no accents, and their order is the order in which a list of days is shown.
 */
const WEEKDAYS = new Map([
  ['lunes', 'Lu'],
  ['martes', 'Ma'],
  ['miercoles', 'Mi'],
  ['jueves', 'Ju'],
  ['viernes', 'Vi'],
  ['sabado', 'Sa'],
  ['domingo', 'Do'],
])

/** The day of a visit window: a date, weekdays, or what an agent wrote there. */
export function formatFechaAgendamiento(value: unknown): string {
  if (!value) return '-'
  try {
    return agreedDay(String(value).trim())
  } catch {
    return `Error: ${value}`
  }
}

/**
 * The order of the tests matters: brackets are cut off before commas are looked for, and text that
 * fits no form comes back unchanged.
 */
function agreedDay(text: string): string {
  if (text.includes('(')) return text.split('(')[0]!.split(' - ')[0]!.trim()
  if (text.includes(',')) {
    const named = text.split(',').map(word => word.trim().toLowerCase())
    // Walking through the week instead of the text sorts the days and drops repeats and unknown
    // words: "viernes, martes,lunes" gives "Lu - Ma - Vi".
    return [...WEEKDAYS].flatMap(([name, short]) => (named.includes(name) ? short : [])).join(' - ')
  }
  const weekday = WEEKDAYS.get(text.toLowerCase())
  if (weekday) return weekday
  // An empty part must become NaN, since `Number('')` is 0 and would pass for a figure.
  const [year, month, day] = text.split(/[-T]/).map(part => (part ? Number(part) : Number.NaN))
  if (!isNumber(year) || !isNumber(month) || !isNumber(day)) return text
  // `Date` would silently roll 31 February over into March. Months count from 0 here.
  if (!isExists(year, month - 1, day)) return `Fecha inválida: ${text}`
  return dateAs('5/5/2025', new Date(year, month - 1, day))
}

const isNumber = (part: number | undefined): part is number => part !== undefined && !Number.isNaN(part)

/** When a visit agreed for a day is over; never for weekdays, which come again. */
function endOf(day: Text, until: Text): number {
  // Only the start has to be a date, so a time may follow it. Weekdays find no match and end at
  // infinity.
  const date = /^\d{4}-\d\d-\d\d/.exec(day ?? '')?.[0]
  // Seconds are cut off: "13:00:00" becomes "13:00". Without an hour the visit lasts until 23:59.
  return toDate(date && `${date}T${until?.slice(0, 5) || '23:59'}`)?.getTime() ?? Number.POSITIVE_INFINITY
}

export const isPastVisit = (day: Text, until: Text): boolean => endOf(day, until) < Date.now()

const endOfWindow = (incidente: VisitWindows, window: WindowNumber) =>
  endOf(incidente[`fecha_agendamiento_${window}`], incidente[`hora_fin_${window}`])

export const windowIsOver = (incidente: VisitWindows, window: WindowNumber): boolean =>
  endOfWindow(incidente, window) < Date.now()

/**
 * The visit window to fill next. With none free it is the one that has been over the longest; with all of them still to
 * come, the current one or the last.
 */
export function siguienteFechaAgendamiento(incidente: VisitWindows, actual?: string): string {
  const isFree = (window: WindowNumber) => !incidente[`fecha_agendamiento_${window}`]
  // Searches only after the current window: with 2 current and 3 taken the answer is 4, even if 1
  // is free.
  const next = WINDOW_NUMBERS.find(window => window > Number(actual ?? 0) && isFree(window))
  if (next) return String(next)
  // Keeping only windows that are over also keeps infinite ends out of the subtraction, where they
  // would give NaN.
  const [past] = WINDOW_NUMBERS.filter(
    window => String(window) !== actual && windowIsOver(incidente, window),
  ).sort((one, other) => endOfWindow(incidente, one) - endOfWindow(incidente, other))
  return past ? String(past) : (actual ?? '4')
}

/** The merchant on the map, or the way there. */
export function buildMapsLink(
  incidente: Location & Partial<Pick<IncidentRecord, 'id'>>,
  navegar = false,
): string {
  // Confirmed parts win over received ones. A commune given as plain text is passed over for the
  // city.
  const { direccion_validada, numero_validado, dir_concat, comuna, ciudad } = incidente
  const address = joined([
    direccion_validada ? joined([direccion_validada, numero_validado], ' ') : dir_concat,
    incidente.comuna_validada || (typeof comuna === 'object' && comuna?.nombre) || ciudad,
    incidente.region_validada || nameOf(incidente.region),
    'Chile',
  ])
  // Encoded so that an `&` or `#` in an address cannot end the parameter early.
  const place = encodeURIComponent(address)
  return navegar
    ? `https://www.google.com/maps/dir/?api=1&destination=${place}`
    : `https://www.google.com/maps?q=${place}&z=16&output=embed`
}
