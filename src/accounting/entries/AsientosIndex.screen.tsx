/*
 * Lists the accounting entries page by page, with filters, an export and a menu for each row. The
 * server does the filtering: useServerList holds the chosen values, which also go into the
 * export's address, so the exported file is asked for with the same filters as the list. The rows
 * pass through useDeletion before EntriesTable draws them. Viewing is offered for each entry,
 * while editing and deleting are kept to drafts that have no step waiting in the queue.
 */
import { Head, Link } from '@inertiajs/react'
import { Download, Eye, NotebookPen, Pencil, Plus, Trash2 } from 'lucide-react'
import { EntriesTable } from '@/accounting/entries/EntriesTable'
import { exportAddress } from '@/accounting/entries/exportAddress'
import { entryStates, type JournalEntryRecord } from '@/accounting/model/entries'
import type { AccountingJournalRecord } from '@/accounting/model/journals'
import { useWaitingSteps } from '@/accounting/useWaitingSteps'
import type { PaginatedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { DaysFilter } from '@/shell/lists/DaysFilter'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { MenuItem } from '@/ui/Menu'

type AsientosIndexProps = {
  asientos: PaginatedData<JournalEntryRecord>
  filters: Filters
  /**
   * Feeds the choices of the journal filter, which need no more than the id and a label such as
   * "code - name".
   */
  diarios: Pick<AccountingJournalRecord, 'id' | 'codigo' | 'nombre'>[]
}

export default function AsientosIndex({ asientos, filters, diarios }: AsientosIndexProps) {
  // A change of the filters asks for these two props again and no others. diarios stays as the
  // page first brought it, since no filter changes the journals that can be chosen.
  const list = useServerList(route('contabilidad.asientos.index'), filters, { only: ['asientos', 'filters'] })
  // An entry found in here loses Editar and Eliminar from its menu, just as its own screen drops
  // its actions while a step waits.
  const waiting = useWaitingSteps(route('contabilidad.asientos.index'))
  // The table draws held and not asientos, so the rows follow what useDeletion makes of them. The
  // total in the header and the pagination still come from asientos.
  const { list: held, remove } = useDeletion(asientos, {
    address: id => route('contabilidad.asientos.destroy', id),
    // Speaks of a draft because remove is offered on 'borrador' rows alone. Offering it for
    // another state would need another question.
    question: ({ numero }: JournalEntryRecord) => `¿Eliminar el borrador ${numero}?`,
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Asientos Contables"
          subtitle="Cargos y abonos de la empresa"
          icon={<NotebookPen />}
          badge={asientos.meta.total}
          actions={[
            {
              label: 'Exportar',
              icon: <Download />,
              href: exportAddress(route('contabilidad.asientos.exportar'), list.value),
              variant: 'outline',
              external: true,
            },
            { label: 'Nuevo Asiento', icon: <Plus />, href: route('contabilidad.asientos.create') },
          ]}
        />
      }
    >
      <Head title="Asientos Contables" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por número o descripción..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={entryStates.options} />
        <SelectFilter
          list={list}
          name="diario_id"
          all="Todos los diarios"
          options={diarios.map(({ id, codigo, nombre }) => ({ value: id, label: `${codigo} - ${nombre}` }))}
        />
        <DaysFilter list={list} names={['fecha_desde', 'fecha_hasta']} label="Fecha" />
      </ListFilters>
      <EntriesTable
        entries={held.data}
        sort={list.sort}
        loading={list.loading}
        actions={entry => (
          <>
            <MenuItem icon={<Eye />} render={<Link href={route('contabilidad.asientos.show', entry.id)} />}>
              Ver
            </MenuItem>
            {entry.estado === 'borrador' && !waiting.has(entry.id) && (
              <>
                <MenuItem
                  icon={<Pencil />}
                  render={<Link href={route('contabilidad.asientos.edit', entry.id)} />}
                >
                  Editar
                </MenuItem>
                <MenuItem icon={<Trash2 />} destructive onClick={() => remove(entry)}>
                  Eliminar
                </MenuItem>
              </>
            )}
          </>
        )}
        empty={
          <EmptyList
            icon={NotebookPen}
            isFiltered={list.isFiltered}
            notFound="Ningún asiento coincide"
            none="Todavía no hay asientos"
            purpose="Un asiento anota qué cuentas cambian con cada venta, compra o pago."
          />
        }
      />
      <Pagination data={asientos} />
    </AppLayout>
  )
}
