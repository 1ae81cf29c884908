/*
 * Lists the technician's own tickets and lets some of them be selected for the day's work.
 * useOwnTickets turns the server's page into rows and reports the connection; useServerList holds
 * the filter values, which are applied here to the rows while offline. One selection is shared by
 * the list, where tickets are ticked, and by useDayAdding, which posts their ids and supplies the
 * button below the list. Tickets that are finished or whose closing is still waiting can't be
 * selected. Paging is inert without a connection.
 */
import { Head } from '@inertiajs/react'
import { ClipboardList, History, Wifi } from 'lucide-react'
import { type FieldServiceTicketRecord, isFinished } from '@/fieldservice/model/tickets'
import { OwnTicketCards, OwnTicketTable } from '@/fieldservice/technician/OwnTickets'
import { fitsFilters } from '@/fieldservice/technician/ticketFilters'
import { useOwnTickets } from '@/fieldservice/technician/useOwnTickets'
import { useQueuedClosings } from '@/fieldservice/technician/useQueuedClosings'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { useIsStandalone } from '@/lib/device/useIsStandalone'
import type { PaginatedData } from '@/lib/page'
import { can } from '@/lib/user'
import { useSelection } from '@/lib/useSelection'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import type { DayFilter } from '@/shell/visits/dayFilter'
import { QuickDays } from '@/shell/visits/QuickDays'
import { useDayAdding } from '@/shell/visits/useDayAdding'
import { useKeptPages } from '@/shell/visits/useKeptPages'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { EmptyState } from '@/ui/EmptyState'

/**
 * The values are used as estado, both in the request and in the offline filter, so they have to
 * match the codes that the tickets carry. The labels can change freely.
 */
const STATES = [
  { value: 'pendiente', label: '🆕 Pendiente' },
  { value: 'asignado', label: '📋 Asignado' },
  { value: 'en_ruta', label: '🚗 En Ruta' },
  { value: 'en_sitio', label: '📍 En Sitio' },
  { value: 'en_progreso', label: '🔧 En Progreso' },
]

type MisIncidentesProps = {
  tickets: PaginatedData<FieldServiceTicketRecord>
  /** Tickets that are among the day's work already. */
  enJornada?: number[]
  /** The agreed day of each open ticket, on whatever page of the list it stands. */
  fechas?: (string | null)[]
  filters?: Filters
}

/** The technician's own tickets, from which the day's work is chosen. */
export default function FieldServiceMisIncidentes({
  tickets,
  enJornada = [],
  fechas = [],
  filters = {},
}: MisIncidentesProps) {
  const empresa = useTenantId()
  useTenantEntityRealtime('FieldServiceTicket', empresa)
  const { isMobile } = useDeviceDetection()
  const isStandalone = useIsStandalone()
  // Work with rows from here on, not with tickets.data; the list and the adding have to agree on
  // which tickets there are.
  const { rows, isOnline } = useOwnTickets(tickets.data)
  // Both the page to be kept and the target of the "Mi Jornada" action. That action stays enabled
  // offline, unlike the one for the history, and so relies on the page having been kept.
  const day = route('fieldservice.tecnico.mi-jornada', { empresa })
  // The permission chooses the argument and not whether the hook is called, since React needs the
  // same hooks in the same order on each render. Without the permission there is no page to keep,
  // hence the empty list.
  useKeptPages(can(useUser(), 'ver jornada field service') ? [day] : [], isOnline)
  // A ticket with a 'waiting' closing is barred from the selection below even while its stored
  // state isn't a finished one. The technician has already closed it on this device, and adding it
  // to the day would make no sense.
  const closingOf = useQueuedClosings()
  const selection = useSelection()
  // enJornada and fechas are asked for along with the tickets, so the marks for tickets already in
  // the day and the dates of the quick day filter keep up with the list. Left out, they would keep
  // the values of an earlier load.
  const list = useServerList(route('fieldservice.tecnico.mis-incidentes', { empresa }), filters, {
    only: ['tickets', 'enJornada', 'fechas', 'filters'],
    silentOffline: true,
  })
  // Read from the list and not from the filters prop, so the offline filter follows what is chosen
  // now without an answer from the server. The cast on filtro is a promise to the compiler;
  // nothing checks the value at run time.
  const asked = {
    search: list.value('search'),
    estado: list.value('estado'),
    filtro: list.value('filtro') as DayFilter | '',
  }
  // The server has narrowed them already, as long as it can be asked.
  const shown = isOnline ? rows : rows.filter(ticket => fitsFilters(ticket, asked))

  // Receives rows and not the narrowed list, so a ticket that was ticked and then hidden by an
  // offline filter is still among the candidates. The name joins two parts that may be missing:
  // number 'FS-12' without a client gives 'FS-12', because trim takes off the space left over.
  const adding = useDayAdding({
    list: 'jornada de terreno',
    url: route('fieldservice.tecnico.mi-jornada.agregar', { empresa }),
    selection,
    shown: rows.map(({ id, numero_ticket, cliente }) => ({
      key: id,
      id,
      name: `${numero_ticket ?? ''} ${cliente?.nombre ?? ''}`.trim(),
    })),
    // The body carries plain ids: choosing tickets 4 and 9 posts tickets as [4, 9].
    bodyOf: chosen => ({ tickets: chosen.map(({ id }) => id) }),
  })

  // Cards on a phone and a table elsewhere, with the same props for both. If isMobile changes,
  // React mounts the other component afresh, but the selection survives because it is held in this
  // screen.
  const Rows = isMobile ? OwnTicketCards : OwnTicketTable
  return (
    <AppLayout
      header={
        <PageHeader
          title="Mis Tickets"
          subtitle="Elige los que atenderás hoy"
          badge={
            <span className="flex items-center gap-2">
              <Badge icon={false}>{tickets.meta.total}</Badge>
              {isStandalone && (
                <Badge tone="info" icon={<Wifi />} className="max-phone:hidden">
                  PWA
                </Badge>
              )}
              {!isMobile && <ConnectionBadge isOnline={isOnline} />}
            </span>
          }
          actions={[
            {
              label: 'Mi Jornada',
              icon: <ClipboardList />,
              href: day,
              variant: 'outline',
            },
            {
              label: 'Historial',
              icon: <History />,
              href: route('fieldservice.tecnico.historial', { empresa }),
              variant: 'outline',
              disabled: !isOnline,
            },
          ]}
        />
      }
    >
      <Head title="Mis Tickets - Técnico" />
      {!isOnline && (
        <Alert tone="warning">Modo offline. Los tickets se abrirán cuando vuelvas a estar conectado.</Alert>
      )}
      <QuickDays
        dates={fechas.map(day => day ?? undefined)}
        value={asked.filtro}
        onChange={filtro => list.choose({ filtro })}
      />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar ticket, cliente o dirección..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={STATES} />
      </ListFilters>
      {adding.leftOut}
      <Rows
        rows={shown}
        isOnline={isOnline}
        selection={selection}
        canSelect={ticket => !isFinished(ticket) && closingOf(ticket) !== 'waiting'}
        inDay={new Set(enJornada)}
        closingOf={closingOf}
        loading={list.loading}
        empty={
          <EmptyState
            title={list.isFiltered ? 'Ningún ticket con estos filtros' : 'No tienes tickets asignados'}
          />
        }
      />
      <div inert={!isOnline} className="inert:opacity-50">
        <Pagination data={tickets} />
      </div>
      {adding.button}
    </AppLayout>
  )
}
