/*
 * Takes a technician through a provider's ticket: taking it, arriving, closing it and looking back
 * at the result. The stage comes from the steps queued on this device or, failing that, from the
 * server's list of changes, and it decides which cards and which button at the foot appear. The
 * closing form shares the page with the ticket's details and is hidden rather than removed while
 * they are being read. A queued closing that waits takes the form away; a refused one brings it
 * back.
 */
import { Head, usePage } from '@inertiajs/react'
import clsx from 'clsx'
import { ArrowLeft, MapPinCheck, Navigation, SquareCheckBig } from 'lucide-react'
import { useState } from 'react'
import { dateAs } from '@/lib/dates'
import type { SharedPageProps } from '@/lib/page'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import {
  type CueReceipt,
  type IncidentActivity,
  type IncidentChangeEntry,
  merchantName,
  type WhatsAppMediaItem,
} from '@/servicedesk/model/incident'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { merchantPeople } from '@/servicedesk/model/merchantPeople'
import { isCalledOff, type ProviderTicketRecord } from '@/servicedesk/model/providerTicket'
import { STATE_AFTER, visitedTicket } from '@/servicedesk/model/visitedRecord'
import { getEtapaVisita, isBehind, stageByChanges } from '@/servicedesk/model/visitStage'
import { useReceipt } from '@/servicedesk/receipts/useReceipt'
import { ReceiptCard } from '@/servicedesk/technician/ReceiptCard'
import { PickupRecord } from '@/servicedesk/technician/ticket/PickupRecord'
import { type ExpectedSerial, TicketCard } from '@/servicedesk/technician/ticket/TicketCard'
import { TicketClosing } from '@/servicedesk/technician/ticket/TicketClosing'
import { TicketRoute } from '@/servicedesk/technician/ticket/TicketRoute'
import { ticketPosition } from '@/servicedesk/technician/ticket/ticketPosition'
import { ticketAddress, ticketNumber } from '@/servicedesk/technician/ticket/ticketTexts'
import { VisitProgress } from '@/servicedesk/technician/VisitProgress'
import { WhatsAppMedia } from '@/servicedesk/technician/WhatsAppMedia'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { refusedClosing } from '@/shell/visits/closing/RefusedClosing'
import { queuedVisit } from '@/shell/visits/queuedVisit'
import { RefusedStep } from '@/shell/visits/RefusedStep'
import { StepBar } from '@/shell/visits/StepBar'
import { useVisitSteps } from '@/shell/visits/useVisitSteps'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { History } from '@/ui/History'

type VerTicketProps = {
  ticket: ProviderTicketRecord
  cambios?: IncidentChangeEntry[]
  seriesARetirar?: ExpectedSerial[]
  contactosComercio?: MerchantContactRecord[]
  actividadesIncidente?: IncidentActivity[]
  multimediaWhatsApp?: WhatsAppMediaItem[]
  cue?: CueReceipt | null
  /** The address of the signature in the user's profile. */
  firmaUsuario?: string | null
}

/**
 * Keyed by the values of underWay, so the button tells locating apart from sending.
 */
const PROGRESS = { locating: 'Buscando tu posición...', sending: 'Registrando...' }

/** One provider's ticket, from taking it to what was picked up. */
export default function VerTicket({
  ticket,
  cambios = [],
  seriesARetirar = [],
  contactosComercio = [],
  actividadesIncidente = [],
  multimediaWhatsApp = [],
  cue,
  firmaUsuario = null,
}: VerTicketProps) {
  const { googleMapsApiKey } = usePage<SharedPageProps>().props
  const incident = ticket.incidente_velora
  const name = merchantName(incident ?? {})
  const record = visitedTicket(ticket.id, name)
  // The visit steps locate the device with ticketPosition, the same function that the closing form
  // and the route map use.
  const { underWay, take, arrive } = useVisitSteps(record, ticketPosition)
  // Has three values: true and false are what was last asked for, while undefined leaves the
  // choice to the default in isClosing.
  const [showsForm, setShowsForm] = useState<boolean>()

  // What waits on this device has happened, although the server doesn't know it yet.
  const queued = queuedVisit(record, useQueuedRequests())
  // A queued step replaces the server's changes altogether instead of being added to them. Without
  // one, the changes alone tell the stage.
  const stage = queued.reached ? getEtapaVisita(STATE_AFTER[queued.reached], []) : stageByChanges(cambios)
  const refused = refusedClosing(queued.closing)
  // Waiting and refused exclude each other: a closing in the queue is one or the other.
  const isWaiting = queued.closing !== undefined && !refused
  // A refused closing may be reopened at whatever stage the page shows. Otherwise the technician
  // has to be on site with no closing waiting, which prevents a second closing from being started
  // beside the first.
  const canClose = refused !== undefined || (stage === 'en_sitio' && !isWaiting)
  // A refused closing opens the form by itself as long as showsForm is undefined. After "Datos del
  // ticket" it is false, and ?? keeps that answer, so the form stays hidden. Replacing ?? with ||
  // would force it open again.
  const isClosing = canClose && (showsForm ?? refused !== undefined)
  const isClosed = stage === 'cerrado'
  const number = ticketNumber(ticket)
  // Null while no step is under way, and the buttons then fall back to their own label.
  const progress = underWay && PROGRESS[underWay]

  // The key is needed because at one stage this element is rendered inside an array together with
  // the route.
  const facts = (
    <TicketCard key="datos" ticket={ticket} contacts={contactosComercio} serials={seriesARetirar} />
  )
  // On the way to the merchant the route comes before the facts. Before the ticket is taken it
  // follows them, and at the other stages it isn't shown.
  const way = <TicketRoute key="ruta" address={ticketAddress(ticket)} mapsKey={googleMapsApiKey} />
  // TicketClosing stays mounted as long as canClose holds, and its wrapper is merely hidden, so
  // looking at the ticket's data doesn't reset the form. On narrow screens the form and the
  // details take turns; on large ones they stand side by side. The bar at the foot belongs to the
  // page until the form opens and brings its own.
  return (
    <AppLayout
      header={<PageHeader title={name} subtitle={number} backHref={route('qpl.mi-panel.mis-incidentes')} />}
    >
      <Head title={`${number} ${name}`} />
      <VisitProgress stage={stage} />
      {isWaiting && (
        <Alert tone="warning">
          <p className="font-medium">Cierre guardado en este teléfono</p>
          <p>Se enviará cuando vuelva la conexión. No tienes que hacer nada más.</p>
        </Alert>
      )}
      {isCalledOff(ticket) && !isWaiting && (stage === 'inicio' || stage === 'tomar_ticket') && (
        <Alert tone="warning">El incidente ya está cerrado: no hace falta ir.</Alert>
      )}
      {queued.refused && <RefusedStep {...queued.refused} isThere={isBehind(stage, queued.refused.step)} />}
      <div
        className={clsx(
          'grid items-start gap-4',
          (isClosing || isClosed) && 'lg:grid-cols-[minmax(0,1fr)_22rem]',
        )}
      >
        {canClose && (
          <div hidden={!isClosing}>
            <Button
              variant="ghost"
              className="-ml-3 mb-2 text-primary-ink lg:hidden"
              onClick={() => setShowsForm(false)}
            >
              <ArrowLeft aria-hidden />
              Datos del ticket
            </Button>
            <TicketClosing
              ticket={ticket}
              record={record}
              isShown={isClosing}
              expected={merchantPeople(incident ?? {}, contactosComercio)[0]}
              firmaUsuario={firmaUsuario}
              refused={refused}
              onRestored={() => setShowsForm(true)}
              onClosed={() => {
                // Goes back to undefined rather than false, so that a later refusal of this
                // closing opens the form again by default.
                setShowsForm(undefined)
                // The form can be long, and once it disappears the news about the closing stands
                // at the top of the page.
                window.scrollTo({ top: 0 })
              }}
            />
          </div>
        )}
        {isClosed && (
          <div className="flex min-w-0 flex-col gap-4">
            <PickupRecord ticket={ticket} />
            {cue && incident && <TicketReceipt incident={incident.id} receipt={cue} />}
          </div>
        )}
        <aside className={clsx('flex min-w-0 max-w-3xl flex-col gap-4', isClosing && 'max-lg:hidden')}>
          {stage === 'tomar_ticket' ? [way, facts] : facts}
          {stage === 'inicio' && way}
          <WhatsAppMedia items={multimediaWhatsApp} />
          {actividadesIncidente.length > 0 && (
            <Card title="Actividad del incidente">
              <History
                formatWhen={when => dateAs('5 de mayo de 2025 a las 14:30', when, { empty: '-' })}
                entries={actividadesIncidente.map(({ id, created_at, usuario, descripcion }) => ({
                  id,
                  when: created_at,
                  who: usuario?.nombre,
                  what: descripcion,
                }))}
              />
            </Card>
          )}
        </aside>
      </div>
      {stage === 'inicio' && !isClosing && (
        <StepBar key="take">
          <Button disabled={underWay !== null} aria-busy={underWay !== null} onClick={take}>
            <Navigation aria-hidden />
            {progress ?? 'Tomar ticket'}
          </Button>
        </StepBar>
      )}
      {stage === 'tomar_ticket' && !isClosing && (
        <StepBar key="arrive">
          <Button disabled={underWay !== null} aria-busy={underWay !== null} onClick={arrive}>
            <MapPinCheck aria-hidden />
            {progress ?? 'Registrar llegada'}
          </Button>
        </StepBar>
      )}
      {canClose && !isClosing && (
        <StepBar key="close">
          <Button onClick={() => setShowsForm(true)}>
            <SquareCheckBig aria-hidden />
            Cerrar ticket
          </Button>
        </StepBar>
      )}
    </AppLayout>
  )
}

/**
 * A component of its own because useReceipt needs an incident's id and a hook can't be called
 * under a condition. The page renders it when both the receipt and the incident exist.
 */
function TicketReceipt({ incident, receipt }: { incident: number; receipt: CueReceipt }) {
  // The card is busy while resending holds a value. A receipt without a visit number is sent again
  // as that of visit 1.
  const { resending, resend } = useReceipt(incident)
  return (
    <ReceiptCard
      incidente={incident}
      receipt={receipt}
      busy={resending !== undefined}
      onResend={() => resend(receipt, receipt.numero_visita ?? 1)}
    />
  )
}
