/*
 * Builds the page with the technician's open work. The rows the server sent go through
 * useWorkRows, then through filterWork with the current filters, and end in a table or, on phones,
 * in cards. The filters live in state and are copied to session storage at each change. One
 * selection is shared by the list and by useDayAdding, which supplies both the button under the
 * list and the notice above it. Without a connection a row can be opened only if its page is among
 * those useKeptPages reports.
 */
import { Head } from '@inertiajs/react'
import { ClipboardList, History, Route, Search } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { routeIfKnown } from '@/lib/routes'
import { readStored, session, writeStored } from '@/lib/storage'
import { can } from '@/lib/user'
import { useSelection } from '@/lib/useSelection'
import { useUser } from '@/lib/useUser'
import { useWorkRows } from '@/servicedesk/technician/useWorkRows'
import { WorkCards } from '@/servicedesk/technician/WorkCards'
import { WorkTable } from '@/servicedesk/technician/WorkTable'
import { filterWork, NO_FILTERS, STATE_FILTERS, type WorkFilters } from '@/servicedesk/technician/workFilters'
import { rowKey, type WorkListRow } from '@/servicedesk/technician/workListRow'
import { addressOfPage, nameOfRow, pagesOfVisit, plannedDate } from '@/servicedesk/technician/workRowTexts'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { useFreshProps } from '@/shell/useFreshProps'
import { QuickDays } from '@/shell/visits/QuickDays'
import { useDayAdding } from '@/shell/visits/useDayAdding'
import { useKeptPages } from '@/shell/visits/useKeptPages'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { EmptyState } from '@/ui/EmptyState'

/**
 * Key of the filters in session storage. Reading and writing must use the same one, or the choice
 * is lost on the way back from an incident.
 */
const FILTERS = 'mis_incidentes_filtros'

/**
 * The names are resolved when the header is drawn, and an entry whose route isn't known gets no
 * button. Without a connection only entries with isKept stay enabled, so that mark belongs only on
 * pages a phone really holds.
 */
const OTHER_PAGES: { name: string; label: string; icon: ReactNode; isKept?: boolean }[] = [
  // Phones keep it for where there is no connection.
  { name: 'qpl.mi-panel.mi-jornada.index', label: 'Mi Jornada', icon: <ClipboardList />, isKept: true },
  { name: 'qpl.mi-panel.optimizar-rutas', label: 'Optimizar Rutas', icon: <Route /> },
  { name: 'qpl.mi-panel.historial', label: 'Historial', icon: <History /> },
]

/**
 * Both may be missing: the empty defaults then lead to the empty state instead of a failing map.
 * The strings of enJornada become the set that tells the list what is already in the day.
 */
type MisIncidentesProps = { registros?: WorkListRow[]; enJornada?: string[] }

/** The technician's open work: incidents, providers' tickets and field tasks in one list. */
export default function MisIncidentes({ registros = [], enJornada = [] }: MisIncidentesProps) {
  useFreshProps('registros', 'enJornada')
  const { rows, isOnline } = useWorkRows(registros)
  // An array rather than a single value, so that somebody without the permission adds nothing to
  // the kept pages when it is spread below.
  const day = can(useUser(), 'ver mi jornada') ? [route('qpl.mi-panel.mi-jornada.index')] : []
  // Takes every row that was sent, not the filtered ones, so that a filter never decides which
  // pages can be opened offline.
  const kept = useKeptPages([...day, ...registros.flatMap(pagesOfVisit)], isOnline)
  const { isMobile } = useDeviceDetection()
  const selection = useSelection()
  // The way back from an incident leads to the same part of the list.
  const [filters, setFilters] = useState(() => ({
    ...NO_FILTERS,
    ...readStored<WorkFilters>(FILTERS, session),
  }))
  // Merges the changed fields into the present filters and gives the same object to state and
  // storage. A new search text thus leaves the chosen day and state alone. Fields that change
  // together belong in one call: two calls from one render both start from the same old filters,
  // and the second would undo the first.
  const change = (changes: Partial<WorkFilters>) => {
    const next = { ...filters, ...changes }
    setFilters(next)
    writeStored(FILTERS, next, session)
  }
  // The empty string means "no filter" in each field, so a single filled one is enough. This
  // chooses between the two empty texts and offers the button that resets everything.
  const isFiltered = Object.values(filters).some(value => value !== '')
  const shown = filterWork(rows, filters, new Date())
  // Gets all rows, not the filtered ones, so a row chosen before a filter hid it is still among
  // them. The key has to come from rowKey, as the list mixes several kinds of record. A row
  // without a number gets only its name, since trim removes the space left in front.
  const adding = useDayAdding({
    list: 'jornada del técnico',
    url: route('qpl.mi-panel.mi-jornada.agregar'),
    selection,
    shown: rows.map(row => ({
      key: rowKey(row),
      id: row.id,
      name: `${row.incidente ?? ''} ${nameOfRow(row)}`.trim(),
      tipo: row._tipo,
    })),
    // The type goes along with each id, because an id alone doesn't say which kind of record is
    // meant.
    bodyOf: chosen => ({ registros: chosen.map(({ tipo, id }) => ({ tipo, id })) }),
  })

  // The capital letter matters: JSX would take a lowercase name for an HTML element. Both
  // components must accept the same props.
  const Rows = isMobile ? WorkCards : WorkTable
  return (
    <AppLayout
      header={
        <PageHeader
          title="Mis Incidentes"
          badge={
            <span className="flex items-center gap-2">
              <Badge icon={false}>{rows.length}</Badge>
              {(!isOnline || !isMobile) && <ConnectionBadge isOnline={isOnline} />}
            </span>
          }
          actions={OTHER_PAGES.flatMap(({ name, label, icon, isKept }): PageHeaderAction[] => {
            const href = routeIfKnown(name)
            // An empty array makes flatMap drop the entry. Offline, Mi Jornada stays enabled while
            // Historial is shown but disabled.
            return href ? [{ label, icon, href, variant: 'outline', disabled: !isOnline && !isKept }] : []
          })}
        />
      }
    >
      <Head title="Mis Incidentes" />
      <QuickDays
        dates={rows.map(plannedDate)}
        value={filters.filtro}
        onChange={filtro => change({ filtro })}
      />
      <search className="grid grid-cols-[1fr_auto] gap-2 phone:flex">
        <div className="relative phone:w-80">
          <Search
            className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
            aria-hidden
          />
          <input
            inputMode="search"
            aria-label="Buscar incidente"
            placeholder="Buscar..."
            className="control pl-8"
            value={filters.search}
            onChange={event => change({ search: event.target.value })}
          />
        </div>
        <select
          aria-label="Estado"
          className="control w-auto"
          value={filters.estado_tecnico}
          onChange={event => change({ estado_tecnico: event.target.value })}
        >
          <option value="">Todos</option>
          {STATE_FILTERS.map(({ value, label }) => (
            <option key={value} value={value}>
              {label}
            </option>
          ))}
        </select>
      </search>
      {adding.leftOut}
      <Rows
        rows={shown}
        canOpen={row => isOnline || kept.has(addressOfPage(row))}
        selection={selection}
        inDay={new Set(enJornada)}
        empty={
          <EmptyState
            title={isFiltered ? 'Nada con estos filtros' : 'No tienes trabajo pendiente'}
            action={
              isFiltered && (
                <Button variant="outline" onClick={() => change(NO_FILTERS)}>
                  Ver todo
                </Button>
              )
            }
          />
        }
      />
      {adding.button}
    </AppLayout>
  )
}
