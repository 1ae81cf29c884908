import { fullName } from '@/lib/people'
import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { nowIso } from '../../core/clock'
import { runningVisit } from '../../core/context'
import { collection } from '../../core/records'
import type { StaffUser } from '../../core/staff'

/** Each terminal's way back to the acquirer. What stands at a merchant is kept by `terminalSerials`. */
export const inventorySerials = collection<Omit<TerminalSerialRecord, 'incidente' | 'comercio'>>(
  'qpl_inventario_series',
  { defaults: { estado: 'pendiente' } },
)

/** Whoever changes the state of a terminal, its history tells of it. */
inventorySerials.whenSaved(({ action, record, before }) => {
  const { id, estado, historial = [], retirada_at, observaciones, numero_guia_despacho } = record
  if (action === 'removed' || estado === before?.estado) return
  const person = runningVisit()?.user as Partial<StaffUser> | null | undefined
  const step = {
    estado,
    // What waited on a phone happened earlier.
    fecha: (estado === 'atendida' && retirada_at) || nowIso(),
    usuario: person?.nombre ? fullName({ nombre: person.nombre, apellido: person.apellido }) : null,
    observaciones: observaciones === before?.observaciones ? null : observaciones,
    numero_guia_despacho: estado === 'devuelta' ? numero_guia_despacho : null,
  }
  inventorySerials.update(id, { historial: [...historial, step] })
})
