/*
 * Leads a technician through one visit, for an incident or for a field task that belongs to one.
 * The props are first merged with what waits in this device's queue; from that come the state and
 * then the stage. Stage, ownership and queue yield the flags canAct, isOnSite, canClose and
 * isClosing, which decide what is shown and which button stands at the foot. Taking and arriving
 * go through useVisitSteps; an incident is closed in CierreVisita, a task through TaskCloserStep.
 */
import { Head, usePage } from '@inertiajs/react'
import clsx from 'clsx'
import { ArrowLeft, MapPinCheck, Navigation, SquareCheckBig } from 'lucide-react'
import { useState } from 'react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import type { SharedPageProps } from '@/lib/page'
import { fullName } from '@/lib/people'
import { can, tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { CierreVisita } from '@/servicedesk/closing/CierreVisita'
import { CorrectButton } from '@/servicedesk/closing/CorrectButton'
import { isReadonly } from '@/servicedesk/closing/incidentClosing'
import { useIncidentNews } from '@/servicedesk/incidents/page/useIncidentNews'
import { joined } from '@/servicedesk/model/address'
import type { FieldTaskRecord } from '@/servicedesk/model/fieldTask'
import {
  type IncidentChangeEntry,
  type IncidentRecord,
  merchantAddress,
  merchantName,
  visitReceipts,
  type WhatsAppMediaItem,
} from '@/servicedesk/model/incident'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { merchantPeople } from '@/servicedesk/model/merchantPeople'
import { getEstadoLabel, getEstadoTecnicoBadge, getEstadoTecnicoLabel } from '@/servicedesk/model/QPLEstados'
import { STATE_AFTER, visitedIncident, visitedTask } from '@/servicedesk/model/visitedRecord'
import { bareState, getEtapaVisita, isBehind } from '@/servicedesk/model/visitStage'
import { ClosedVisits } from '@/servicedesk/technician/ClosedVisits'
import { brokenOff, isCalledOff } from '@/servicedesk/technician/calledOff'
import { MerchantCard } from '@/servicedesk/technician/MerchantCard'
import { withQueuedData } from '@/servicedesk/technician/merchant/withQueuedData'
import { ReceiptCard } from '@/servicedesk/technician/ReceiptCard'
import { RouteView } from '@/servicedesk/technician/RouteView'
import { TaskFacts } from '@/servicedesk/technician/task/TaskFacts'
import { VisitProgress } from '@/servicedesk/technician/VisitProgress'
import { WhatsAppMedia } from '@/servicedesk/technician/WhatsAppMedia'
import { TaskCloserStep } from '@/servicedesk/visit/TaskCloserStep'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { useFreshProps } from '@/shell/useFreshProps'
import { RefusedClosing, refusedClosing } from '@/shell/visits/closing/RefusedClosing'
import type { ExpenseReportRecord } from '@/shell/visits/expenses/expenseReport'
import { InOtherHands } from '@/shell/visits/InOtherHands'
import { queuedVisit } from '@/shell/visits/queuedVisit'
import { RefusedStep } from '@/shell/visits/RefusedStep'
import { StepBar } from '@/shell/visits/StepBar'
import { useVisitSteps } from '@/shell/visits/useVisitSteps'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

type VerIncidenteProps = {
  /**
   * Present even when a task leads the page: the merchant, the map and the receipt are still read
   * from it.
   */
  incidente: IncidentRecord
  /** Given when the page leads a field task instead of its incident. */
  tarea?: FieldTaskRecord | null
  /**
   * Used twice: to work out the stage and to find the visits that were broken off.
   */
  cambios?: IncidentChangeEntry[]
  rendiciones?: ExpenseReportRecord[]
  multimediaWhatsApp?: WhatsAppMediaItem[]
  contactosComercio?: MerchantContactRecord[]
  /** The address of the signature in the user's profile. */
  firmaUsuario?: string | null
}

/** What a step is at, on the button that started it. */
const PROGRESS = { locating: 'Buscando tu posición...', sending: 'Registrando...' }

/** One visit, from taking the incident to its receipt: each stage shows what it needs and one next step. */
export default function VerIncidente({
  incidente: sentIncident,
  tarea,
  cambios = [],
  rendiciones = [],
  multimediaWhatsApp = [],
  contactosComercio: sentContacts = [],
  firmaUsuario = null,
}: VerIncidenteProps) {
  const { url, props } = usePage<SharedPageProps>()
  const user = useUser()
  const queue = useQueuedRequests()
  useFreshProps('incidente', 'tarea', 'cambios', 'rendiciones')
  // Comes before everything that reads the incident, so that the name, the address and the
  // contacts below already hold what was entered offline.
  const { incidente, contacts } = withQueuedData({ incidente: sentIncident, contacts: sentContacts }, queue)
  // Taken from the address of the page. It blocks every step, sends the way back to the history
  // and hides the regeneration of the receipt.
  const isToRead = isReadonly(url)
  const name = merchantName(incidente)
  // Says whose visit this is. The steps and the lookup in the queue must get the same record, or a
  // queued step wouldn't be found again.
  const record = tarea ? visitedTask(tarea.id, name) : visitedIncident(incidente.id, name)
  // underWay is null while no step runs; otherwise it is a key of PROGRESS and picks the text on
  // the button.
  const { underWay, take, arrive } = useVisitSteps(record)
  // Set by the closing form and by the receipt card, so that a request from either one also
  // disables the buttons of the other.
  const [isSending, setIsSending] = useState(false)
  /** What the technician looks at while at the merchant's; nothing until he chooses. */
  const [view, setView] = useState<'data' | 'form' | null>(null)
  // Turns true only through the button that corrects a refused closing, and false again on the way
  // back to the merchant's data.
  const [corrects, setCorrects] = useState(false)

  // What waits on this device has happened, although the server doesn't know it yet.
  const queued = queuedVisit(record, queue)
  // A queued step outranks the server. If nothing is queued, the first part is undefined and the
  // state of the task counts, or else that of the incident. If an arrival is queued while the
  // server still has the earlier state, STATE_AFTER already supplies the one after the arrival.
  const state =
    (queued.reached && STATE_AFTER[queued.reached]) ?? (tarea ? tarea.estado : incidente.estado_tecnico)
  const stage = getEtapaVisita(state, cambios)
  // Keeps a refused closing apart from one that still waits: the first asks for a correction, the
  // second only for patience.
  const refused = refusedClosing(queued.closing)
  // Three cases: no closing in the queue gives false, one that waits gives true, a refused one
  // gives false again. While it is true canAct is false, so nobody starts another step on a visit
  // that is already closed on this device.
  const isWaiting = queued.closing !== undefined && !refused

  const { isMobile } = useDeviceDetection()
  // Runs once the form has closed the visit. It goes back to null rather than to 'data', so that
  // the default in isClosing decides again.
  const showWhole = () => {
    setView(null)
    window.scrollTo({ top: 0 })
  }
  const numbers = joined([incidente.incidente, incidente.codigo_comercio], ' · ')
  // Two sources of work, the forms and the steps. Either is enough to disable the buttons, which
  // prevents a second request beside the first.
  const isBusy = isSending || underWay !== null
  // The recorded visits come first, then those that were broken off. The latter are left out for a
  // task, and while a closing waits or was refused, since that visit has its own notice.
  const visits = [
    ...(incidente.historial_visitas?.visitas ?? []),
    ...(tarea || isWaiting || refused ? [] : brokenOff(incidente, cambios, user?.id)),
  ]
  // Only the first receipt is shown, and only once the visit is closed. An empty list gives
  // undefined, and the card stays away.
  const receipt = stage === 'cerrado' ? visitReceipts(incidente.cues)[0] : undefined
  // A task may have another technician than its incident, whose the receipt is.
  const hasIncident = incidente.tecnico_qpl_id === user?.id
  // Follows the record that leads the page. If technician 7 has the task and technician 9 its
  // incident, the task is 7's own, yet hasIncident is false for 7, who therefore can't make the
  // receipt anew.
  const isOwn = tarea ? tarea.tecnico_id === user?.id : hasIncident
  // Ownership counts here only for a task; for an incident the last part is always true. Reading
  // mode and a waiting closing block both kinds.
  const canAct = !isToRead && !isWaiting && (isOwn || !tarea)
  // Leaves tasks out, because they are closed on a page of their own and not in the form below.
  const isOnSite = canAct && !tarea && stage === 'en_sitio'
  // What the server refused can be read and corrected whatever became of the incident since.
  const canClose = isOnSite || (!tarea && refused !== undefined)
  /** Whoever has the incident again goes on with its visit, and finds the refused closing there. */
  const isOnItsWay = canAct && ['inicio', 'en_espera', 'tomar_ticket'].includes(stage)
  // An explicit choice of view wins. Without one, the form opens by itself only for a refused
  // closing that isn't on its way again. Refused and stage 'en_sitio' with view null gives true;
  // refused and 'inicio' gives false until the correcting button sets 'form'. Without canClose it
  // is false whatever the view.
  const isClosing = canClose && (view ? view === 'form' : refused !== undefined && !isOnItsWay)
  // What somebody enters stays in sight: when it is sent, the server says what became of the incident.
  useIncidentNews(incidente, isClosing ? null : tenantId(user), ['tarea', 'cambios'])

  // Keeps the way back for somebody who closed one of these visits, even if the incident now
  // belongs to another technician.
  const hasVisited = visits.some(({ cerrado_por_id }) => cerrado_por_id === user?.id)
  // Decides whether the page gets a second column on wide screens. Without any work to show, the
  // merchant's data stands alone.
  const hasWork = isClosing || receipt !== undefined || visits.length > 0
  // Placed above the merchant's card while on the way and beneath it before that. These are two
  // places in the tree, so React mounts it anew when the stage changes and a position found
  // earlier is dropped.
  const routeView = <RouteView incidente={incidente} mapsKey={props.googleMapsApiKey} />

  // The closing form stays mounted and is merely hidden while canClose holds, so that its state
  // survives a look at the merchant's data; drawing it only when isClosing would throw that away.
  // The steps to take, arrive and close depend on different stages, so at most one of them is at
  // the foot, while a task can have its closer there as well.
  return (
    <AppLayout
      header={
        <PageHeader
          title={name}
          subtitle={numbers}
          backHref={
            isOwn || refused || tarea || hasVisited
              ? route(isToRead ? 'qpl.mi-panel.historial' : 'qpl.mi-panel.mis-incidentes')
              : null
          }
          // Phones have no room for it: there the progress beneath says the same.
          badge={
            !isMobile && (
              <Badge look={getEstadoTecnicoBadge(bareState(state))}>
                {getEstadoTecnicoLabel(bareState(state))}
              </Badge>
            )
          }
        />
      }
    >
      <Head title={`${incidente.incidente} ${name}`} />
      {isMobile && <p className="-mb-2 text-muted-foreground tabular-nums">{numbers}</p>}
      <VisitProgress stage={stage} />
      {isWaiting && (
        <Alert tone="warning">
          <p className="font-medium">Cierre guardado en este teléfono</p>
          <p>Se enviará cuando vuelva la conexión. No tienes que hacer nada más.</p>
        </Alert>
      )}
      {!isOwn && stage !== 'cerrado' && can(user, 'ver mi panel') && (
        <InOtherHands
          record={tarea ? 'tarea' : 'incidente'}
          technician={
            tarea
              ? { id: tarea.tecnico_id, name: tarea.nombre_tecnico }
              : { id: incidente.tecnico_qpl_id, name: fullName(incidente.tecnico_qpl) }
          }
          ownWork={{ href: route('qpl.mi-panel.mis-incidentes'), label: 'Ir a mis incidentes' }}
        />
      )}
      {queued.refused && (canAct || !isOwn) && (
        <RefusedStep {...queued.refused} isThere={isBehind(stage, queued.refused.step)} />
      )}
      {refused && !isClosing && (
        <RefusedClosing closing={refused}>
          {/* A task has a page for it, to which the button at the foot leads. */}
          {!tarea && (
            <CorrectButton
              incidente={incidente.id}
              refused={refused}
              onCorrect={() => {
                // An explicit 'form' is needed here, because a visit that is on its way again
                // wouldn't open the form by itself.
                setView('form')
                setCorrects(true)
              }}
            />
          )}
        </RefusedClosing>
      )}
      {!tarea && isOwn && stage === 'cerrado' && !isWaiting && isCalledOff(incidente) && (
        <Alert tone="warning">
          <p className="font-medium">Ya no tienes que ir</p>
          <p>La mesa cerró este incidente: {getEstadoLabel(incidente.resultado_cierre)}.</p>
        </Alert>
      )}
      {stage === 'en_espera' && canAct && (
        <Alert tone="warning">
          La última visita quedó en espera. Toma el incidente cuando vuelvas a salir.
        </Alert>
      )}
      <div className={clsx('grid items-start gap-4', hasWork && 'lg:grid-cols-[minmax(0,1fr)_22rem]')}>
        <div
          className={clsx(
            'flex min-w-0 flex-col gap-4 empty:hidden',
            stage !== 'cerrado' && 'max-lg:order-last',
          )}
        >
          {canClose && (
            <div hidden={!isClosing}>
              <Button
                variant="ghost"
                className="-ml-3 mb-2 text-primary-ink lg:hidden"
                onClick={() => {
                  // Has to be 'data' and not null: with a refused closing on site, null would
                  // bring the form straight back.
                  setView('data')
                  // Otherwise opening the form later with the closing button would still pass for
                  // a correction.
                  setCorrects(false)
                }}
              >
                <ArrowLeft aria-hidden />
                Datos del comercio
              </Button>
              <CierreVisita
                incidente={incidente}
                firmaUsuario={firmaUsuario}
                busy={isBusy}
                onBusy={setIsSending}
                refused={refused}
                corrects={corrects}
                isShown={isClosing}
                expected={merchantPeople(incidente, contacts)[0]}
                onRestored={() => setView('form')}
                onClosed={showWhole}
              />
            </div>
          )}
          {receipt && (
            <ReceiptCard
              incidente={incidente.id}
              receipt={receipt}
              canRegenerate={hasIncident && !isToRead}
              busy={isBusy}
              onBusy={setIsSending}
            />
          )}
          {!isClosing && (
            <ClosedVisits
              visits={visits}
              reports={rendiciones}
              address={merchantAddress(incidente)}
              owner={tarea ? { tareaId: tarea.id } : { incidenteId: incidente.id }}
              canFile={isOwn}
            />
          )}
        </div>
        <aside className={clsx('flex min-w-0 max-w-3xl flex-col gap-4', isClosing && 'max-lg:hidden')}>
          {stage === 'tomar_ticket' && routeView}
          {tarea && <TaskFacts tarea={tarea} />}
          <MerchantCard
            incidente={incidente}
            contacts={contacts}
            canEdit={canAct && isOwn && stage !== 'cerrado'}
          />
          {(stage === 'inicio' || stage === 'en_espera') && routeView}
          <WhatsAppMedia items={multimediaWhatsApp} />
        </aside>
      </div>
      {canAct && !isClosing && (stage === 'inicio' || stage === 'en_espera') && (
        <StepBar key="take">
          <Button disabled={isBusy} aria-busy={isBusy} onClick={take}>
            <Navigation aria-hidden />
            {(underWay && PROGRESS[underWay]) ?? (tarea ? 'Iniciar ruta' : 'Tomar incidente')}
          </Button>
        </StepBar>
      )}
      {canAct && !isClosing && stage === 'tomar_ticket' && (
        <StepBar key="arrive">
          <Button disabled={isBusy} aria-busy={isBusy} onClick={arrive}>
            <MapPinCheck aria-hidden />
            {(underWay && PROGRESS[underWay]) ?? 'Registrar llegada'}
          </Button>
        </StepBar>
      )}
      {tarea && ((canAct && stage !== 'cerrado') || refused) && (
        <TaskCloserStep tarea={tarea.id} isOnSite={stage === 'en_sitio'} isRefused={refused !== undefined} />
      )}
      {isOnSite && !isClosing && (
        <StepBar key="close">
          <Button onClick={() => setView('form')}>
            <SquareCheckBig aria-hidden />
            Cerrar visita
          </Button>
        </StepBar>
      )}
    </AppLayout>
  )
}
