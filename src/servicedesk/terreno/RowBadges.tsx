/*
 * Turns one board row into the small labels that the kanban cards and the table cells share: the
 * ticket's numbers, the incident's state and the technician's state. Look and wording of both
 * states come from the lookups in QPLEstados, so a state reads the same in either view.
 */
import {
  getEstadoBadgeClass,
  getEstadoLabel,
  getEstadoTecnicoBadge,
  getEstadoTecnicoLabel,
} from '@/servicedesk/model/QPLEstados'
import { type BoardRow, technicianState } from '@/servicedesk/terreno/boardRow'
import { Badge } from '@/ui/Badge'

type RowProps = { row: BoardRow }

/** The acquirer's number, where it gave one, and the incident's own. */
export function TicketNumbers({ row: { ticket_qpl_interno, incidente } }: RowProps) {
  return (
    <div className="min-w-0">
      {ticket_qpl_interno && (
        <span
          className="badge max-w-full truncate bg-info-soft text-info-ink tabular-nums"
          title={ticket_qpl_interno}
        >
          QPL: {ticket_qpl_interno}
        </span>
      )}
      <p className="truncate text-muted-foreground text-xs tabular-nums" title={incidente}>
        Inc: {incidente}
      </p>
    </div>
  )
}

export const IncidentState = ({ row: { estado } }: RowProps) => (
  <Badge look={getEstadoBadgeClass(estado)}>{getEstadoLabel(estado)}</Badge>
)

/**
 * `named` puts "Tec: " before the label, which tells this badge from the incident's own in the
 * desk table, where one stands under the other.
 */
export function TechnicianState({ row, named = false }: RowProps & { named?: boolean }) {
  const state = technicianState(row)
  return (
    <Badge look={getEstadoTecnicoBadge(state)}>
      {named && 'Tec: '}
      {getEstadoTecnicoLabel(state)}
    </Badge>
  )
}
