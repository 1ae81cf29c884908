/*
 * Shows the access log with a search, a panel of filters and pages. `useServerList` holds the
 * filters, and the search, the panel and the button that clears them work on that one object. The
 * entries come from the server as props and appear as cards on a phone or as a table elsewhere, or
 * give way to a text when there are none.
 */
import { Head } from '@inertiajs/react'
import { Funnel, Shield, ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import { AccessLogCards } from '@/accounts/accessLog/AccessLogCards'
import { AccessLogFilters, NARROWING } from '@/accounts/accessLog/AccessLogFilters'
import { EventBadge, type EventTypes, ResultBadge, whenOf, whoOf } from '@/accounts/accessLog/entry'
import type { AccessLogRecord } from '@/accounts/model/accessLog'
import type { UserChoice } from '@/accounts/model/users'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import type { PaginatedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { SearchFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'

type AccessLogIndexProps = {
  accessLogs: PaginatedData<AccessLogRecord>
  filters?: Filters
  users?: UserChoice[]
  eventTypes?: EventTypes
}

/**
 * The defaults let the page draw with `accessLogs` alone: no filters set, no people to choose, and
 * events shown by their raw names.
 */
export default function AccessLogIndex({
  accessLogs,
  filters = {},
  users = [],
  eventTypes = {},
}: AccessLogIndexProps) {
  const { isMobile } = useDeviceDetection()
  const list = useServerList(route('users.access-logs.index'), filters, { wait: 500 })
  // The search is left out on purpose of the badge and the "Limpiar" button, which speak for the
  // panel. Searching alone therefore shows neither, though pressing the button also empties the
  // search and `per_page`.
  const isNarrowed = NARROWING.some(name => list.value(name) !== '')
  // Read on the first render alone: a page that arrives with a filter set opens its panel. Later
  // choices neither open nor close it; that is up to the button.
  const [panelOpen, setPanelOpen] = useState(isNarrowed)
  // Here the search does count, because it too can be the reason for an empty list, and the text
  // then suggests other filters instead of saying that events will appear.
  const isFiltered = isNarrowed || list.value('search') !== ''
  return (
    <AppLayout
      header={
        <PageHeader
          title="Log de Accesos"
          subtitle="Registro de inicios de sesión, logouts y eventos de seguridad"
          icon={<ShieldCheck />}
        />
      }
    >
      <Head title="Log de Accesos" />
      <search className="flex flex-col gap-3">
        <div className="flex flex-wrap items-center gap-2">
          <SearchFilter list={list} placeholder="Buscar por email, IP o nombre..." />
          <Button variant="outline" aria-expanded={panelOpen} onClick={() => setPanelOpen(!panelOpen)}>
            <Funnel />
            Filtros
            {isNarrowed && <Badge tone="primary">Activos</Badge>}
          </Button>
          {isNarrowed && (
            <Button
              variant="ghost"
              className="text-primary-ink"
              onClick={() =>
                list.choose(Object.fromEntries([...NARROWING, 'search', 'per_page'].map(name => [name, ''])))
              }
            >
              Limpiar
            </Button>
          )}
        </div>
        {panelOpen && <AccessLogFilters list={list} users={users} eventTypes={eventTypes} />}
      </search>
      {accessLogs.data.length === 0 ? (
        <div className="card">
          <EmptyState
            icon={Shield}
            title="No hay registros de acceso"
            description={
              isFiltered ? 'Intenta con otros filtros de búsqueda' : 'Los eventos de acceso aparecerán aquí'
            }
          />
        </div>
      ) : isMobile ? (
        <AccessLogCards entries={accessLogs.data} types={eventTypes} />
      ) : (
        <DataTable
          label="Log de Accesos"
          rows={accessLogs.data}
          rowKey={entry => entry.id}
          columns={columnsWith(eventTypes)}
          loading={list.loading}
          empty={null}
        />
      )}
      <Pagination data={accessLogs} />
    </AppLayout>
  )
}

/**
 * A function and not a constant, since the event column needs the names that come with the page.
 * It stands below the component that uses it, which works because it is first called on rendering,
 * when the module has been evaluated.
 */
const columnsWith = (types: EventTypes): Column<AccessLogRecord>[] => [
  {
    key: 'created_at',
    header: 'Fecha',
    className: 'whitespace-nowrap tabular-nums',
    width: '10.75rem',
    cell: whenOf,
  },
  {
    key: 'event',
    header: 'Evento',
    width: '12rem',
    cell: entry => <EventBadge entry={entry} types={types} />,
  },
  { key: 'user', header: 'Usuario', cell: entry => <TwoLines first={whoOf(entry)} /> },
  {
    key: 'email',
    header: 'Email',
    // The first line of `TwoLines` is given a normal weight here, so that the email does not
    // compete with the person beside it.
    cell: ({ email }) => <TwoLines first={<span className="font-normal">{email || '-'}</span>} />,
  },
  {
    key: 'ip_address',
    header: 'IP',
    className: 'wrap-anywhere tabular-nums',
    width: '7.5rem',
    // `||` turns an empty string into the dash as well as null, so the cell is not left blank.
    cell: ({ ip_address }) => ip_address || '-',
  },
  { key: 'method', header: 'Método', width: '6.25rem', cell: ({ method }) => method || '-' },
  { key: 'success', header: 'Resultado', width: '5.75rem', cell: entry => <ResultBadge entry={entry} /> },
]
