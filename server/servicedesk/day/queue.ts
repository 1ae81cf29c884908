/*
 * Serves a technician's day: shows its entries, stores their order and takes entries out. An entry
 * holds only a kind and a record id, so its technician, its state and the row to show are looked
 * up in incidents, tickets or tasks on every request. entriesOf gives the page, the reordering and
 * the clearing the same ordered list, and isClosed tells which of its entries are done.
 */
import type { WorkQueueItem } from '@/servicedesk/technician/day/workQueueItem'
import { back, page } from '../../core/replies'
import { del, get, post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { transaction } from '../../core/transaction'
import { integer, list, required, validate } from '../../core/validation'
import { incidents, stageOf } from '../incidents/records'
import { MAY } from '../permissions'
import { fieldTasks, taskIsOpen } from '../tasks/fieldTasks'
import { providerTickets } from '../tickets/records'
import { type DayEntry, dayEntries, ticketIsOver, workRow } from './workList'

const DAY = [MAY.work, MAY.seeDay]

/**
 * Infinity puts entries without a place at the end. Two of them can't be subtracted, as that gives
 * NaN, so entriesOf tests for equal places first and then goes by id.
 */
const placeOf = ({ orden = Number.POSITIVE_INFINITY }: DayEntry) => orden

/** The technician's entries in their order. What was given to somebody else since is no longer his to visit. */
export const entriesOf = ({ id }: StaffUser) =>
  dayEntries
    .where(entry => entry.tecnico_id === id && technicianOf(entry) === id)
    .sort((one, other) =>
      placeOf(one) === placeOf(other) ? one.id - other.id : placeOf(one) - placeOf(other),
    )

/**
 * A record that is gone gives undefined, which equals no user's id, so entriesOf drops its entry
 * as it does one that was handed over.
 */
function technicianOf({ tipo, registro_id }: DayEntry): number | null | undefined {
  if (tipo === 'incidente') return incidents.find(registro_id)?.tecnico_qpl_id
  return (tipo === 'ticket' ? providerTickets : fieldTasks).find(registro_id)?.tecnico_id
}

/**
 * Expects the record to exist. Entries from entriesOf meet this, because technicianOf has just
 * found their records.
 */
export function isClosed({ tipo, registro_id }: DayEntry): boolean {
  if (tipo === 'incidente') return stageOf(incidents.findOrFail(registro_id)) === 'cerrado'
  if (tipo === 'tarea') return !taskIsOpen(fieldTasks.findOrFail(registro_id))
  return ticketIsOver(providerTickets.findOrFail(registro_id))
}

/**
 * A ticket or task can outlive its incident. Its entry then goes out with null as data but keeps
 * its id, by which it can still be removed.
 */
function itemOf(entry: DayEntry): WorkQueueItem {
  const row = workRow(entry.tipo, entry.registro_id)
  return { jornada_id: entry.id, data: row ? { ...row, cerrado: isClosed(entry) } : null }
}

export default [
  get('qpl.mi-panel.mi-jornada.index', { permission: DAY }, ({ user }) =>
    page('servicedesk/technician/day/MiJornada', { items: entriesOf(user).map(itemOf) }),
  ),

  post('qpl.mi-panel.mi-jornada.reordenar', { permission: DAY }, ({ user }) => {
    const { orden } = validate({ orden: [required, list], 'orden.*': [integer] })
    // One transaction for all places, since an order written halfway would mix old places with new
    // ones. The loop runs over the user's own entries, so ids of anybody else's in the sent list
    // have no effect.
    transaction(() => {
      for (const { id, orden: place } of entriesOf(user)) {
        // The position in the sent list becomes the place: with 12, 7, 9 entry 7 gets 1. An
        // unchanged place isn't written again.
        const next = orden.indexOf(id)
        // An entry that joined the day meanwhile stays at its end.
        if (next !== -1 && next !== place) dayEntries.update(id, { orden: next })
      }
    })
    return { success: true }
  }),

  del('qpl.mi-panel.mi-jornada.quitar', { path: '{jornada}', permission: DAY }, ({ user, params }) => {
    const entry = dayEntries.find(params.jornada)
    // Asks whose day the entry is in, not who has the record now, so an entry whose work was
    // handed over can still be taken out. An unknown or foreign id changes nothing and gets the
    // same answer.
    if (entry?.tecnico_id === user.id) dayEntries.remove(entry.id)
    return back()
  }),

  post('qpl.mi-panel.mi-jornada.limpiar', { permission: DAY }, ({ user }) => {
    transaction(() => {
      for (const entry of entriesOf(user)) if (isClosed(entry)) dayEntries.remove(entry.id)
    })
    return back()
  }),
]
