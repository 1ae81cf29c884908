import { type VisitWindows, WINDOW_NUMBERS, type WindowNumber } from '@/servicedesk/model/incident'
import { nowIso } from '../../core/clock'
import { momentOf } from '../../core/days'
import type { Incident } from './records'

/** A day, or weekdays, and the hours at which the merchant can be visited. */
type Slot = { fecha: string; hora_inicio?: string | null; hora_fin?: string | null }

const windowOf = (number: WindowNumber, slot: Slot): VisitWindows => ({
  [`fecha_agendamiento_${number}`]: slot.fecha,
  [`hora_inicio_${number}`]: slot.hora_inicio ?? null,
  [`hora_fin_${number}`]: slot.hora_fin ?? null,
})

const slotIn = (windows: VisitWindows, number: WindowNumber): Slot => ({
  fecha: windows[`fecha_agendamiento_${number}`]!,
  hora_inicio: windows[`hora_inicio_${number}`],
  hora_fin: windows[`hora_fin_${number}`],
})

/** Weekdays come again. */
export function isOver(windows: VisitWindows, number: WindowNumber): boolean {
  const day = /^\d{4}-\d\d-\d\d/.exec(windows[`fecha_agendamiento_${number}`] ?? '')?.[0]
  return day !== undefined && momentOf(day, windows[`hora_fin_${number}`] || '23:59') < nowIso()
}

/**
 * What agreeing a visit makes of an incident's four windows. Lists, calendars and alerts go by the last of them: where
 * the new one takes the place of one that is over, those after it move up.
 */
export function agreedIn(incident: Incident, wanted: WindowNumber, slot: Slot) {
  const later = WINDOW_NUMBERS.filter(
    number => number > wanted && incident[`fecha_agendamiento_${number}`] && isOver(incident, wanted),
  )
  const places = [wanted, ...later]
  const confirmed = places.indexOf(incident.horario_confirmado as WindowNumber)
  const windows: Partial<Incident> = {
    ...(later.length && confirmed >= 0 && { horario_confirmado: places[confirmed - 1] ?? null }),
    ...movedUp(incident, places, slot),
  }
  return { number: places.at(-1)!, windows }
}

/** The slot stands in the last of these places, and what stood behind the first one moves up. */
function movedUp(incident: Incident, places: WindowNumber[], slot: Slot): VisitWindows {
  const slots = [...places.slice(1).map(number => slotIn(incident, number)), slot]
  return Object.assign({}, ...places.map((number, index) => windowOf(number, slots[index]!)))
}

/** Of the times that were offered somebody has chosen this one: it counts as the last agreed. */
export function chosenIn(incident: Incident, chosen: WindowNumber): Partial<Incident> {
  const places = WINDOW_NUMBERS.filter(number => number >= chosen && incident[`fecha_agendamiento_${number}`])
  return { ...movedUp(incident, places, slotIn(incident, chosen)), horario_confirmado: places.at(-1) }
}
