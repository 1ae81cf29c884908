import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { Badge } from '@/ui/Badge'
import type { Column } from '@/ui/DataTable'

export const PublishedState = ({ activo }: { activo?: boolean }) => (
  <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Publicado' : 'Oculto'}</Badge>
)

/** The last column of the wiki's lists: what can be done with a row, called by its name. */
export const actionsOf = <Row,>(
  name: (row: Row) => string,
  onEdit: (row: Row) => void,
  onRemove: (row: Row) => void,
): Column<Row> => ({
  key: 'acciones',
  header: 'Acciones',
  hasButtons: true,
  align: 'end',
  width: '7rem',
  phone: 'corner',
  cell: row => (
    <span className="flex justify-end">
      <EditAndDeleteIcons of={name(row)} edit={() => onEdit(row)} onDelete={() => onRemove(row)} />
    </span>
  ),
})
