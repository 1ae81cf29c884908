/*
 * Shows past enrichment attempts as a table that can be searched, filtered by kind and state, and
 * sorted by date. The server supplies the rows together with the filters that produced them, and
 * useServerList turns those filters into the one list object that the filter fields and the table
 * share. The pager works from the same page of data as the table.
 */
import { Head } from '@inertiajs/react'
import { RecordLink } from '@/crm/model/RecordLink'
import { EnrichmentLogStatusBadge, STATUS_OPTIONS } from '@/crm/prospecting/enrichment'
import { formatDateTime } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'

type LogEntry = {
  id: number
  tipo: 'empresa' | 'contacto'
  /** Nothing once it was deleted. */
  registro_id: number | null
  nombre: string
  estado: string
  detalle: string
  usuario: string | null
  created_at: string
}

/**
 * Both the options of the kind filter and the source of the small label under each name. The
 * values have to equal those of tipo: a kind missing here would leave its label blank, because
 * find gives undefined.
 */
const KINDS = [
  { value: 'empresa', label: 'Empresa' },
  { value: 'contacto', label: 'Contacto' },
]

const COLUMNS: Column<LogEntry>[] = [
  {
    key: 'nombre',
    header: 'Registro',
    cell: entry => (
      <>
        <RecordLink to={entry.tipo} id={entry.registro_id} className="font-medium hover:text-primary-ink">
          {entry.nombre}
        </RecordLink>
        <div className="text-muted-foreground text-xs">
          {KINDS.find(({ value }) => value === entry.tipo)?.label}
        </div>
      </>
    ),
  },
  {
    key: 'estado',
    header: 'Estado',
    width: '10rem',
    phone: 'corner',
    cell: ({ estado }) => <EnrichmentLogStatusBadge status={estado} />,
  },
  { key: 'detalle', header: 'Resultado', cell: ({ detalle }) => detalle },
  { key: 'usuario', header: 'Pedido por', cell: ({ usuario }) => usuario ?? '—' },
  {
    key: 'created_at',
    header: 'Fecha',
    width: '10rem',
    sortable: true,
    cell: entry => formatDateTime(entry.created_at),
  },
]

export default function EnrichmentLogs({
  logs,
  filters,
}: {
  logs: PaginatedData<LogEntry>
  filters: Filters
}) {
  // The two names in only are props of this page, so renaming a prop means renaming it here too;
  // otherwise a reload of the list would not ask for it.
  const list = useServerList(route('crm.apollo.enrichment.logs'), filters, { only: ['logs', 'filters'] })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Historial de enriquecimiento"
          actions={[backAction(route('crm.apollo.enrichment.index'))]}
        />
      }
    >
      <Head title="Historial de enriquecimiento - CRM" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre..." />
        <SelectFilter list={list} name="tipo" all="Empresas y contactos" options={KINDS} />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={STATUS_OPTIONS} />
      </ListFilters>
      <DataTable
        label="Historial de enriquecimiento"
        rows={logs.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        empty={
          <EmptyState title={list.isFiltered ? 'Nada coincide con los filtros' : 'Todavía no hay intentos'} />
        }
      />
      <Pagination data={logs} />
    </AppLayout>
  )
}
