import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import type { Column } from '@/ui/DataTable'

type EditAndDeleteColumnProps<Row> = {
  /** What each row is called, for those who hear its buttons. */
  of: (row: Row) => string
  onEdit: (row: Row) => unknown
  onDelete: (row: Row) => unknown
  /** Where a phone shows them: another column may have the corner. */
  phone?: Column<Row>['phone']
}

/** The last column of a list whose rows are edited and deleted, and have no page of their own. */
export const editAndDeleteColumn = <Row,>({
  of,
  onEdit,
  onDelete,
  phone = 'corner',
}: EditAndDeleteColumnProps<Row>): Column<Row> => ({
  key: 'acciones',
  header: 'Acciones',
  hasButtons: true,
  align: 'end',
  width: '7rem',
  phone,
  cell: row => (
    <span className="flex justify-end">
      <EditAndDeleteIcons of={of(row)} edit={() => onEdit(row)} onDelete={() => onDelete(row)} />
    </span>
  ),
})
