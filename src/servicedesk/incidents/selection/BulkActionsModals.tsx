/*
 * Holds the four dialogs for a selection, of which `dialog` opens one, or none when it is missing.
 * Agent and technician go through `assign`, which closes the dialog and writes; the other two get
 * the ids and report back themselves. Every path ends in `onDone`.
 */
import { counted } from '@/lib/format'
import { CambiarEstadoModal } from '@/servicedesk/incidents/assignment/CambiarEstadoModal'
import type { Agente, Tecnico } from '@/servicedesk/incidents/list/people'
import { AsignarAgenteModal } from '@/servicedesk/incidents/selection/AsignarAgenteModal'
import { AsignarTecnicoModal, SIN_TECNICO } from '@/servicedesk/incidents/selection/AsignarTecnicoModal'
import { EnviarWhatsAppMasivoModal } from '@/servicedesk/incidents/sending/EnviarWhatsAppMasivoModal'
import type { CallOutcome } from '@/shell/forms/judgedCall'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { write } from '@/shell/forms/write'
import type { BulkReply } from '@/shell/lists/useLeftOut'

export type BulkDialog = 'agente' | 'tecnico' | 'estado' | 'whatsapp'

type BulkActionsModalsProps = {
  dialog?: BulkDialog
  onClose: () => void
  incidenteIds: number[]
  /** An action over these has ended, however it ended. */
  onDone: (outcome: WriteOutcome | CallOutcome<BulkReply>) => void
  agentes: Agente[]
  tecnicos: Tecnico[]
  empresaId: number | null
}

/** The dialogs for what becomes of a selection. It stays chosen: often there is more to do with it. */
export function BulkActionsModals({
  dialog,
  onClose,
  incidenteIds,
  onDone,
  agentes,
  tecnicos,
  empresaId,
}: BulkActionsModalsProps) {
  const incidentesCount = incidenteIds.length
  // `name` completes the route and `choice` joins the ids: `assign('asignar-agente', { agente_id:
  // 7 })` posts `incidente_ids` and `agente_id` to `qpl.incidentes.bulk.asignar-agente`.
  const assign = (name: string, choice: Record<string, number | null>) => {
    // Closes before the request starts, so the dialog doesn't wait for the answer.
    onClose()
    const sending = write(
      'POST',
      route(`qpl.incidentes.bulk.${name}`),
      { incidente_ids: incidenteIds, ...choice },
      { loading: `Asignando ${counted(incidentesCount, 'incidente')}...`, preserveScroll: true },
    )
    // Not awaited, as the pickers expect nothing back; the outcome travels through `onDone`.
    void sending.then(onDone)
  }
  // `SIN_TECNICO` has to be told apart before `Number`, which would make NaN of it; null is what
  // takes the technician away. The WhatsApp dialog reports bare data, so it is wrapped as a
  // `recorded` outcome to fit `onDone`.
  return (
    <>
      <AsignarAgenteModal
        isOpen={dialog === 'agente'}
        onClose={onClose}
        agentes={agentes}
        empresaId={empresaId}
        incidentesCount={incidentesCount}
        onAsignar={agente => assign('asignar-agente', { agente_id: Number(agente) })}
      />
      <AsignarTecnicoModal
        isOpen={dialog === 'tecnico'}
        onClose={onClose}
        tecnicos={tecnicos}
        incidentesCount={incidentesCount}
        onAsignar={tecnico =>
          assign('asignar-tecnico', { tecnico_qpl_id: tecnico === SIN_TECNICO ? null : Number(tecnico) })
        }
      />
      <CambiarEstadoModal
        isOpen={dialog === 'estado'}
        onClose={onClose}
        incidenteIds={incidenteIds}
        onSuccess={onDone}
      />
      <EnviarWhatsAppMasivoModal
        isOpen={dialog === 'whatsapp'}
        onClose={onClose}
        incidenteIds={incidenteIds}
        onSuccess={data => onDone({ kind: 'recorded', data })}
      />
    </>
  )
}
