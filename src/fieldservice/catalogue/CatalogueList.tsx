/*
 * Renders the index page shared by the catalogue lists: a header with the total and a create
 * button, filters, a table with row actions, and pagination. A screen supplies route names,
 * wording and columns, and this component adds what is common, namely the state column and the
 * edit and delete actions. Filters, sorting and loading state come from one `useServerList`
 * object, while the rows come from the list that `useDeletion` hands back. A deletion first passes
 * the optional `refuse` check and goes on to `remove` only when that gives no reason.
 */
import { Head } from '@inertiajs/react'
import { type LucideIcon, Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import type { PaginatedData } from '@/lib/page'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { EditAndDelete } from '@/shell/lists/RowActions'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, type ServerList, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable } from '@/ui/DataTable'
import { appToast } from '@/ui/toast'

/**
 * The least a row must have: `id` for keys and addresses, `nombre` for the delete question,
 * `activo` for the state column.
 */
type Entry = { id: number; nombre: string; activo: boolean }

type CatalogueListProps<Row extends Entry> = {
  /** Of the routes: `fieldservice.servicios` */
  routes: string
  /** The record in its addresses, and the list among the page's props. */
  param: string
  prop: string
  title: string
  icon: LucideIcon
  /** "servicio", "servicios", and the button: "Nuevo Servicio" */
  words: { one: string; many: string; create: string; isFemale?: boolean }
  /** What they are for, in one sentence. */
  purpose: string
  data: PaginatedData<Row>
  filters: Filters
  /**
   * The state column is appended to these, so a screen must not pass its own `activo` column.
   */
  columns: Column<Row>[]
  /**
   * Receives the same list object as the search filter, so extra filters act on one shared state.
   */
  moreFilters?: (list: ServerList) => ReactNode
  /** Says why an entry has to stay, if it has. */
  refuse?: (row: Row) => string | undefined
}

/** The lists that a company keeps for its field service. */
export function CatalogueList<Row extends Entry>(props: CatalogueListProps<Row>) {
  const { routes, param, prop, title, icon: Icon, words, data, filters, columns, refuse } = props
  const empresa = useTenantId()
  // `prop` has to match the name under which the page receives its list, since the request names
  // just that prop and `filters`.
  const list = useServerList(route(`${routes}.index`, empresa), filters, { only: [prop, 'filters'] })
  // The table draws `held`, whereas the total and the pagination read `data` directly. `param`
  // becomes the key of the id in the address: with `categoria` and id 12 the parameters are `{
  // empresa, categoria: 12 }`.
  const { list: held, remove } = useDeletion<Row, PaginatedData<Row>>(data, {
    address: id => route(`${routes}.destroy`, { empresa, [param]: id }),
    question: ({ nombre }) => `¿Eliminar ${words.isFemale ? 'la' : 'el'} ${words.one} ${nombre}?`,
  })
  // Stops at the first reason and shows it as an error, so `remove` is not called. Without a
  // `refuse` function, or with an undefined or empty reason, the deletion goes ahead.
  const tryToRemove = (row: Row) => {
    const reason = refuse?.(row)
    if (reason) appToast.error(reason)
    else void remove(row)
  }
  const state: Column<Row> = {
    key: 'activo',
    header: 'Estado',
    phone: 'corner',
    cell: ({ activo }) => {
      // Feminine nouns swap the final "o" for "a": "Activo" becomes "Activa" and "Inactivo"
      // becomes "Inactiva".
      const word = activo ? 'Activo' : 'Inactivo'
      return (
        <Badge tone={activo ? 'success' : 'neutral'}>{words.isFemale ? word.replace(/o$/, 'a') : word}</Badge>
      )
    },
  }
  const create = { label: words.create, icon: <Plus />, href: route(`${routes}.create`, empresa) }
  return (
    <AppLayout
      header={<PageHeader title={title} icon={<Icon />} badge={data.meta.total} actions={[create]} />}
    >
      <Head title={title} />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder={`Buscar ${words.one}...`} />
        {props.moreFilters?.(list)}
      </ListFilters>
      <DataTable
        label={title}
        rows={held.data}
        rowKey={({ id }) => id}
        columns={[...columns, state]}
        sort={list.sort}
        loading={list.loading}
        actions={row => (
          <EditAndDelete
            editHref={route(`${routes}.edit`, { empresa, [param]: row.id })}
            onDelete={() => tryToRemove(row)}
          />
        )}
        empty={
          <EmptyList
            icon={Icon}
            isFiltered={list.isFiltered}
            notFound={`No se encontraron ${words.many}`}
            none={`No hay ${words.many}`}
            purpose={props.purpose}
          />
        }
      />
      <Pagination data={data} />
    </AppLayout>
  )
}
