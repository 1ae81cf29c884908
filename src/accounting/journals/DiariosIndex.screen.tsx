/*
 * Lists the journals with a search, a filter by type and actions on each row. The filters work
 * through useServerList, which is given the list's route and the filters in force. The rows pass
 * through useDeletion first, and the table draws the list that it returns rather than the prop.
 * Its remove function goes into the column definitions, where the delete button of a row calls it
 * with that row's journal.
 */
import { Head } from '@inertiajs/react'
import { BookMarked, Eye, Plus } from 'lucide-react'
import { type AccountingJournalRecord, journalTypes } from '@/accounting/model/journals'
import { AppLayout } from '@/shell/AppLayout'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { ButtonLink } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The filters are those the server sent with the page; without them the list starts from an empty
 * set.
 */
type DiariosIndexProps = { diarios: AccountingJournalRecord[]; filters?: Filters }

export default function DiariosIndex({ diarios, filters = {} }: DiariosIndexProps) {
  // Names the props that a change of filters concerns. They have to match the names in
  // DiariosIndexProps, and a new prop that depends on the filters belongs here too.
  const list = useServerList(route('contabilidad.diarios.index'), filters, { only: ['diarios', 'filters'] })
  // The journals arrive as a plain array, so they are wrapped in an object with data, the shape
  // that is read again as held.data below.
  const { list: held, remove } = useDeletion(
    { data: diarios },
    {
      address: id => route('contabilidad.diarios.destroy', id),
      // The question names the journal, so the user can see which row was picked before
      // confirming.
      question: ({ nombre }: AccountingJournalRecord) => `¿Eliminar diario «${nombre}»?`,
      description: () => 'Esta acción no se puede deshacer.',
    },
  )
  // The empty state is told whether filters are in force, since a search without matches is a
  // different case from having no journals at all.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Diarios Contables"
          subtitle="Libros diarios para clasificar asientos"
          icon={<BookMarked />}
          actions={[{ label: 'Nuevo Diario', icon: <Plus />, href: route('contabilidad.diarios.create') }]}
        />
      }
    >
      <Head title="Diarios Contables" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por código o nombre..." />
        <SelectFilter list={list} name="tipo" all="Todos los tipos" options={journalTypes.options} />
      </ListFilters>
      <DataTable
        label="Diarios contables"
        rows={held.data}
        rowKey={({ id }) => id}
        columns={columns(remove)}
        loading={list.loading}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            icon={BookMarked}
            none="No se encontraron diarios contables."
            purpose="Un diario reúne los asientos de un mismo tipo, como las ventas o el banco."
          />
        }
      />
    </AppLayout>
  )
}

/**
 * A function rather than a fixed list, because the last column needs the remove callback of the
 * component. It can stand below its use, as it is called only when the component renders, after
 * the module has loaded.
 */
const columns = (remove: (journal: AccountingJournalRecord) => void): Column<AccountingJournalRecord>[] => [
  {
    key: 'codigo',
    header: 'Código',
    width: '8rem',
    cell: ({ codigo }) => <span className="font-mono">{codigo}</span>,
  },
  { key: 'nombre', header: 'Nombre', phone: 'title', cell: ({ nombre }) => nombre },
  {
    key: 'tipo',
    header: 'Tipo',
    width: '8rem',
    phone: 'corner',
    cell: ({ tipo }) => <StatusBadge of={journalTypes} value={tipo} />,
  },
  {
    key: 'asientos',
    header: 'Asientos',
    width: '6rem',
    align: 'end',
    // A journal that comes without a count shows 0.
    cell: ({ asientos_count = 0 }) => <span className="font-mono tabular-nums">{asientos_count}</span>,
  },
  {
    key: 'activo',
    header: 'Activo',
    width: '5rem',
    // The colour of the dot is the only visible difference, so the label and the title say the
    // state in words for screen readers and on hover.
    cell: ({ activo }) => (
      <span
        role="img"
        aria-label={activo ? 'Activo' : 'Inactivo'}
        title={activo ? 'Activo' : 'Inactivo'}
        className={activo ? 'text-success-ink' : 'text-error-ink'}
      >
        ●
      </span>
    ),
  },
  {
    key: 'acciones',
    header: 'Acciones',
    hasButtons: true,
    width: '8.5rem',
    phone: 'foot',
    align: 'end',
    // Deletion is offered only for a journal without entries. With asientos_count at 3 the handler
    // is undefined; with 0 or no count it is a function that calls remove for this journal.
    cell: journal => (
      <span className="flex justify-end gap-1">
        <ButtonLink
          variant="ghost"
          size="icon"
          href={route('contabilidad.diarios.show', journal.id)}
          aria-label={`Ver ${journal.nombre}`}
          title="Ver"
        >
          <Eye />
        </ButtonLink>
        <EditAndDeleteIcons
          of={journal.nombre}
          edit={route('contabilidad.diarios.edit', journal.id)}
          onDelete={journal.asientos_count ? undefined : () => remove(journal)}
        />
      </span>
    ),
  },
]
