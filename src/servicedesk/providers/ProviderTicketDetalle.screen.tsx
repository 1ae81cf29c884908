/*
 * Shows one pick-up ticket to the provider who makes the visit and offers the step that is due:
 * answering the proposed times or confirming the pick-up. What may be done follows from the
 * ticket's state, from whether its incident is called off, and from whether an answer still waits
 * in the offline queue. Live events ask the server for fresh props, and the cards are drawn anew
 * from them. The dialogs sit at the end of the page and are opened from the cards above through
 * one shared state.
 */
import { Head } from '@inertiajs/react'
import { Handshake, Navigation } from 'lucide-react'
import { useState } from 'react'
import { formatTime } from '@/lib/format'
import { priorities } from '@/lib/priorities'
import { useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'
import { merchantName } from '@/servicedesk/model/incident'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import {
  isCalledOff,
  longSlotDay,
  mayAnswer,
  mayPickUp,
  type ProviderTicketRecord,
  providerPickup,
  scheduledSlot,
  shownSlots,
  shownState,
  slotHours,
} from '@/servicedesk/model/providerTicket'
import { ConfirmSlotCard } from '@/servicedesk/providers/ConfirmSlotCard'
import { PickupDialog } from '@/servicedesk/providers/PickupDialog'
import { RejectDialog } from '@/servicedesk/providers/RejectDialog'
import { SlotList } from '@/servicedesk/providers/SlotList'
import { TicketStateBadge } from '@/servicedesk/providers/TicketStateBadge'
import { useTicketEvents } from '@/servicedesk/providers/ticketEvents'
import { AppLayout } from '@/shell/AppLayout'
import { Gallery } from '@/shell/files/Gallery'
import { PageHeader } from '@/shell/PageHeader'
import { StepBar } from '@/shell/visits/StepBar'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The page uses id, serie and modelo; modelo appears as the tooltip of its serial.
 */
type Serial = { id: number; serie: string; modelo?: string | null; ddll?: string | null }
type ProviderTicketDetalleProps = {
  ticket: ProviderTicketRecord
  seriesARetirar?: Serial[]
  contactosComercio?: MerchantContactRecord[]
  direccionCompleta?: string
  tecnicos?: { id: number; name: string }[]
}

/** A pick-up that the desk handed to a provider: its appointment, its place, and how it ended. */
export default function ProviderTicketDetalle(props: ProviderTicketDetalleProps) {
  // These lists may be absent from the props. Empty defaults let the code below map them and read
  // their length without further checks.
  const { ticket, seriesARetirar = [], contactosComercio = [], tecnicos = [] } = props
  const { incidente_velora: incident } = ticket
  const { isLive, updatedAt } = useTicketEvents(ticket)
  // Names the open dialog, with undefined for none. One value instead of two flags keeps both from
  // being open at once.
  const [dialog, setDialog] = useState<'reject' | 'pickup'>()
  const isWaiting = useWaiting(ticket.id)
  // `||` rather than `??`, so that an empty internal number also falls back to the ticket's own.
  const number = incident?.ticket_qpl_interno || ticket.numero_ticket
  // Being called off takes away the answer but not the pick-up: the button below doesn't look at
  // isOff, because the equipment may already have been collected by then.
  const isOff = isCalledOff(ticket)
  // All three conditions must hold for ConfirmSlotCard to appear; otherwise VisitCard takes its
  // place and shows the appointment for reading only.
  const offersAnswer = mayAnswer(ticket) && !isWaiting && !isOff
  return (
    <AppLayout
      header={
        <PageHeader
          title={`Ticket ${number}`}
          subtitle={updatedAt && `Actualizado a las ${formatTime(updatedAt)}`}
          icon={<Handshake />}
          badge={
            <span className="flex gap-1.5">
              <TicketStateBadge estado={shownState(ticket)} />
              {isLive !== undefined && (
                <Badge tone={isLive ? 'success' : 'neutral'} className="max-phone:hidden">
                  {isLive ? 'En vivo' : 'Sin conexión en vivo'}
                </Badge>
              )}
            </span>
          }
          backHref={route('qpl.proveedor.tickets.index')}
        />
      }
    >
      <Head title={`Ticket ${number}`} />
      {isWaiting && (
        <Alert tone="info">
          Tu respuesta está en este dispositivo: se enviará cuando vuelva la conexión.
        </Alert>
      )}
      {isOff && !isWaiting && (
        <Alert tone="warning">
          El incidente ya está cerrado: no hace falta ir.
          {mayPickUp(ticket) && ' Si ya retiraste el equipo, confírmalo aquí.'}
        </Alert>
      )}
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <div className="flex min-w-0 flex-col gap-4">
          {offersAnswer ? (
            <ConfirmSlotCard ticket={ticket} onReject={() => setDialog('reject')} />
          ) : (
            <VisitCard ticket={ticket} />
          )}
          {mayPickUp(ticket) && !isWaiting && (
            <StepBar key="pickup">
              <Button onClick={() => setDialog('pickup')}>Confirmar retiro</Button>
            </StepBar>
          )}
          <Outcome ticket={ticket} />
          <Card title="Series a retirar">
            {seriesARetirar.length === 0 ? (
              <p className="text-muted-foreground">El comercio no tiene series registradas.</p>
            ) : (
              <ul className="flex flex-wrap gap-2">
                {seriesARetirar.map(({ id, serie, modelo }) => (
                  <li
                    key={id}
                    className="rounded-md bg-muted px-2.5 py-1 font-mono"
                    title={modelo ?? undefined}
                  >
                    {serie}
                  </li>
                ))}
              </ul>
            )}
          </Card>
        </div>
        <div className="flex min-w-0 flex-col gap-4">
          <PlaceCard ticket={ticket} address={props.direccionCompleta} />
          <ContactCard ticket={ticket} people={contactosComercio} technicians={tecnicos} />
        </div>
      </div>
      <RejectDialog ticketId={ticket.id} open={dialog === 'reject'} onClose={() => setDialog(undefined)} />
      <PickupDialog
        ticketId={ticket.id}
        expected={seriesARetirar.map(({ serie }) => serie)}
        open={dialog === 'pickup'}
        onClose={() => setDialog(undefined)}
      />
    </AppLayout>
  )
}

/** An answer that can't go out yet isn't asked for again. */
function useWaiting(id: number): boolean {
  // Each kind of answer has its own route, so three lookups are joined into one list. Hooks must
  // run in the same order on every render, which is why none of them may be put behind a
  // condition.
  const requests = [
    useQueuedRequestsTo(route('qpl.proveedor.tickets.confirmar', id)),
    useQueuedRequestsTo(route('qpl.proveedor.tickets.rechazar', id)),
    useQueuedRequestsTo(route('qpl.proveedor.tickets.confirmar-retiro', id)),
  ].flat()
  // A request without a failure counts as waiting, and so does one whose failure isn't marked as
  // refused. Once refused, `!failure?.refused` is false and the request no longer holds back the
  // buttons. One pending request among several refused ones is enough for true.
  return requests.some(({ failure }) => !failure?.refused)
}

/**
 * Stands in wherever ConfirmSlotCard isn't shown. The state picks one of three cards: the
 * provider's counter-proposal, the times still open for an answer, or the single visit.
 */
function VisitCard({ ticket }: { ticket: ProviderTicketRecord }) {
  const visit = scheduledSlot(ticket)
  // Checked before mayAnswer, so a refused ticket gets this card whatever that function says of
  // it.
  if (ticket.estado === 'rechazado') {
    return (
      <Card title="Horarios que propone el proveedor" className="flex flex-col gap-3">
        {ticket.motivo_rechazo && <p className="wrap-anywhere">{ticket.motivo_rechazo}</p>}
        <SlotList slots={shownSlots(ticket)} />
      </Card>
    )
  }
  // Reached when the ticket could be answered but an answer is already queued or the incident is
  // called off. SlotList gets no onChoose here, so the times can't be selected.
  if (mayAnswer(ticket)) {
    return (
      <Card title="Horarios propuestos">
        <SlotList slots={shownSlots(ticket)} />
      </Card>
    )
  }
  // A ticket can get this far without a scheduled slot, so day and hours each have a fallback
  // text. The badge appears only for an alternative time.
  return (
    <Card
      title="Visita"
      action={visit?.isAlternative ? <Badge tone="info">Horario Alternativo</Badge> : undefined}
    >
      <p className="font-medium text-base">{visit ? longSlotDay(visit.slot.fecha) : 'Fecha no disponible'}</p>
      <p className="text-muted-foreground tabular-nums">
        {visit ? slotHours(visit.slot) : 'Horario no disponible'}
      </p>
    </Card>
  )
}

/**
 * Draws nothing until estado is completado or atendido. From then on the record from
 * providerPickup decides between the two results: with one, its serials, date and photos are
 * shown; without one, the closing reason kept in observaciones.
 */
function Outcome({ ticket }: { ticket: ProviderTicketRecord }) {
  const pickup = providerPickup(ticket)
  if (ticket.estado !== 'completado' && ticket.estado !== 'atendido') return null
  return (
    <Card title={pickup ? 'Equipo retirado' : 'Cierre sin éxito'} className="flex flex-col gap-3">
      {pickup ? (
        <>
          <Facts
            facts={[
              ['Serie', pickup.series.join(', ')],
              ['Fecha', pickup.fecha_retiro],
              ['Observaciones', ticket.observaciones || false],
            ]}
          />
          <Gallery photos={pickup.fotos} />
        </>
      ) : (
        <p className="wrap-anywhere">{ticket.observaciones || 'Sin motivo registrado'}</p>
      )}
    </Card>
  )
}

/**
 * The text, the map and the route link all use the same address. Without one the card says so and
 * leaves out both map and link.
 */
function PlaceCard({ ticket, address }: { ticket: ProviderTicketRecord; address?: string }) {
  const { incidente_velora: incident } = ticket
  // Encoded because it goes into a query string, where a raw `&` or `#` would cut the address
  // short: `Calle 1` becomes `Calle%201%2C%20Chile`. An empty or absent address stays falsy, which
  // is what hides the map below.
  const place = address && encodeURIComponent(`${address}, Chile`)
  return (
    <Card title="Dirección" className="flex flex-col gap-3">
      <div>
        {incident && <p className="font-medium">{merchantName(incident)}</p>}
        <p className="wrap-anywhere text-muted-foreground">{address || 'Sin dirección'}</p>
      </div>
      {place && (
        <>
          <iframe
            title="Mapa de la visita"
            loading="lazy"
            src={`https://www.google.com/maps?q=${place}&z=16&output=embed`}
            className="h-52 w-full rounded-md border border-border bg-muted"
          />
          <a
            href={`https://www.google.com/maps/dir/?api=1&destination=${place}`}
            target="_blank"
            rel="noopener noreferrer"
            className={buttonClass({ variant: 'outline', className: 'self-start' })}
          >
            <Navigation /> Cómo llegar
          </a>
        </>
      )}
    </Card>
  )
}

type ContactCardProps = {
  ticket: ProviderTicketRecord
  people: MerchantContactRecord[]
  technicians: { id: number; name: string }[]
}

function ContactCard({ ticket, people, technicians }: ContactCardProps) {
  const { incidente_velora: incident } = ticket
  // A validated number wins over the ticket's own, and an empty one counts as absent.
  const phone = incident?.telefono_validado || ticket.telefono
  // Three sources in order: the validated address, the incident's, then the ticket's. If all are
  // empty, the fact below gets a falsy value in place of a link.
  const mail = incident?.correo_validado || incident?.correo || ticket.email
  return (
    <Card title="Contacto" className="flex flex-col gap-4">
      <Facts
        facts={[
          ['Nombre', incident?.contacto_validado || incident?.contacto],
          ['Teléfono', phone && <PhoneLink key="telefono" phone={phone} />],
          [
            'Correo',
            mail && (
              <a key="correo" href={`mailto:${mail}`} className="text-primary-ink">
                {mail}
              </a>
            ),
          ],
          ['Prioridad', <StatusBadge key="prioridad" of={priorities} value={ticket.prioridad || 'media'} />],
          ['Técnico', technicians.map(({ name }) => name).join(', ') || false],
        ]}
      />
      {people.length > 0 && (
        <ul aria-label="Contactos del comercio" className="flex flex-col gap-2 border-border border-t pt-3">
          {people.map(({ id, contacto, cargo, telefono }) => (
            <li key={id} className="flex items-baseline justify-between gap-3">
              <span className="min-w-0 truncate">
                {contacto} {cargo && <span className="text-muted-foreground">· {cargo}</span>}
              </span>
              {telefono && <PhoneLink phone={telefono} />}
            </li>
          ))}
        </ul>
      )}
    </Card>
  )
}

/**
 * The visible text keeps the number as entered, while the link drops all but digits and plus
 * signs: `+56 2 123-45` dials `+56212345`. Unlike the functions above, a constant can't be used
 * before its line has run; it works here because ContactCard reads it only when rendering, after
 * the module has loaded.
 */
const PhoneLink = ({ phone }: { phone: string }) => (
  <a href={`tel:${phone.replace(/[^\d+]/g, '')}`} className="shrink-0 text-primary-ink tabular-nums">
    {phone}
  </a>
)
