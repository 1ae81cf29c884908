import { fullName } from '@/lib/people'
import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { holdsWork } from '../../accounts/users/openWork'
import { nowIso } from '../../core/clock'
import { runningVisit } from '../../core/context'
import { collection } from '../../core/records'
import type { StaffUser } from '../../core/staff'

/** Each terminal's way back to the acquirer. What stands at a merchant is kept by `terminalSerials`. */
export const inventorySerials = collection<Omit<TerminalSerialRecord, 'incidente' | 'comercio'>>(
  'qpl_inventario_series',
  { defaults: { estado: 'pendiente' } },
)

/** Taken from a merchant, and not yet in the warehouse. */
holdsWork('terminal por entregar', 'terminales por entregar', person =>
  inventorySerials.count({ tecnico_id: person, estado: 'atendida' }),
)

type Entry = ReturnType<typeof inventorySerials.findOrFail>

/** Of several entries with the same serial the one that is still on its way. */
export function entryOf(serie: string): Entry | undefined {
  const known = inventorySerials.where({ serie })
  return known.findLast(({ estado }) => estado !== 'devuelta') ?? known.at(-1)
}

/** How many terminals there are in each state, and what those are worth that weren't returned yet. */
export function inventoryFigures() {
  const all = inventorySerials.all()
  const por_estado: Record<string, number> = {}
  let valorizado = 0
  for (const { estado, valorizado: worth = 0 } of all) {
    por_estado[estado] = (por_estado[estado] ?? 0) + 1
    if (estado !== 'devuelta') valorizado += worth
  }
  return { total: all.length, por_estado, valorizado }
}

/** What its history tells of a terminal's new state. */
export function withStep(entry: Entry, before?: Partial<Entry>): Pick<Entry, 'historial'> {
  const { estado, historial = [], retirada_at, observaciones, numero_guia_despacho } = entry
  const person = runningVisit()?.user as Partial<StaffUser> | null | undefined
  const step = {
    estado,
    // What waited on a phone happened earlier.
    fecha: (estado === 'atendida' && retirada_at) || nowIso(),
    usuario: person?.nombre ? fullName({ nombre: person.nombre, apellido: person.apellido }) : null,
    observaciones: observaciones === before?.observaciones ? null : observaciones,
    numero_guia_despacho: estado === 'devuelta' ? numero_guia_despacho : null,
  }
  return { historial: [...historial, step] }
}

/** Whoever changes the state of a terminal, its history tells of it. */
inventorySerials.whenSaved(({ action, record, before }) => {
  const isTold = (record.historial?.length ?? 0) > (before?.historial?.length ?? 0)
  if (action === 'removed' || record.estado === before?.estado || isTold) return
  inventorySerials.update(record.id, withStep(record, before))
})
