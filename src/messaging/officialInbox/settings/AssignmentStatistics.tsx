/*
 * Shows in a dialog how many conversations each agent has, one row per agent, with a notice in
 * place of an empty table.
 */
import type { AgentLoad } from '@/messaging/model/autoAssignment'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable } from '@/ui/DataTable'
import { Dialog } from '@/ui/Dialog'
import { EmptyState } from '@/ui/EmptyState'

/**
 * The figures are shown as they arrive; in particular `total` is a value of its own and isn't
 * added up from the two columns before it.
 */
const COLUMNS: Column<AgentLoad>[] = [
  { key: 'nombre', header: 'Agente', className: 'truncate', cell: row => row.nombre },
  {
    key: 'esta_online',
    header: 'Estado',
    phone: 'corner',
    // The state is written out as well as coloured, so it can be read without telling the tones
    // apart.
    cell: ({ esta_online }) => (
      <Badge tone={esta_online ? 'success' : 'neutral'}>{esta_online ? 'Online' : 'Offline'}</Badge>
    ),
  },
  { key: 'abiertas', header: 'Abiertas', align: 'end', cell: row => row.abiertas },
  { key: 'cerradas', header: 'Cerradas', align: 'end', cell: row => row.cerradas },
  { key: 'total', header: 'Total', align: 'end', cell: row => row.total },
]

/**
 * Whether the dialog is open is the caller's state; closing it only reports back through
 * `onOpenChange`.
 */
type StatisticsProps = { rows: AgentLoad[]; open: boolean; onOpenChange: (open: boolean) => void }

export const AssignmentStatistics = ({ rows, open, onOpenChange }: StatisticsProps) => (
  <Dialog
    open={open}
    onOpenChange={onOpenChange}
    title="📊 Estadísticas de Asignación"
    className="max-w-2xl!"
  >
    <DataTable
      label="Conversaciones por agente"
      rows={rows}
      rowKey={row => row.usuario_id}
      columns={COLUMNS}
      empty={<EmptyState title="No hay datos de asignación todavía" />}
    />
  </Dialog>
)
