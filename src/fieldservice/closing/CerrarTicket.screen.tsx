/*
 * Decides what someone who opens a ticket's closing page gets to see. The ticket and mode become a
 * visited record, which is matched against the requests queued on the device; the outcome is a
 * notice, nothing, or the closing form. A closing that waits in the queue comes before the
 * ticket's own state, as the server's copy may not know of it yet.
 */
import { Head } from '@inertiajs/react'
import { CierreTicket } from '@/fieldservice/closing/CierreTicket'
import { type ClosingMode, visitedFieldTicket } from '@/fieldservice/model/fieldVisit'
import { canBeClosed, type FieldServiceTicketRecord, isFinished } from '@/fieldservice/model/tickets'
import { useTenantId } from '@/lib/useTenantId'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { refusedClosing } from '@/shell/visits/closing/RefusedClosing'
import { useClosingPage } from '@/shell/visits/closing/useClosingPage'
import { queuedVisit } from '@/shell/visits/queuedVisit'
import { Alert } from '@/ui/Alert'
import { ButtonLink } from '@/ui/Button'

type CerrarTicketProps = {
  ticket: FieldServiceTicketRecord
  modo: ClosingMode
  firmaUsuario?: string | null
}

/** Ends a visit to a ticket, from its coordinator's desk or from the site. */
export default function CerrarTicket({ ticket, modo, firmaUsuario = null }: CerrarTicketProps) {
  const record = visitedFieldTicket(ticket, modo, useTenantId())
  // Looks for a closing of this visit among the queued requests; `refused` then picks out one that
  // was not accepted.
  const { closing } = queuedVisit(record, useQueuedRequests())
  const refused = refusedClosing(closing)
  // The rule depends on the mode: a technician may close any ticket that isn't finished, while
  // other modes follow `canBeClosed`.
  const isOpen = modo === 'tecnico' ? !isFinished(ticket) : canBeClosed(ticket)
  const hasWork = useClosingPage(record, closing, true)
  const title = `Cerrar Ticket #${ticket.numero_ticket}`

  // The order of the cases matters. A queued closing that wasn't refused wins, so the same visit
  // isn't closed twice. Next, a page without work draws no body. A refused closing then opens the
  // form even when `isOpen` is false, so that it can be corrected.
  return (
    <AppLayout
      header={<PageHeader title={title} subtitle={ticket.titulo} actions={[backAction(record.page)]} />}
    >
      <Head title={title} />
      {closing && !refused ? (
        <Done tone="warning" title="Cierre guardado en este dispositivo" href={record.page}>
          Se enviará cuando vuelva la conexión. No tienes que hacer nada más.
        </Done>
      ) : !hasWork ? null : isOpen || refused ? (
        <CierreTicket
          // Each ticket has a form of its own.
          key={ticket.id}
          ticket={ticket}
          record={record}
          firmaUsuario={firmaUsuario}
          refused={refused}
        />
      ) : (
        <Done tone="info" title="Este ticket ya está cerrado" href={record.page}>
          La visita quedó registrada en su historial.
        </Done>
      )}
    </AppLayout>
  )
}

type DoneProps = { tone: 'warning' | 'info'; title: string; href: string; children: string }

function Done({ tone, title, href, children }: DoneProps) {
  return (
    <div className="flex max-w-3xl flex-col items-start gap-4">
      <Alert tone={tone}>
        <p className="font-medium">{title}</p>
        <p>{children}</p>
      </Alert>
      <ButtonLink href={href} replace>
        Ver el ticket
      </ButtonLink>
    </div>
  )
}
