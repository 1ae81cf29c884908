/*
 * Lists the terminals in stock with filters, counts, scanning and changes of state for one or many
 * rows. The server supplies list, counts and filters as props; the filters narrow the list, and
 * the selection can be extended to every match. A single change is written directly, while returns
 * and changes of the selection go through `StateDialog`. Scans and imports share one delayed
 * reload. Rows whose change still waits in the offline queue are marked and their menu is disabled
 * until it is through.
 */
import { Head, router } from '@inertiajs/react'
import { FileUp, PackageSearch, Plus } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { formatMoney, formatNumber } from '@/lib/format'
import { call } from '@/lib/http'
import type { PaginatedData } from '@/lib/page'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { ImportStatesDialog } from '@/servicedesk/inventory/ImportStatesDialog'
import { inventoryIcon } from '@/servicedesk/inventory/InventoryBadge'
import { INVENTORY_COLUMNS } from '@/servicedesk/inventory/inventoryColumns'
import { RegisterSerialDialog } from '@/servicedesk/inventory/RegisterSerialDialog'
import { ScanPanel } from '@/servicedesk/inventory/ScanPanel'
import { StateDialog } from '@/servicedesk/inventory/StateDialog'
import { inventoryStates, type TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { ChosenRows } from '@/shell/lists/ChosenRows'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useLeftOut } from '@/shell/lists/useLeftOut'
import { useMatchingSelection } from '@/shell/lists/useMatchingSelection'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { DataTable } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'
import { MetricCard } from '@/ui/MetricCard'
import { appToast } from '@/ui/toast'

/**
 * `por_estado` counts terminals by state; a state may be absent, which the cards read as 0.
 */
type Stats = { total: number; por_estado: Record<string, number>; valorizado: number }
type InventarioSeriesIndexProps = {
  series: PaginatedData<TerminalSerialRecord>
  stats: Stats
  filters: Filters
}

/**
 * The filters that decide which terminals match. Sorting and paging are not among them, as they do
 * not alter the set that can be selected.
 */
const NARROWING = ['search', 'estado']
/**
 * The props a change of state can alter. The filters stay as they are, so they are not asked for
 * again.
 */
const REFRESHED = ['series', 'stats']
/** A pile of terminals is scanned faster than lists are read. */
const REFRESH_AFTER = 800

/**
 * The error is thrown on after the message, so the caller does not take a failure for an empty set
 * of ids. An aborted request ends without a message, since it was given up on purpose.
 */
async function findAllIds(query: Record<string, string>, signal: AbortSignal): Promise<number[]> {
  try {
    return await call<number[]>('GET', route('qpl.inventario.ids'), { query, signal })
  } catch (error) {
    if (!signal.aborted) appToast.error('No se pudieron seleccionar todas las series')
    throw error
  }
}

/** The warehouse's working screen: terminals on their way back to the acquirer. */
export default function InventarioSeriesIndex({ series, stats, filters }: InventarioSeriesIndexProps) {
  const mayEdit = can(useUser(), 'editar inventario qpl')
  const { isOnline } = useOnlineStatus()
  // `filters` has to be among the props: `inForce` is read from it, and without it the screen
  // would not notice that the list has caught up with what was typed.
  const list = useServerList(route('qpl.inventario.index'), filters, { only: ['series', 'stats', 'filters'] })
  // What the list on screen was filtered by, according to the server. A filter that is not set
  // becomes an empty text, so it compares equal to an empty field.
  const inForce = Object.fromEntries(NARROWING.map(name => [name, String(filters[name] ?? '')]))
  const asked = JSON.stringify(NARROWING.map(name => list.value(name)))
  // True once the rows belong to the filters in the fields. After typing `A1` the texts are
  // `["A1",""]` and `["",""]` until the new list is there; meanwhile selecting all is not offered,
  // because the total shown belongs to the former filters. Both sides list the values in the order
  // of `NARROWING`, which the comparison needs.
  const isSettled = asked === JSON.stringify(Object.values(inForce))
  // The key changes when a filter changes and again when the list has caught up. The ids are asked
  // for with the filters in force, so they match the total the user sees.
  const { selection, chooseAll, choosing } = useMatchingSelection(`${asked} ${isSettled}`, signal =>
    findAllIds(inForce, signal),
  )
  const leftOut = useLeftOut('series del inventario', selection)
  const [dialog, setDialog] = useState<'register' | 'import' | 'change' | 'return' | null>(null)
  const { busy, run } = useBusy<unknown>()
  const refresh = useLateRefresh()

  // Used by the row menu, with a single id. A return is not written here: the row replaces the
  // selection, because `StateDialog` works on the selected ids. Any rows chosen before are thereby
  // dropped.
  const setState = (ids: number[], nuevo_estado: string) => {
    if (nuevo_estado === 'devuelta') {
      selection.replace(ids)
      setDialog('return')
      return
    }
    const data = { serie_ids: ids, nuevo_estado }
    // The write goes through `run`, whose `busy` disables the menu items meanwhile. The success
    // text names the new state and is given only for a single terminal.
    void run(() =>
      write('POST', route('qpl.inventario.cambio-estado-masivo'), data, {
        success: ids.length === 1 ? `Estado actualizado a ${inventoryStates.label(nuevo_estado)}` : undefined,
        only: REFRESHED,
        preserveScroll: true,
      }),
    )
  }
  // The dialog and the settling below work with numbers, so the selection's ids are converted once
  // here.
  const chosen = selection.ids.map(Number)
  const waiting = useWaitingIds()

  return (
    <AppLayout
      header={
        <PageHeader
          title="Inventario de Series"
          subtitle="Terminales en camino de vuelta a Pavrel"
          icon={<PackageSearch />}
          badge={
            <Badge tone={isOnline ? 'success' : 'warning'}>{isOnline ? 'En línea' : 'Sin conexión'}</Badge>
          }
          actions={
            mayEdit
              ? [
                  {
                    label: 'Importar',
                    icon: <FileUp />,
                    variant: 'outline',
                    onClick: () => setDialog('import'),
                  },
                  { label: 'Registrar serie', icon: <Plus />, onClick: () => setDialog('register') },
                ]
              : []
          }
        />
      }
    >
      <Head title="Inventario de Series" />
      {mayEdit && <ScanPanel onReceived={refresh} />}
      <StatCards stats={stats} />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Serie, comercio, ticket o guía..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={inventoryStates.options} />
      </ListFilters>
      <DataTable
        label="Series del inventario"
        rows={series.data.map(row => ({ ...row, isWaiting: waiting.has(row.id) }))}
        rowKey={({ id }) => id}
        columns={INVENTORY_COLUMNS}
        sort={list.sort}
        loading={list.loading}
        selection={mayEdit ? selection : undefined}
        hrefOf={({ id }) => route('qpl.inventario.show', id)}
        actions={
          mayEdit
            ? ({ id, estado, isWaiting }) =>
                inventoryStates.options
                  .filter(({ value }) => value !== estado)
                  .map(({ value, label }) => (
                    <MenuItem
                      key={value}
                      icon={inventoryIcon(value)}
                      disabled={busy || isWaiting}
                      onClick={() => setState([id], value)}
                    >
                      {label}
                    </MenuItem>
                  ))
            : undefined
        }
        empty={
          <EmptyList
            icon={PackageSearch}
            isFiltered={list.isFiltered}
            notFound="Ninguna serie cumple los filtros"
            none="No hay series en el inventario"
            purpose="Los terminales que se retiran en las visitas llegan aquí por sí solos."
            action={null}
          />
        }
      />
      <Pagination data={series} />
      {mayEdit && (
        <ChosenRows
          count={selection.ids.length}
          words={['serie seleccionada', 'series seleccionadas']}
          onClear={selection.clear}
          leftOut={leftOut}
          hrefOf={id => route('qpl.inventario.show', id)}
          onChooseAll={
            isOnline && isSettled && !choosing && selection.ids.length < series.meta.total
              ? () => void chooseAll()
              : undefined
          }
          chooseAllText={`Seleccionar las ${formatNumber(series.meta.total)}`}
        >
          <Button variant="outline" onClick={() => setDialog('return')}>
            Devolver
          </Button>
          <Button onClick={() => setDialog('change')}>Cambiar estado</Button>
        </ChosenRows>
      )}
      <RegisterSerialDialog open={dialog === 'register'} onClose={() => setDialog(null)} />
      <ImportStatesDialog open={dialog === 'import'} onClose={() => setDialog(null)} onChanged={refresh} />
      <StateDialog
        kind={dialog === 'change' || dialog === 'return' ? dialog : null}
        ids={chosen}
        onClose={() => setDialog(null)}
        onChanged={outcome => {
          // The selection is emptied only if `settle` says so; otherwise it stays for another try.
          // `settle` must get the same ids that the dialog worked on.
          if (leftOut.settle(chosen, outcome)) selection.clear()
        }}
      />
    </AppLayout>
  )
}

/** Terminals whose new state waits for the connection. */
function useWaitingIds(): Set<number> {
  const requests = useQueuedRequestsTo(route('qpl.inventario.cambio-estado-masivo'))
  // A request the server refused no longer waits, so its rows are free again; one that failed
  // otherwise still counts. With ids 3 and 5 queued and 8 refused, the set holds 3 and 5. The
  // conversion matters because `has` would not find the number 3 under the text `3`.
  return new Set(
    requests
      .filter(({ failure }) => !failure?.refused)
      .flatMap(({ data }) => ('serie_ids' in data ? (data.serie_ids as number[]).map(Number) : [])),
  )
}

/** Asks for the list once the scanner pauses. */
function useLateRefresh(): () => void {
  // A ref keeps the timer across renders without causing one.
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Leaving the screen stops a pending timer, which would otherwise reload whatever page is open
  // by then.
  useEffect(() => () => clearTimeout(timer.current), [])
  // Each call puts the reload off anew. Scans at 0, 500 and 900 ms lead to a single reload at 1700
  // ms.
  return () => {
    clearTimeout(timer.current)
    timer.current = setTimeout(() => router.reload({ only: REFRESHED }), REFRESH_AFTER)
  }
}

/**
 * States with a card of their own, in this order, even when their count is 0. With the total, the
 * other states and the value they make seven cards, which the widest grid sets in seven columns;
 * another state here needs another column.
 */
const SHOWN = ['pendiente', 'atendida', 'retirada', 'devuelta']

function StatCards({ stats: { total, por_estado, valorizado } }: { stats: Stats }) {
  // Any state without its own card is summed up, so none is lost from view. With `pendiente` 4,
  // `verificada` 2 and `descartada` 1 the card shows 3, and its explanation lists the 2 and the 1.
  // States counting 0 are left out of that explanation.
  const others = Object.entries(por_estado).filter(([state, count]) => count > 0 && !SHOWN.includes(state))
  return (
    <div className="grid grid-cols-2 gap-3 phone:grid-cols-4 xl:grid-cols-7 max-xl:*:last:col-span-2">
      <MetricCard title="Total" value={formatNumber(total)} />
      {SHOWN.map(state => (
        <MetricCard
          key={state}
          title={inventoryStates.label(state)}
          value={formatNumber(por_estado[state] ?? 0)}
          tone={inventoryStates.term(state).tone}
        />
      ))}
      <MetricCard
        title="Otros estados"
        value={formatNumber(others.reduce((sum, [, count]) => sum + count, 0))}
        explanation={others.map(([state, count]) => `${inventoryStates.label(state)}: ${count}`).join(' · ')}
      />
      <MetricCard
        title="Valorizado"
        value={formatMoney(valorizado)}
        explanation="Valor de los equipos que aún no se devuelven a Pavrel"
      />
    </div>
  )
}
