/*
 * Shows a technician's finished tickets, from the server while there is a connection and from the
 * device without one. useServerList holds the search word and the chosen ending; useOwnTickets
 * reports the connection and supplies the device's rows, and found picks between the two sources.
 * Online the server's page is shown as it came, with links to the other pages. Offline the search
 * word is applied here and a button asks for more rows. The filters are disabled then, so the word
 * that counts is the one already entered.
 */
import { Head } from '@inertiajs/react'
import { ArrowLeft, History, Wifi } from 'lucide-react'
import { FINISHED_STATES, type FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { PastTicketCards, PastTicketTable } from '@/fieldservice/technician/PastTickets'
import { useOwnTickets } from '@/fieldservice/technician/useOwnTickets'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { useIsStandalone } from '@/lib/device/useIsStandalone'
import { counted } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { EmptyState } from '@/ui/EmptyState'

/**
 * The values travel as filtro and have to be codes the server knows; the labels are for display.
 */
const ENDINGS = [
  { value: 'exitoso', label: '✅ Exitoso' },
  { value: 'sin_exito', label: '❌ Sin Éxito' },
  { value: 'en_espera', label: '⏳ En Espera' },
  { value: 'cerrado', label: 'Cerrado' },
]

/** So many of the tickets that the device knows are shown at first. */
const FEW = 50
/** All that one technician finishes in years: a search goes through everything that the device knows. */
const ALL = 10_000

/**
 * Stands in when the page comes without tickets, so data, total and links can be read unchecked.
 * As one constant it gives the same data array on each render, where a literal default would make
 * a new one and look like a change to useOwnTickets.
 */
const NOTHING: LinkedData<FieldServiceTicketRecord> = { data: [], from: null, to: null, total: 0, links: [] }

type HistorialProps = { tickets?: LinkedData<FieldServiceTicketRecord>; filters?: Filters }

/** What the technician has finished. Without a connection, what this device knows of it. */
export default function FieldServiceHistorial({ tickets = NOTHING, filters = {} }: HistorialProps) {
  const empresa = useTenantId()
  const { isMobile } = useDeviceDetection()
  const isStandalone = useIsStandalone()
  // Just these two are handed on to the list, whatever else filters may carry.
  const { search, filtro } = filters
  const list = useServerList(
    route('fieldservice.tecnico.historial', { empresa }),
    { search, filtro },
    { only: ['tickets'], wait: 500, silentOffline: true },
  )
  // Lowered once here, because the comparison below lowers the ticket's text as well.
  const words = list.value('search').toLowerCase()
  // Asks for finished tickets, the latest updated first. The search word is matched after the rows
  // are read, so with a word the page grows from 50 to 10,000: a match in row 60 would be missed
  // otherwise.
  const {
    rows: known,
    isOnline,
    hasMore,
    showMore,
  } = useOwnTickets(tickets.data, {
    isWhole: false,
    where: { estado: FINISHED_STATES },
    sortField: 'updated_at',
    sortOrder: 'DESC',
    pageSize: words ? ALL : FEW,
  })
  // Offline the word is looked for in the number and the title, in any case: "fs-12" finds
  // "FS-123". A missing number or title simply doesn't match, and an empty word lets all the rows
  // through.
  const found = isOnline
    ? tickets.data
    : known.filter(
        ({ numero_ticket, titulo }) =>
          !words || [numero_ticket, titulo].some(text => text?.toLowerCase().includes(words)),
      )
  // The server's count, shown in the badge offline too, so it can differ from the number of rows
  // on the screen.
  const total = tickets.total ?? 0

  // Both components take the same props, so the choice is made once here and a new prop has to be
  // understood by both.
  const Rows = isMobile ? PastTicketCards : PastTicketTable
  return (
    <AppLayout
      header={
        <PageHeader
          title="Historial"
          subtitle="Tickets finalizados"
          icon={<History />}
          badge={
            <span className="flex items-center gap-2">
              <Badge icon={false}>{counted(total, 'ticket')}</Badge>
              {isStandalone && (
                <Badge tone="info" icon={<Wifi />} className="max-phone:hidden">
                  PWA
                </Badge>
              )}
              <span className="max-phone:hidden">
                <ConnectionBadge isOnline={isOnline} online="Online" offline="Offline" />
              </span>
            </span>
          }
          actions={[
            {
              label: 'Activos',
              isBack: true,
              icon: <ArrowLeft />,
              href: route('fieldservice.tecnico.mis-incidentes', { empresa }),
              variant: 'outline',
              disabled: !isOnline,
            },
          ]}
        />
      }
    >
      <Head title="Historial - Técnico FS" />
      {!isOnline && (
        <Alert tone="warning">Modo offline activado. Los datos mostrados pueden no estar actualizados.</Alert>
      )}
      <search>
        <fieldset disabled={!isOnline} className="flex flex-wrap items-center gap-2">
          <SearchFilter
            list={list}
            placeholder={isMobile ? 'Buscar...' : 'Buscar por ticket, cliente, punto de servicio...'}
          />
          <SelectFilter
            list={list}
            name="filtro"
            all="Todos"
            options={ENDINGS}
            onChoose={value => list.type('filtro', value)}
          />
        </fieldset>
      </search>
      {found.length === 0 ? (
        <div className="card">
          <EmptyState
            icon={History}
            title="No hay tickets finalizados"
            description="Los tickets completados aparecerán aquí"
          />
        </div>
      ) : (
        <Rows rows={found} isOnline={isOnline} />
      )}
      {!isOnline && hasMore && (
        <Button variant="outline" className="self-center" onClick={showMore}>
          Mostrar más
        </Button>
      )}
      {isOnline && <LinkPager data={tickets} />}
    </AppLayout>
  )
}
