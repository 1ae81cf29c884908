/*
 * Lists terminals with search, filter, sorting, deletion and import. `useServerList` holds the
 * filters, `useDeletion` turns the server's page into the rows that are left, and
 * `useKnownSerials` takes those rows and the filters to answer from the device when there is no
 * connection. The table shows the device's rows if there are any to speak of, otherwise the
 * server's, and the paging below it follows the same choice.
 */
import { Head, router } from '@inertiajs/react'
import { FileUp, Plus, ScanBarcode } from 'lucide-react'
import { useState } from 'react'
import { formatDay } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { ImportRetiredDialog } from '@/servicedesk/merchantSerials/ImportRetiredDialog'
import { useKnownSerials } from '@/servicedesk/merchantSerials/useKnownSerials'
import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { EditAndDelete } from '@/shell/lists/RowActions'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'

type SeriesIndexProps = { series: PaginatedData<TerminalSerialRecord>; filters: Filters }

const COLUMNS: Column<TerminalSerialRecord>[] = [
  {
    key: 'serie',
    header: 'Serie',
    sortable: true,
    className: 'font-medium font-mono',
    cell: ({ serie }) => serie,
  },
  { key: 'ddll', header: 'DDLL', sortable: true, cell: ({ ddll }) => ddll || '-' },
  {
    key: 'comercio',
    header: 'Comercio',
    sortable: true,
    width: '34%',
    // Without a merchant record the code moves up to the first line and the second stays empty, so
    // it isn't shown twice. A row rebuilt from the device's store has neither and shows a dash.
    cell: ({ comercio, codigo_comercio }) => (
      <TwoLines
        first={comercio?.nombre_fantasia || codigo_comercio || '-'}
        second={comercio && codigo_comercio}
      />
    ),
  },
  {
    key: 'retirada',
    header: 'Estado',
    phone: 'corner',
    // Reads the flag `retirada` and not `estado`; `useKnownSerials` therefore sets the flag on the
    // rows it rebuilds.
    cell: ({ retirada }) => (
      <Badge tone={retirada ? 'neutral' : 'success'}>{retirada ? 'Retirada' : 'En el comercio'}</Badge>
    ),
  },
  {
    key: 'created_at',
    header: 'Registro',
    sortable: true,
    // Rows rebuilt from the device carry no `created_at`, which is where the dash is needed.
    cell: ({ created_at }) => formatDay(created_at, '-'),
  },
]

/**
 * The values are strings, and "0" is truthy as a string, so it filters like any other choice.
 * `useKnownSerials` compares with "1" and reads every other non-empty value as still active, so a
 * change here must be made there too.
 */
const PLACES = [
  { value: '0', label: 'En el comercio' },
  { value: '1', label: 'Retiradas' },
]

/** The terminals that stand at merchants, and those that did. */
export default function SeriesIndex({ series, filters }: SeriesIndexProps) {
  // One permission governs the header's actions as well as editing and deleting in the rows.
  const mayEdit = can(useUser(), 'editar series qpl')
  // Only `series` and `filters` are asked for again when the list changes. `silentOffline` goes
  // with `useKnownSerials`, which applies the search and the `retirada` filter to the device's
  // rows.
  const list = useServerList(route('qpl.series.index'), filters, {
    only: ['series', 'filters'],
    silentOffline: true,
  })
  // The import dialog is mounted all the time and this flag merely opens it. A finished import
  // reloads `series` alone, so the filters stay as they are.
  const [isImporting, setImporting] = useState(false)
  // `left` keeps the shape of a page, and its `data` holds the rows to show. It has to come before
  // `useKnownSerials`, which builds on these rows and not on the raw `series`.
  const { list: left, remove } = useDeletion(series, {
    address: id => route('qpl.series.destroy', id),
    question: ({ serie }: TerminalSerialRecord) => `¿Eliminar la serie ${serie}?`,
  })
  // Online, or while the device's database isn't ready, this returns no `rows` at all.
  const known = useKnownSerials(left.data, list)
  // An empty array is an answer too: when nothing on the device matches, the table is empty and
  // doesn't fall back to the server's page.
  const rows = known.rows ?? left.data
  // The header's badge takes its total from the server's page even while the rows come from the
  // device. Device rows grow by a button, shown only while `hasMore` holds; server rows get
  // numbered paging from `series`.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Series"
          subtitle="Terminales de cada comercio"
          icon={<ScanBarcode />}
          badge={series.meta.total}
          actions={
            mayEdit
              ? [
                  {
                    label: 'Importar retiradas',
                    icon: <FileUp />,
                    variant: 'outline',
                    onClick: () => setImporting(true),
                  },
                  { label: 'Nueva Serie', icon: <Plus />, href: route('qpl.series.create') },
                ]
              : []
          }
        />
      }
    >
      <Head title="Series - QPL" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Serie, DDLL o comercio..." />
        <SelectFilter list={list} name="retirada" all="Todas" options={PLACES} />
      </ListFilters>
      <DataTable
        label="Series"
        rows={rows}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        hrefOf={({ id }) => route('qpl.series.show', id)}
        actions={
          mayEdit
            ? terminal => (
                <EditAndDelete
                  editHref={route('qpl.series.edit', terminal.id)}
                  onDelete={() => void remove(terminal)}
                />
              )
            : undefined
        }
        empty={
          <EmptyList
            icon={ScanBarcode}
            isFiltered={list.isFiltered}
            notFound="Ninguna serie cumple los filtros"
            none="No hay series"
            purpose="Son los terminales instalados en cada comercio, por su número de serie."
          />
        }
      />
      {known.rows ? (
        known.hasMore && (
          <Button variant="outline" className="self-center" onClick={known.showMore}>
            Mostrar más
          </Button>
        )
      ) : (
        <Pagination data={series} />
      )}
      <ImportRetiredDialog
        open={isImporting}
        onClose={() => setImporting(false)}
        onChanged={() => router.reload({ only: ['series'] })}
      />
    </AppLayout>
  )
}
