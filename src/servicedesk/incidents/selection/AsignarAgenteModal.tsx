/*
 * Offers the agents of one company in the shared dialog and passes the chosen one's id on as a
 * string.
 */
import { UserRound } from 'lucide-react'
import { type Agente, nameOfAgent } from '@/servicedesk/incidents/list/people'
import { AssignmentDialog } from '@/servicedesk/incidents/selection/AssignmentDialog'

type AsignarAgenteModalProps = {
  isOpen: boolean
  onClose: () => void
  agentes?: Agente[]
  incidentesCount: number
  /** The company of whoever assigns: only its people are offered. */
  empresaId: number | null
  onAsignar: (agente: string) => void
}

/**
 * The comparison is strict: with `empresaId` null, what remains are agents whose own `empresa_id`
 * is null. `rest` hands the open state, the count and both callbacks on unchanged.
 */
export function AsignarAgenteModal({ agentes = [], empresaId, ...rest }: AsignarAgenteModalProps) {
  return (
    <AssignmentDialog
      {...rest}
      icon={<UserRound aria-hidden />}
      title="Asignar Agente"
      label="Seleccionar Agente de tu empresa"
      placeholder="Seleccione un agente..."
      note="Solo se muestran usuarios de tu empresa"
      people={agentes
        .filter(({ empresa_id }) => empresa_id === empresaId)
        .map(agente => ({
          value: String(agente.id),
          label: nameOfAgent(agente),
          initial: (agente.name || agente.nombre || '?').charAt(0),
        }))}
    />
  )
}
