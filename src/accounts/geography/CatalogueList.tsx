/*
 * Builds the whole list page that the catalogue's screens share: header, filters, table, row menu
 * and pagination. A screen supplies its rows, columns and texts, and can add filters through
 * `children`, which receives the same `list` object as the shared filters. That object ties the
 * page together, since the filters work on it and the table takes its sorting and loading state
 * from it.
 */
import { Head, Link, usePage } from '@inertiajs/react'
import { Pencil, Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { areaStates, asFlag } from '@/accounts/model/states'
import type { PaginatedData, SharedPageProps } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, type ServerList, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { MenuItem } from '@/ui/Menu'
import { StatusBadge } from '@/ui/StatusBadge'
import type { Vocabulary } from '@/ui/vocabulary'

/**
 * The least a row must have: `id` keys it and fills the edit route, `estado` feeds the state
 * column.
 */
type Entry = { id: number; estado: boolean }

type CatalogueListProps<Row extends Entry> = {
  /** Names the routes and the page's prop: `paises`. */
  name: string
  title: string
  newLabel: string
  searchLabel: string
  emptyText: string
  /**
   * Takes the place of `emptyText` when there are no rows while a filter is set.
   */
  noneFoundText: string
  rows: PaginatedData<Row>
  filters: Filters
  columns: Column<Row>[]
  /**
   * Keyed by the texts '1' and '0' while a row holds a boolean, so `asFlag` has to stand between
   * them at the badge.
   */
  states?: Vocabulary<'1' | '0'>
  /** Filters of this list alone. */
  children?: (list: ServerList) => ReactNode
}

/** A list of the geography catalogue. Entries are retired, not deleted: addresses everywhere point to them. */
export function CatalogueList<Row extends Entry>({
  name,
  title,
  newLabel,
  searchLabel,
  emptyText,
  noneFoundText,
  rows,
  filters,
  columns,
  states = areaStates,
  children,
}: CatalogueListProps<Row>) {
  // Entries belong to all companies, so that not everybody who adds one may change it.
  const { puedeEditar = true } = usePage<SharedPageProps & { puedeEditar?: boolean }>().props
  // With `ciudades` this is the route `ciudades.index` and the props `ciudades` and `filters`, so
  // `name` has to match both the routes and the prop that holds the rows.
  const list = useServerList(route(`${name}.index`), filters, { only: [name, 'filters'] })
  // Added behind the columns of the caller, who therefore leaves it out of `columns`.
  const state: Column<Row> = {
    key: 'estado',
    header: 'Estado',
    sortable: true,
    width: '8rem',
    phone: 'corner',
    cell: ({ estado }) => <StatusBadge of={states} value={asFlag(estado)} />,
  }
  // A page that sends no `puedeEditar` keeps the row menu, as the default is true. When it is
  // false the table gets no actions, but the button for a new entry stays.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          badge={rows.meta.total}
          actions={[{ label: newLabel, icon: <Plus />, href: route(`${name}.create`) }]}
        />
      }
    >
      <Head title={title} />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder={searchLabel} />
        {children?.(list)}
        <SelectFilter list={list} name="estado" all="Todos los estados" options={states.options} />
      </ListFilters>
      <DataTable
        label={title}
        rows={rows.data}
        rowKey={row => row.id}
        columns={[...columns, state]}
        sort={list.sort}
        loading={list.loading}
        actions={
          puedeEditar
            ? row => (
                <MenuItem icon={<Pencil />} render={<Link href={route(`${name}.edit`, row.id)} />}>
                  Editar
                </MenuItem>
              )
            : undefined
        }
        empty={<EmptyState title={list.isFiltered ? noneFoundText : emptyText} />}
      />
      <Pagination data={rows} />
    </AppLayout>
  )
}
