/*
 * Supplies the actions for reassigning and unassigning a technician, together with the dialog that
 * the caller has to render for reassigning to work. Reassigning only opens the dialog for a row;
 * unassigning asks first and then writes, whether it is started from the board or from within the
 * dialog.
 */
import { type ReactNode, useState } from 'react'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AsignarTecnicoShowModal } from '@/servicedesk/incidents/assignment/AsignarTecnicoShowModal'
import type { StaffChoice } from '@/servicedesk/incidents/page/people'
import { isClosed } from '@/servicedesk/model/stateChange'
import { type BoardRow, technicianOf } from '@/servicedesk/terreno/boardRow'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'

export type TechnicianChange = { reassign: (row: BoardRow) => void; unassign: (row: BoardRow) => void }

/** Gives an incident to another technician, or takes it from the one who has it. */
export function useTechnicianChange(technicians: StaffChoice[]): {
  /** Nothing for people who may only look. */
  change?: TechnicianChange
  dialog: ReactNode
} {
  const user = useUser()
  // Closing keeps the row and only lowers `open`, so the dialog stays mounted with its content
  // instead of vanishing at once.
  const [{ row, open }, setDialog] = useState<{ row?: BoardRow; open: boolean }>({ open: false })
  // Both the permission and the route are needed. The 1 merely fills the route's parameter, as
  // only its existence matters here.
  const mayChange =
    can(user, 'editar incidentes') &&
    Boolean(routeIfKnown('qpl.incidentes.asignar-tecnico', { incidente: 1 }))

  const unassign = async (row: BoardRow) => {
    const isSure = await ask({
      title: '¿Quitar el técnico?',
      description: `${technicianOf(row) || 'El técnico'} dejará de ver el incidente ${row.incidente}.`,
      confirmText: 'Desasignar',
      variant: 'destructive',
    })
    // Declining ends it here, before anything is sent.
    if (!isSure) return
    await write(
      'POST',
      route('qpl.incidentes.desasignar-tecnico', row.id),
      {},
      {
        preserveScroll: true,
        queuedAs: { title: `Desasignar técnico de ${row.incidente}` },
      },
    )
  }

  return {
    change: mayChange ? { reassign: row => setDialog({ row, open: true }), unassign } : undefined,
    dialog: row && (
      <AsignarTecnicoShowModal
        key={row.id}
        isOpen={open}
        onClose={() => setDialog({ row, open: false })}
        incidente={row}
        agentes={technicians}
        ticketCerrado={isClosed(row)}
        onDesasignar={() => void unassign(row)}
      />
    ),
  }
}
