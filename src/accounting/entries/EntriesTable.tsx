/*
 * Draws accounting entries as a table, for the list of entries and for other screens that show
 * some of them. The columns are fixed and made once at module level, while the rows, the sorting
 * and the menu come from the caller. An empty list shows either a plain sentence, wrapped in the
 * usual empty state, or the caller's own element as it is.
 */
import { NotebookPen } from 'lucide-react'
import type { ReactNode } from 'react'
import { shortDay } from '@/accounting/model/days'
import { entryStates, type JournalEntryRecord } from '@/accounting/model/entries'
import { formatAmount } from '@/accounting/model/money'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { type Column, DataTable, type DataTableProps } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { StatusBadge } from '@/ui/StatusBadge'

const COLUMNS: Column<JournalEntryRecord>[] = [
  {
    key: 'numero',
    header: 'Número',
    width: '8rem',
    phone: 'title',
    cell: ({ numero }) => <span className="font-mono">{numero}</span>,
  },
  { key: 'fecha', header: 'Fecha', width: '7rem', cell: ({ fecha }) => shortDay(fecha) },
  { key: 'diario', header: 'Diario', width: '6rem', cell: ({ diario }) => diario?.codigo ?? '—' },
  { key: 'descripcion', header: 'Descripción', cell: ({ descripcion }) => descripcion || '—' },
  {
    key: 'estado',
    header: 'Estado',
    width: '8rem',
    phone: 'corner',
    cell: ({ estado }) => <StatusBadge of={entryStates} value={estado} />,
  },
  {
    key: 'total_debe',
    header: 'Total',
    width: '9rem',
    align: 'end',
    // Shows the debit side alone. In a draft that is out of balance the credit side can differ
    // from it.
    cell: ({ total_debe }) => <span className="tabular-nums">{formatAmount(total_debe)}</span>,
  },
]

/**
 * The picked props are optional and go on to DataTable as they come. Columns and the address of a
 * row aren't for the caller to choose.
 */
type EntriesTableProps = Partial<Pick<DataTableProps<JournalEntryRecord>, 'sort' | 'loading' | 'actions'>> & {
  entries: JournalEntryRecord[]
  empty?: ReactNode
}

/** Entries of the books; a press on one opens it. */
export function EntriesTable({ entries, empty = 'No hay asientos.', ...list }: EntriesTableProps) {
  // Journals, accounts and periods show theirs to people who may not open them.
  const mayOpen = can(useUser(), 'ver asientos contables')
  return (
    <DataTable
      label="Asientos"
      rows={entries}
      rowKey={({ id }) => id}
      columns={COLUMNS}
      hrefOf={mayOpen ? ({ id }) => route('contabilidad.asientos.show', id) : undefined}
      empty={typeof empty === 'string' ? <EmptyState icon={NotebookPen} title={empty} /> : empty}
      {...list}
    />
  )
}
