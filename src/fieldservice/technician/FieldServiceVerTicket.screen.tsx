/*
 * Shows one ticket to a technician and decides whether, and how, its closing can be opened. The
 * props from the server are combined with what this device holds in its queue: closing drives the
 * state badge and the button's wording, and refused brings back a closing that was turned down.
 * From these, from who owns the ticket and from its state comes closingPage, and from that close,
 * a single description of the button that is drawn either in the page header or in the bar on
 * phones.
 */
import { Head } from '@inertiajs/react'
import { PencilLine, SquareCheckBig } from 'lucide-react'
import { useState } from 'react'
import type { DynamicAnswer } from '@/fieldservice/model/dynamicFields'
import { visitedFieldTicket } from '@/fieldservice/model/fieldVisit'
import {
  EstadoTicketBadge,
  type FieldServiceTicketRecord,
  isFinished,
  PrioridadTicketBadge,
  type ServicePointContactRecord,
} from '@/fieldservice/model/tickets'
import { ContactCards } from '@/fieldservice/technician/ContactCards'
import type { SiteAccessInfo } from '@/fieldservice/technician/SiteAccess'
import { ScheduledVisit, TicketState } from '@/fieldservice/technician/TicketParts'
import { TicketVisits } from '@/fieldservice/technician/TicketVisits'
import { TicketWay } from '@/fieldservice/technician/TicketWay'
import { useQueuedClosings } from '@/fieldservice/technician/useQueuedClosings'
import { TicketAnswers } from '@/fieldservice/tickets/TicketAnswers'
import { newestFirst, TicketChanges } from '@/fieldservice/tickets/TicketChanges'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { fullName } from '@/lib/people'
import { routeIfKnown } from '@/lib/routes'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { useFreshProps } from '@/shell/useFreshProps'
import { ActionBar } from '@/shell/visits/ActionBar'
import { RefusedClosing, refusedClosing } from '@/shell/visits/closing/RefusedClosing'
import type { ExpenseReportRecord } from '@/shell/visits/expenses/expenseReport'
import { InOtherHands } from '@/shell/visits/InOtherHands'
import { OpenRecord } from '@/shell/visits/OpenRecord'
import { queuedVisit } from '@/shell/visits/queuedVisit'
import { useKeptPages } from '@/shell/visits/useKeptPages'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

/** Changes of a ticket that are shown at first. */
const FEW = 5

type VerTicketProps = {
  /**
   * The only required prop: the three lists fall back to empty ones, and acceso is handed on to
   * TicketWay even when it is undefined.
   */
  ticket: FieldServiceTicketRecord
  respuestas?: DynamicAnswer[]
  contactos?: ServicePointContactRecord[]
  acceso?: SiteAccessInfo
  /** The technician's own, of all visits. */
  rendiciones?: ExpenseReportRecord[]
}

/** One ticket for its technician: where to go, whom to call, what happened so far, and the way to the closing. */
export default function FieldServiceVerTicket(props: VerTicketProps) {
  const { ticket, respuestas = [], contactos = [], acceso, rendiciones = [] } = props
  const empresa = useTenantId()
  const { isOnline } = useOnlineStatus()
  // Decides where close is drawn: in the header's actions when false, in the ActionBar at the end
  // when true, so the button never stands in both.
  const { isMobile } = useDeviceDetection()
  useFreshProps('ticket', 'respuestas', 'rendiciones')
  useTenantEntityRealtime('FieldServiceTicket', empresa)
  // The hook returns a lookup, called here at once for this ticket. 'waiting' hides the closing
  // button and shows the notice, 'refused' turns the button into a correction, and any other
  // result leaves the plain closing.
  const closing = useQueuedClosings()(ticket)
  // The ticket is first put into the general form of a visit, so that the shared queue code can
  // look for its closing among the queued requests. The result serves both as a condition for
  // closingPage and as the data of the RefusedClosing notice.
  const refused = refusedClosing(
    queuedVisit(visitedFieldTicket(ticket, 'tecnico', empresa), useQueuedRequests()).closing,
  )
  // The comparison is strict: a ticket whose tecnico_id is null is not anyone's own, not even when
  // no user is known, since null differs from undefined.
  const isOwn = ticket.tecnico_id === useUser()?.id
  // A refused closing outweighs both obstacles. A colleague's ticket or a finished one normally
  // gives undefined, but with a refused closing it still gets the route, because what was entered
  // could not be corrected otherwise. When undefined, it also leaves the list of pages to keep
  // empty; the hook itself still has to run on every render.
  const closingPage =
    (!isOwn || isFinished(ticket)) && !refused
      ? undefined
      : routeIfKnown('fieldservice.tecnico.cerrar-ticket', { empresa, ticket: ticket.id })
  // The visit may end in a basement.
  const kept = useKeptPages(closingPage ? [closingPage] : [], isOnline)
  // Falsy without a page or while a closing waits to be sent, so no second closing can be started
  // from here in the meantime. Offline the button stays visible but is disabled unless its page
  // was kept: isOnline false and kept lacking closingPage gives disabled true, while either one
  // being true enables it.
  const close = closingPage &&
    closing !== 'waiting' && {
      label: closing === 'refused' ? 'Corregir cierre' : 'Cerrar ticket',
      icon: closing === 'refused' ? <PencilLine aria-hidden /> : <SquareCheckBig aria-hidden />,
      href: closingPage,
      disabled: !isOnline && !kept.has(closingPage),
    }

  const { numero_ticket, titulo, estado, tipo_equipo, equipo_marca_modelo, equipo_serie } = ticket
  // The keys built from ticket.id on TicketWay, TicketVisits and TicketHistory make React start
  // them afresh when the page is given another ticket. Without them an unfolded history or an open
  // form would carry over to the next ticket.
  return (
    <AppLayout
      header={
        <PageHeader
          title={numero_ticket ?? 'Ticket'}
          subtitle={titulo}
          badge={
            <TicketState closing={closing}>
              {/* Paused work is still to be begun for whoever does it. */}
              <EstadoTicketBadge estado={estado === 'pausado' ? 'pendiente' : estado} />
            </TicketState>
          }
          backHref={route('fieldservice.tecnico.mis-incidentes', { empresa })}
          // On phones it stands under the thumb.
          actions={close && !isMobile ? [close] : []}
        />
      }
    >
      <Head title={`${numero_ticket} ${titulo ?? ''}`} />
      {closing === 'waiting' && (
        <Alert tone="warning">
          <p className="font-medium">Cierre guardado en este dispositivo</p>
          <p>Se enviará cuando vuelva la conexión. No tienes que hacer nada más.</p>
        </Alert>
      )}
      {!isOwn && !isFinished(ticket) && (
        <InOtherHands
          record="ticket"
          technician={{ id: ticket.tecnico_id, name: fullName(ticket.tecnico) }}
          ownWork={{
            href: route('fieldservice.tecnico.mis-incidentes', { empresa }),
            label: 'Ir a mis tickets',
          }}
        />
      )}
      {refused && (
        <RefusedClosing closing={refused}>
          <p className="w-full">
            Ábrelo para corregirlo y enviarlo de nuevo: conserva todo lo que ingresaste.
          </p>
        </RefusedClosing>
      )}
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <div className="flex min-w-0 flex-col gap-4">
          <TicketWay key={ticket.id} ticket={ticket} access={acceso} isOnline={isOnline} />
          <ContactCards contacts={contactos} ticketNumber={numero_ticket} />
        </div>
        <div className="flex min-w-0 flex-col gap-4">
          <Card title={titulo || 'Trabajo'}>
            <Facts
              facts={[
                ['Agendado', <ScheduledVisit key="agenda" moment={ticket.fecha_agendada} />],
                ['Prioridad', <PrioridadTicketBadge key="prioridad" prioridad={ticket.prioridad} />],
                ['Servicio', ticket.servicio?.nombre],
                ['Tipo', ticket.tipo_ticket?.nombre],
                ['Cliente', ticket.cliente?.nombre || ticket.cliente?.razon_social],
                ['Lugar en el sitio', ticket.ubicacion_descripcion || false],
                ['Equipo', [tipo_equipo?.nombre, equipo_marca_modelo].filter(Boolean).join(' · ') || false],
                ['Serie', equipo_serie ? <code key="serie">{equipo_serie}</code> : false],
                ['Descripción', ticket.descripcion || false],
                ['Observaciones', ticket.observaciones || false],
              ]}
            />
          </Card>
          <TicketAnswers answers={respuestas} />
          <TicketVisits key={ticket.id} ticket={ticket} reports={rendiciones} />
          <TicketHistory key={`historial-${ticket.id}`} ticket={ticket} />
        </div>
      </div>
      {close && isMobile && (
        <ActionBar>
          <OpenRecord
            href={close.href}
            disabled={close.disabled}
            name={close.label}
            look={{ variant: 'default' }}
          >
            {close.icon}
            {close.label}
          </OpenRecord>
        </ActionBar>
      )}
    </AppLayout>
  )
}

function TicketHistory({ ticket }: { ticket: FieldServiceTicketRecord }) {
  const [isWhole, setIsWhole] = useState(false)
  // Ordered before it is cut, so that the few shown at first are the latest. A missing historial
  // counts as empty and gives the title 'Historial (0)'.
  const changes = newestFirst(ticket.historial ?? [])
  // Counted from the full list and not from what is visible: 8 changes give 3, so five are shown
  // and the button offers 3 more. Five or fewer give zero or less and no button. As isWhole plays
  // no part, the button remains after unfolding and can fold the list again.
  const rest = changes.length - FEW
  return (
    <Card title={`Historial (${changes.length})`}>
      <TicketChanges changes={isWhole ? changes : changes.slice(0, FEW)} />
      {rest > 0 && (
        <Button variant="ghost" className="mt-2 w-full text-primary-ink" onClick={() => setIsWhole(!isWhole)}>
          {isWhole ? 'Mostrar menos' : `Ver más (${rest} restantes)`}
        </Button>
      )}
    </Card>
  )
}
