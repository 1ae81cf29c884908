/*
 * Puts the incidents on one screen as a table, a kanban or a calendar. Filters, view and page size
 * go through `useServerList`, and the views draw the `tickets` that come back. Changes of
 * technician go through `useTechnicianChange`, whose dialog is drawn once here for whichever view
 * asked. Offline, the last rows stay on screen, while refreshing and exporting are disabled.
 */
import { Head, router } from '@inertiajs/react'
import { CalendarDays, FileSpreadsheet, SquareKanban, Table2 } from 'lucide-react'
import { useState } from 'react'
import type { PaginatedData } from '@/lib/page'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'
import { type BoardChoices, BoardFilters } from '@/servicedesk/terreno/BoardFilters'
import type { BoardRow } from '@/servicedesk/terreno/boardRow'
import { exportBoard } from '@/servicedesk/terreno/exportBoard'
import { LastRefresh } from '@/servicedesk/terreno/LastRefresh'
import { TicketsCalendar } from '@/servicedesk/terreno/TicketsCalendar'
import { TicketsKanban } from '@/servicedesk/terreno/TicketsKanban'
import { TicketsTable } from '@/servicedesk/terreno/TicketsTable'
import { useTechnicianChange } from '@/servicedesk/terreno/useTechnicianChange'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { Pagination } from '@/shell/lists/Pagination'
import { CALENDAR_PLACE } from '@/shell/lists/useCalendarPlace'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

type TicketsIndexProps = BoardChoices & {
  /** All that the filters leave; only the table has pages. */
  tickets: { data: BoardRow[] } | PaginatedData<BoardRow>
  filters: Filters
}

const VIEWS = [
  { value: 'tabla', label: 'Tabla', icon: <Table2 /> },
  { value: 'kanban', label: 'Kanban', icon: <SquareKanban /> },
  { value: 'calendario', label: 'Calendario', icon: <CalendarDays /> },
]
const USUAL_SIZE = '15'

/** The incidents that field technicians have, for those who follow them from a desk. */
export default function TicketsIndex({ tickets, filters, ...choices }: TicketsIndexProps) {
  const { isOnline } = useNetworkInfo()
  const list = useServerList(route('qpl.terreno.tickets.index'), filters, {
    only: ['tickets', 'filters'],
    sortNames: ['sort_by', 'sort_order'],
    looks: ['view_mode', ...CALENDAR_PLACE],
    silentOffline: true,
  })
  // Remembers the table's page size while another view is shown, because `per_page` is emptied for
  // those. A table of 50 that is left for the kanban comes back with 50.
  const [pageSize, setPageSize] = useState(USUAL_SIZE)
  const [refreshing, setRefreshing] = useState(false)
  const exporting = useBusy<void>()
  const { change, dialog } = useTechnicianChange(choices.tecnicos)

  const chosen = list.value('view_mode') || 'tabla'
  // A view waits for its rows: the table's one page would pass for the whole board.
  const shown = isOnline ? String(filters.view_mode || 'tabla') : chosen

  const choose = (view: string) => {
    if (view === chosen) return
    // Only the table has a size to remember. Going from kanban to calendar must leave it alone:
    // `per_page` is empty there, and a remembered 50 would be replaced by 15.
    if (chosen === 'tabla') setPageSize(list.value('per_page') || USUAL_SIZE)
    const isTable = view === 'tabla'
    // The table is the default and is written as an empty `view_mode`, which `chosen` reads back
    // as 'tabla'.
    list.choose({ view_mode: isTable ? '' : view, per_page: isTable ? pageSize : '' })
  }
  const refresh = () =>
    router.reload({
      only: ['tickets'],
      onStart: () => setRefreshing(true),
      // Inertia calls this whether the visit succeeded, failed or was cancelled, so the flag
      // doesn't stay on.
      onFinish: () => setRefreshing(false),
    })
  const order = () => {
    // The names come from the `filters` of the last answer, the values from `list`. View, page,
    // page size and the calendar's place only say how the board is looked at, so they don't go
    // into the export.
    const names = Object.keys(filters).filter(
      name => !['view_mode', 'per_page', 'page', ...CALENDAR_PLACE].includes(name),
    )
    // A filter without a value is dropped, but the sort names go along even when empty: from { a:
    // 'x', b: '', sort_by: '' } the export gets `a` and `sort_by`.
    const inForce = names.filter(name => list.value(name) || name.startsWith('sort_'))
    return exportBoard(Object.fromEntries(inForce.map(name => [name, list.value(name)])))
  }

  // Kanban and calendar report just an id, while the functions in `change` take the whole row. An
  // id that is no longer among the present rows does nothing.
  const byId = (act: (row: BoardRow) => void) => (id: number) => {
    const row = tickets.data.find(row => row.id === id)
    if (row) act(row)
  }
  // Without `change` this is falsy too, and the views below then get no handlers at all.
  const changes = change && {
    onReasignar: byId(change.reassign),
    onDesasignar: byId(change.unassign),
  }

  return (
    <AppLayout
      header={
        <PageHeader
          title="Terreno"
          subtitle="Incidentes en manos de los técnicos"
          badge={!isOnline && <ConnectionBadge isOnline={false} />}
          tabs={{ value: chosen, onChange: choose, items: VIEWS }}
          actions={[
            {
              label: exporting.busy ? 'Exportando...' : 'Exportar',
              icon: <FileSpreadsheet />,
              variant: 'outline',
              disabled: exporting.busy || !isOnline,
              onClick: () => void exporting.run(order),
            },
          ]}
        />
      }
    >
      <Head title="Terreno" />
      <BoardFilters list={list} {...choices}>
        <LastRefresh of={tickets} disabled={!isOnline} busy={refreshing} onRefresh={refresh} />
      </BoardFilters>
      {!isOnline && (
        <Alert tone="warning">
          Sin conexión ves lo último que llegó. Los filtros se aplicarán cuando vuelva.
        </Alert>
      )}
      {shown === 'kanban' ? (
        <TicketsKanban tickets={tickets} isOnline={isOnline} {...changes} />
      ) : shown === 'calendario' ? (
        <TicketsCalendar tickets={tickets} onReasignar={changes?.onReasignar} />
      ) : (
        <>
          <TicketsTable rows={tickets.data} list={list} isOnline={isOnline} change={change} />
          {'meta' in tickets && <Pagination data={tickets} />}
        </>
      )}
      {dialog}
    </AppLayout>
  )
}
