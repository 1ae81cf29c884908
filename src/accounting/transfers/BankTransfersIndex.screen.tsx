/*
 * Lists the bank transfers page by page, under three summary figures and with a text search and a
 * state filter. Filtering is done by the server through useServerList, and the rows arrive as new
 * props, so the table only draws what it is given. The list object ties the parts together: the
 * filters act on it, the table takes its loading flag and the empty message depends on whether a
 * filter is set.
 */
import { Head, Link } from '@inertiajs/react'
import { ArrowLeftRight, Eye, Plus } from 'lucide-react'
import { type BankTransferRecord, transferStates } from '@/accounting/model/banks'
import { shortDay } from '@/accounting/model/days'
import { TransferState } from '@/accounting/transfers/TransferState'
import { formatMoney, formatNumber } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'
import { MetricCard } from '@/ui/MetricCard'

/**
 * Kept outside the component because no cell needs its props, so the same array serves every
 * render.
 */
const COLUMNS: Column<BankTransferRecord>[] = [
  {
    key: 'concepto',
    header: 'Transferencia',
    phone: 'title',
    // The number under the concept tells apart transfers that share the same concept.
    cell: ({ id, concepto }) => <TwoLines first={concepto} second={`#${id}`} />,
  },
  {
    key: 'destino',
    header: 'Destino',
    // The account moves up when there is no name, and is then left out below so that it does not
    // appear twice. With name Ana, account 123 and institution Banco the lines are "Ana" and "123
    // · Banco"; without the name they are "123" and "Banco".
    cell: ({ nombre_destinatario, cuenta_destino, institucion_destino }) => (
      <TwoLines
        first={nombre_destinatario || cuenta_destino}
        second={[nombre_destinatario && cuenta_destino, institucion_destino].filter(Boolean).join(' · ')}
      />
    ),
  },
  { key: 'created_at', header: 'Fecha', width: '7rem', cell: ({ created_at }) => shortDay(created_at) },
  {
    key: 'monto',
    header: 'Monto',
    width: '9rem',
    align: 'end',
    // Each amount is written in the currency of its own row, so one page may mix currencies.
    cell: ({ monto, moneda }) => <span className="tabular-nums">{formatMoney(monto, moneda)}</span>,
  },
  {
    key: 'estado',
    header: 'Estado',
    width: '10.5rem',
    phone: 'corner',
    // The detail page draws the state with the same component, so both change together.
    cell: ({ estado }) => <TransferState value={estado} />,
  },
]

/**
 * The resumen figures come apart from the page of rows and are not sums of what the table shows.
 * Its monto_mes carries no currency, so it is formatted without one.
 */
type BankTransfersIndexProps = {
  transferencias: PaginatedData<BankTransferRecord>
  filters: Filters
  resumen: { en_curso: number; confirmadas_mes: number; monto_mes: number }
}

export default function BankTransfersIndex({ transferencias, filters, resumen }: BankTransfersIndexProps) {
  // The bank confirms it at its own time.
  useTenantEntityRealtime('TransferenciaBancaria', useTenantId())
  // Naming these two props keeps resumen out of the list's requests, so the summary figures do not
  // follow the filters. A new prop that depends on the filters has to be added here, or it would
  // stay as first loaded.
  const list = useServerList(route('contabilidad.transferencias.index'), filters, {
    only: ['transferencias', 'filters'],
  })
  // The row and its menu entry lead to the same detail route, so a change of target belongs in
  // both. The isFiltered flag separates a search without matches from a company that has no
  // transfers yet.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Transferencias Bancarias"
          subtitle="Pagos desde las cuentas vinculadas"
          icon={<ArrowLeftRight />}
          actions={[
            {
              label: 'Nueva Transferencia',
              icon: <Plus />,
              href: route('contabilidad.transferencias.create'),
            },
          ]}
        />
      }
    >
      <Head title="Transferencias Bancarias" />
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-3">
        <MetricCard title="En curso" value={formatNumber(resumen.en_curso)} tone="warning" />
        <MetricCard
          title="Confirmadas este mes"
          value={formatNumber(resumen.confirmadas_mes)}
          tone="success"
        />
        <div className="max-lg:col-span-2">
          <MetricCard title="Transferido este mes" value={formatMoney(resumen.monto_mes)} />
        </div>
      </div>
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por concepto o destinatario..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={transferStates.options} />
      </ListFilters>
      <DataTable
        label="Transferencias"
        rows={transferencias.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        hrefOf={({ id }) => route('contabilidad.transferencias.show', id)}
        actions={({ id }) => (
          <MenuItem icon={<Eye />} render={<Link href={route('contabilidad.transferencias.show', id)} />}>
            Ver
          </MenuItem>
        )}
        empty={
          <EmptyList
            icon={ArrowLeftRight}
            isFiltered={list.isFiltered}
            notFound="Ninguna transferencia coincide"
            none="Todavía no hay transferencias"
            purpose="Paga desde tus cuentas vinculadas sin salir de aquí."
          />
        }
      />
      <Pagination data={transferencias} />
    </AppLayout>
  )
}
