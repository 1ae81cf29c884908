/*
 * Shows a coordinator everything about one ticket and offers the steps its state and the user's
 * permission allow. Reopening, regenerating the CUE and resending it for a visit all go through
 * run, which posts one request at a time and names it for the offline queue. That same queue is
 * read back to disable buttons whose request is already in it, and to tell whether a closing made
 * on this device is still waiting or was refused. Closing and editing are links to pages of their
 * own.
 */
import { Head } from '@inertiajs/react'
import { CircleCheck, Pencil, Printer, RotateCcw } from 'lucide-react'
import { useState } from 'react'
import type { DynamicAnswer } from '@/fieldservice/model/dynamicFields'
import { visitedFieldTicket } from '@/fieldservice/model/fieldVisit'
import {
  canBeClosed,
  canBeReopened,
  EstadoTicketBadge,
  type FieldServiceTicketRecord,
  PrioridadTicketBadge,
} from '@/fieldservice/model/tickets'
import { visitNumber, visitsOf } from '@/fieldservice/model/visits'
import { TicketAnswers } from '@/fieldservice/tickets/TicketAnswers'
import { TicketChanges } from '@/fieldservice/tickets/TicketChanges'
import { VisitEntry } from '@/fieldservice/tickets/VisitEntry'
import { printPage } from '@/fieldservice/workOrders/printPage'
import { formatDateTime } from '@/lib/format'
import { fullName } from '@/lib/people'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { queuedVisit } from '@/shell/visits/queuedVisit'
import { Alert } from '@/ui/Alert'
import { Button, ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

/**
 * Asked before the request goes out, because regenerating replaces the CUE that exists.
 */
const REGENERATE = '¿Estás seguro de regenerar el CUE? Esto eliminará el CUE anterior y creará uno nuevo.'

type CoordinadorTicketShowProps = {
  ticket: FieldServiceTicketRecord
  /**
   * Answers to the additional fields of the ticket's type; without any, TicketAnswers renders
   * nothing.
   */
  respuestas?: DynamicAnswer[]
  /** The ticket's service has a template to print it by. */
  tieneOrdenTrabajo?: boolean
}

/** One ticket at its coordinator's desk: what was asked for, who does it, and what came of it. */
export default function CoordinadorTicketShow(props: CoordinadorTicketShowProps) {
  const { ticket, respuestas = [], tieneOrdenTrabajo } = props
  const empresa = useTenantId()
  // Governs whatever changes the ticket, from the header's actions to the buttons in the visits.
  // Going back and printing don't depend on it.
  const mayEdit = can(useUser(), 'editar tickets field service')
  // Shared by every route that concerns this ticket; the resending route adds the visit's number
  // to it.
  const place = { empresa, ticket: ticket.id }
  // Holds the name of the action under way, or null. One value serves all the buttons, so a
  // running action blocks the others, while its name tells which button changes its text.
  const [running, setRunning] = useState<string | null>(null)
  const queue = useQueuedRequests()
  // Looks for the closing under the coordinator's role; the technician's lists look for theirs
  // under another.
  const { closing } = queuedVisit(visitedFieldTicket(ticket, 'coordinador', empresa), queue)
  // Tells apart three cases. Without a queued closing there is no notice; with one that hasn't
  // been refused the warning shows and the closing action goes away; with a refused one this is
  // false while closing is still set, which brings the error notice and gives the action back.
  const isWaiting = closing !== undefined && !closing.failure?.refused
  useTenantEntityRealtime('FieldServiceTicket', empresa)

  // The action's name marks the button, the address is where the request goes, and the title is
  // what the request is called if it has to be queued.
  const run = async (action: string, address: string, title: string) => {
    // A second press is dropped, not kept for later.
    if (running) return
    setRunning(action)
    // The body is empty, since the address alone says what to do and to which ticket. The scroll
    // position is kept because the visits' buttons can be far down the page.
    await write('POST', address, {}, { preserveScroll: true, queuedAs: { title } })
    // Frees the buttons once write is done. If the request went into the queue instead, isBlocked
    // keeps its own button disabled from then on.
    setRunning(null)
  }
  /** Without a connection each further press would send the client one more receipt. */
  const isBlocked = (address: string) =>
    running !== null || queue.some(({ url }) => url === new URL(address, location.href).href)

  // Each of these addresses is used twice, by run to post and by isBlocked to find the request in
  // the queue. Both uses must share one value, or a queued request would no longer disable its
  // button.
  const reopening = route('fieldservice.coordinador.reabrir', place)
  const renewal = route('fieldservice.coordinador.regenerar-cue', place)
  const regenerate = () => {
    // Declining the question ends it here, with nothing sent and nothing marked as running.
    if (confirm(REGENERATE)) void run('regenerar-cue', renewal, `Regenerar el CUE de ${ticket.numero_ticket}`)
  }

  // Leads to the closing form from two places: the header's action and the notice about a refused
  // closing.
  const closingForm = route('fieldservice.coordinador.cerrar-ticket', place)
  // An action that doesn't apply leaves false in the list, which keeps the order fixed and the
  // conditions beside their entries. The false entries are filtered out before the header gets the
  // list.
  const actions: (PageHeaderAction | false)[] = [
    backAction(route('fieldservice.coordinador.tickets', { empresa })),
    mayEdit &&
      canBeReopened(ticket) && {
        label: running === 'reabrir' ? 'Reabriendo...' : 'Reabrir',
        icon: <RotateCcw />,
        onClick: () => void run('reabrir', reopening, `Reabrir ${ticket.numero_ticket}`),
        disabled: isBlocked(reopening),
        variant: 'success',
        className: '[--tone:hsl(221_83%_48%)]',
      },
    mayEdit &&
      canBeClosed(ticket) &&
      !isWaiting && { label: 'Cerrar Ticket', icon: <CircleCheck />, href: closingForm, variant: 'success' },
    mayEdit && {
      label: 'Editar',
      icon: <Pencil />,
      href: route('fieldservice.coordinador.tickets.edit', place),
    },
    tieneOrdenTrabajo === true && {
      label: 'Imprimir OT',
      icon: <Printer />,
      onClick: () => printPage(route('fieldservice.coordinador.orden-trabajo', place)),
      variant: 'outline',
    },
  ]

  const title = `Ticket #${ticket.numero_ticket}`
  const { punto_servicio: point, cliente, tipo_equipo } = ticket
  // The visits come through the same reader as the technician's count, so their history may be
  // stored as an object or as JSON text.
  const visits = visitsOf(ticket.historial_visitas)
  // A ticket that comes without its changes is treated like one that has none, and the card is
  // left out.
  const changes = ticket.historial ?? []
  // Either sign is enough: a CUE on the ticket itself, or a visit that ended as "exitoso". A
  // ticket with neither has nothing to regenerate, so the button isn't offered.
  const hasReceipt = Boolean(ticket.cue) || visits.some(({ resultado }) => resultado === 'exitoso')
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={ticket.titulo}
          actions={actions.filter(action => action !== false)}
        />
      }
    >
      <Head title={title} />
      <div className="flex gap-2">
        <EstadoTicketBadge estado={ticket.estado} />
        <PrioridadTicketBadge prioridad={ticket.prioridad} />
      </div>
      {isWaiting && (
        <Alert tone="warning">El cierre está guardado en este dispositivo y saldrá con la conexión.</Alert>
      )}
      {mayEdit && closing && !isWaiting && (
        <Alert tone="error">
          <p>El servidor no aceptó el cierre que enviaste.</p>
          <ButtonLink variant="outline" className="mt-2" href={closingForm}>
            Corregir y volver a enviar
          </ButtonLink>
        </Alert>
      )}
      <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-2">
        <div className="flex min-w-0 flex-col gap-4">
          <Card title="Información General">
            <Facts
              facts={[
                ['Número de Ticket', `#${ticket.numero_ticket}`],
                ['Título', ticket.titulo],
                ['Descripción', ticket.descripcion],
                ['Servicio', ticket.servicio?.nombre],
                ['Tipo de Ticket', ticket.tipo_ticket?.nombre],
                ['Tipo de Equipo', tipo_equipo?.nombre],
                ['Marca/Modelo', ticket.equipo_marca_modelo || tipo_equipo?.nombre],
                ['Serie de Equipo', ticket.equipo_serie],
                ['Cliente', cliente ? cliente.nombre || cliente.razon_social : false],
                ['Fecha de Creación', formatDateTime(ticket.created_at, '-')],
                ['Fecha Agendada', formatDateTime(ticket.fecha_agendada, '-')],
                ['Observaciones', ticket.observaciones || false],
              ]}
            />
          </Card>
          <TicketAnswers answers={respuestas} />
          {point && (
            <Card title="Punto de Servicio">
              <Facts
                facts={[
                  ['Nombre', point.nombre],
                  ['Código de Referencia', point.codigo_referencia],
                  [
                    'Dirección',
                    point.direccion && [point.direccion, point.numero_direccion].filter(Boolean).join(' '),
                  ],
                  [
                    'Comuna / Región',
                    point.comuna
                      ? [point.comuna.nombre, point.region?.nombre].filter(Boolean).join(', ')
                      : false,
                  ],
                  ['Ubicación', ticket.ubicacion_descripcion],
                ]}
              />
            </Card>
          )}
          <Card title="Personas Asignadas">
            <Facts
              facts={[
                ['Técnico', fullName(ticket.tecnico) || 'Sin asignar'],
                ['Coordinador', fullName(ticket.coordinador)],
                ['Solicitante', fullName(ticket.solicitante)],
              ]}
            />
          </Card>
        </div>
        <div className="flex min-w-0 flex-col gap-4">
          {visits.length > 0 && (
            <Card
              title={`Historial de Visitas (${visits.length})`}
              className="flex flex-col gap-2.5"
              action={
                mayEdit &&
                hasReceipt && (
                  <Button size="small" variant="outline" disabled={isBlocked(renewal)} onClick={regenerate}>
                    {running === 'regenerar-cue' ? 'Regenerando...' : 'Regenerar CUE'}
                  </Button>
                )
              }
            >
              {visits.map((visit, index) => {
                // The number identifies the visit in its key, in its heading, in the resending
                // address and in the name of the running action, so these have to agree.
                const number = visitNumber(visit, index)
                // The number makes each visit's address its own. A queued resend for visit 1
                // therefore disables that button and leaves the one for visit 2 free.
                const resending = route('fieldservice.coordinador.reenviar-cue', {
                  ...place,
                  numeroVisita: number,
                })
                // Just the last visit in the list starts open. While visit 2 is being resent,
                // running is "reenviar-2": that button says so, and the others are disabled with
                // their usual text.
                return (
                  <VisitEntry
                    key={number}
                    visit={visit}
                    number={number}
                    defaultOpen={index === visits.length - 1}
                    actions={
                      mayEdit &&
                      visit.cue && (
                        <Button
                          size="small"
                          variant="outline"
                          className="self-start"
                          disabled={isBlocked(resending)}
                          onClick={() =>
                            run(`reenviar-${number}`, resending, `Reenviar el CUE de ${ticket.numero_ticket}`)
                          }
                        >
                          {running === `reenviar-${number}` ? 'Reenviando...' : 'Reenviar CUE'}
                        </Button>
                      )
                    }
                  />
                )
              })}
            </Card>
          )}
          {changes.length > 0 && (
            <Card title="Historial de Cambios">
              <TicketChanges changes={changes} />
            </Card>
          )}
        </div>
      </div>
    </AppLayout>
  )
}
