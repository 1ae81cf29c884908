/*
 * Reduces incidents to field cases: those with a visit, a technician or a provider's ticket, each
 * with one day, one result, a place and whoever it is credited to. allCases keeps the reduced list
 * for as long as the incident list stays the same object, and casesOf cuts a period out of it. The
 * remaining functions count such cases or turn them into rates and mean hours, and expect a list
 * that is already filtered.
 */
import { countsAsClosed } from '@/servicedesk/model/closedStates'
import { WINDOW_NUMBERS } from '@/servicedesk/model/incident'
import { localDay } from '../../core/days'
import { personName } from '../../core/staff'
import { categoryOf, communeOf, type Incident, incidents, regionOf, type Visit } from '../incidents/records'
import { providers, providerTickets } from '../tickets/records'
import { type Ending, resultOf } from '../visit/resultOf'
import { isWithin, type Period } from './period'

/** An incident that somebody was sent to, as it stands after its last visit. */
export type FieldCase = {
  incident: Incident
  visit?: Visit
  /** On which it ended; else the one agreed, or when it was given to its technician. */
  day: string
  /**
   * 'coordinado' stands for an incident that is still open, even if it has had a visit.
   */
  result: Ending | 'coordinado'
  region: string
  commune: string
  category: string
  /** Providers' people have none. */
  technician?: number
}

/**
 * Keyed by the list object itself. When the records give a new list, the old cases can be
 * collected along with the old list.
 */
const known = new WeakMap<readonly Incident[], FieldCase[]>()

/** The records are one list until they change: each tab of a dashboard asks for the same. */
function allCases(): FieldCase[] {
  const list = incidents.all()
  const cases = known.get(list) ?? makeCases(list)
  known.set(list, cases)
  return cases
}

function makeCases(list: readonly Incident[]): FieldCase[] {
  const subcontracted = new Set(providers.all().flatMap(({ usuarios }) => usuarios))
  const handedOver = new Set(providerTickets.all().map(({ qpl_incidente_id }) => qpl_incidente_id))
  return list.flatMap(incident => {
    // The latest visit decides. Without visits this is undefined, and a technician or a provider's
    // ticket must show that somebody was sent.
    const visit = incident.historial_visitas.visitas.at(-1)
    if (!visit && !incident.tecnico_qpl_id && !handedOver.has(incident.id)) return []
    const isOpen = !countsAsClosed(incident.estado)
    const result = isOpen ? 'coordinado' : resultOf(incident, visit)
    // The desk ended it before anybody went.
    if (!result) return []
    const ended = visit?.fecha_cierre ?? incident.fecha_cierre
    const [closer, assigned] = [visit?.cerrado_por_id, incident.tecnico_qpl_id]
    // While a case is open it belongs to whoever is assigned, and afterwards to whoever closed the
    // visit. Assigned to 7 and closed by 9, it counts for 7 if it's open and for 9 once closed.
    // The other one fills in when the first is missing.
    const person = (isOpen ? (assigned ?? closer) : (closer ?? assigned)) ?? undefined
    return {
      incident,
      visit,
      day: !isOpen && ended ? localDay(ended) : agreedDay(incident),
      result,
      region: regionOf(incident) || 'Sin región',
      commune: communeOf(incident) || 'Sin comuna',
      category: categoryOf(incident),
      technician: person && !subcontracted.has(person) ? person : undefined,
    }
  })
}

function agreedDay(incident: Incident): string {
  // Takes the date at the start of each agreed window and skips windows without one. The last
  // window with a date wins; without any, the assignment or the creation of the incident decides.
  const days = WINDOW_NUMBERS.flatMap(
    number => /^\d{4}-\d\d-\d\d/.exec(incident[`fecha_agendamiento_${number}`] ?? '') ?? [],
  )
  return days.at(-1) ?? localDay(incident.fecha_asignacion_tecnico || incident.created_at || 0)
}

export const casesOf = (period: Period): FieldCase[] => allCases().filter(({ day }) => isWithin(period, day))

export const countResults = (cases: FieldCase[]) => ({
  total: cases.length,
  exitosos: cases.filter(({ result }) => result === 'exitoso').length,
  sin_exito: cases.filter(({ result }) => result === 'sin_exito').length,
  coordinados: cases.filter(({ result }) => result === 'coordinado').length,
})

/** One decimal: 12.5 */
export const percent = (part: number, whole: number): number =>
  whole > 0 ? Math.round((part / whole) * 1000) / 10 : 0

/**
 * Cases still open are left out of the divisor: 3 successes, 1 failure and 6 open cases give 75.
 * With nothing ended it's 0.
 */
export function effectiveness(cases: FieldCase[]): number {
  const { exitosos, sin_exito } = countResults(cases)
  return percent(exitosos, exitosos + sin_exito)
}

const HOUR = 3_600_000

/** From the day on which somebody got the case to the end of its visit. */
export function averageHours(cases: FieldCase[]): number | null {
  const waits = cases.flatMap(({ visit, result, incident }) => {
    // A missing date parses to NaN, and comparisons with NaN are false, so such a case drops out,
    // as does one that ended before it was assigned.
    const since = Date.parse(incident.fecha_asignacion_tecnico || incident.created_at || '')
    const until = Date.parse(visit?.fecha_cierre ?? '')
    return result !== 'coordinado' && until >= since ? [(until - since) / HOUR] : []
  })
  // Null keeps "nothing to measure" apart from a mean of zero hours. Otherwise the mean has one
  // decimal: waits of 2 and 3 hours give 2.5.
  if (waits.length === 0) return null
  return Math.round((waits.reduce((sum, wait) => sum + wait, 0) / waits.length) * 10) / 10
}

const PROVIDERS = 'Proveedores'

/**
 * An id whose person has no known name still gets a label of its own, such as "Técnico 7", and
 * isn't mixed up with the providers.
 */
export const technicianName = (id: number | undefined): string =>
  id === undefined ? PROVIDERS : (personName(id) ?? `Técnico ${id}`)
