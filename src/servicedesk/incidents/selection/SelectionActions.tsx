/*
 * Shows the bar for the chosen incidents and decides which of its actions this user gets:
 * permissions, the connection and the WhatsApp flag turn into handlers that are either passed or
 * undefined. Deleting and marking write straight from here over the current selection, while the
 * other actions open a dialog that works on a copy of the ids. Both ways hand their outcome to
 * leftOut, but only the direct writes clear the selection afterwards.
 */
import { useState } from 'react'
import { can, tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useIncidentExports } from '@/servicedesk/exports/useIncidentExports'
import type { Agente, Tecnico } from '@/servicedesk/incidents/list/people'
import type { BulkDialog } from '@/servicedesk/incidents/selection/BulkActionsModals'
import { deleteIncidents, markRendido } from '@/servicedesk/incidents/selection/bulkWrites'
import { IncidentSelection } from '@/servicedesk/incidents/selection/IncidentSelection'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { useLeftOut } from '@/shell/lists/useLeftOut'
import type { useMatchingSelection } from '@/shell/lists/useMatchingSelection'
import { onDemand } from '@/ui/onDemand'

/**
 * The dynamic import lets the bundler keep the dialogs' code apart from this module; the named
 * export is then picked out of it.
 */
const BulkActionsModals = onDemand(() =>
  import('@/servicedesk/incidents/selection/BulkActionsModals').then(file => file.BulkActionsModals),
)

type SelectionActionsProps = {
  matching: ReturnType<typeof useMatchingSelection>
  /** How many match the filters. */
  total: number
  /** The list shows what its filters say, and the server can be asked. */
  mayChooseAll: boolean
  /**
   * Offline the list of export actions is emptied, while the rest of what the exports hook gives
   * stays in place.
   */
  isOnline: boolean
  canUseWhatsAppOficial: boolean
  agentes: Agente[]
  tecnicos: Tecnico[]
}

/** What this user may do with the chosen incidents, and the dialogs for it. */
export function SelectionActions({
  matching: { selection, chooseAll, choosing },
  total,
  mayChooseAll,
  isOnline,
  canUseWhatsAppOficial,
  agentes,
  tecnicos,
}: SelectionActionsProps) {
  const user = useUser()
  const exports = useIncidentExports(selection)
  const leftOut = useLeftOut('incidentes', selection)
  // The ids are those of the moment: a dialog keeps them while it fades away.
  const [bulk, setBulk] = useState<{ dialog?: BulkDialog; ids: number[] }>({ ids: [] })
  const chosen = selection.ids.map(Number)
  const mayEdit = can(user, 'editar incidentes')
  // Closing later drops the dialog but keeps the ids: { dialog: 'whatsapp', ids: [4, 9] } becomes
  // { ids: [4, 9] }.
  const open = (dialog: BulkDialog) => setBulk({ dialog, ids: chosen })
  // An undefined outcome means nothing was sent, as when the question was declined, and the
  // selection stays. The chosen ids are those of the render in which the action began, so the
  // outcome is settled against what was sent even if the selection has changed since.
  const clearAfter = async (sending: Promise<WriteOutcome | undefined>) => {
    const outcome = await sending
    if (outcome && leftOut.settle(chosen, outcome)) selection.clear()
  }
  return (
    <>
      <IncidentSelection
        count={chosen.length}
        total={total}
        onChooseAll={mayChooseAll && !choosing && chosen.length < total ? () => void chooseAll() : undefined}
        onClear={selection.clear}
        leftOut={leftOut}
        exports={isOnline ? exports : { ...exports, actions: [] }}
        onOpen={mayEdit ? open : undefined}
        onWhatsApp={canUseWhatsAppOficial ? () => open('whatsapp') : undefined}
        onMark={mayEdit ? rendido => void clearAfter(markRendido(chosen, rendido)) : undefined}
        onDelete={
          can(user, 'eliminar incidentes') ? () => void clearAfter(deleteIncidents(chosen)) : undefined
        }
      />
      {exports.dialogs}
      <BulkActionsModals
        dialog={bulk.dialog}
        onClose={() => setBulk(({ ids }) => ({ ids }))}
        incidenteIds={bulk.ids}
        onDone={outcome => void leftOut.settle(bulk.ids, outcome)}
        agentes={agentes}
        tecnicos={tecnicos}
        empresaId={tenantId(user)}
      />
    </>
  )
}
