/*
 * Shows a technician one field task and offers the next step while the task is still open. What
 * waits in the device's queue is laid over the server's record: a step reached there sets the
 * state, and a queued closing counts as either waiting or refused. The merged state feeds the
 * badge, the cancellation texts and Steps, which turns it into a stage and shows one button or
 * nothing. Steps appears just for the technician the task is assigned to, and goes away while a
 * closing waits.
 */
import { Head, router } from '@inertiajs/react'
import {
  CircleCheckBig,
  Flag,
  MapPin,
  MapPinCheck,
  MessageSquareText,
  Navigation,
  SquareCheckBig,
  Store,
} from 'lucide-react'
import { formatDateTime } from '@/lib/format'
import { fullName } from '@/lib/people'
import { routeIfKnown } from '@/lib/routes'
import { useUser } from '@/lib/useUser'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { type FieldTaskRecord, failureReasons } from '@/servicedesk/model/fieldTask'
import { merchantAddress, merchantName, type VisitResult } from '@/servicedesk/model/incident'
import { STATE_AFTER, visitedTask } from '@/servicedesk/model/visitedRecord'
import { bareState, getEtapaVisita, isBehind } from '@/servicedesk/model/visitStage'
import { ClosedVisits } from '@/servicedesk/technician/ClosedVisits'
import { ActionButton } from '@/servicedesk/technician/task/ActionButton'
import { InfoRow } from '@/servicedesk/technician/task/InfoRow'
import { ownTaskStates } from '@/servicedesk/technician/task/ownTaskStates'
import { TaskFacts } from '@/servicedesk/technician/task/TaskFacts'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { RefusedClosing, refusedClosing } from '@/shell/visits/closing/RefusedClosing'
import type { ExpenseReportRecord } from '@/shell/visits/expenses/expenseReport'
import { queuedVisit } from '@/shell/visits/queuedVisit'
import { RefusedStep } from '@/shell/visits/RefusedStep'
import { useVisitSteps } from '@/shell/visits/useVisitSteps'
import { Alert } from '@/ui/Alert'
import { ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { StatusBadge } from '@/ui/StatusBadge'

type MiTareaShowProps = {
  tarea: FieldTaskRecord
  rendiciones?: ExpenseReportRecord[]
}

/** One field task: what was asked for, what became of it, and what its technician can do now. */
export default function MiTareaShow({ tarea, rendiciones = [] }: MiTareaShowProps) {
  const user = useUser()?.id
  const { isOnline } = useOnlineStatus()
  const { incidente, fecha_cierre, observaciones_cierre, cancelado_por, motivo_cancelacion } = tarea
  // The incident is spread last, so its fields win over the merchant's where both carry the same
  // key. Either may be absent, as spreading undefined adds nothing.
  const name = merchantName({ ...tarea.comercio, ...incidente })
  // An empty address from the incident counts as none because of ||, so the merchant's dir_concat
  // comes next, and an empty string if that is absent too.
  const address = (incidente && merchantAddress(incidente)) || (tarea.comercio?.dir_concat ?? '')
  const record = visitedTask(tarea.id, name)
  const queued = queuedVisit(record, useQueuedRequests())
  // A step queued on this device outranks the server's state, so the screen moves on before the
  // server has heard of it. If no step was reached, or STATE_AFTER has no entry for it,
  // tarea.estado decides.
  const state = (queued.reached && STATE_AFTER[queued.reached]) ?? bareState(tarea.estado)
  const refused = refusedClosing(queued.closing)
  // A refused closing does not count as waiting: it brings up the correction link instead, and the
  // owner keeps the Steps button.
  const isWaiting = queued.closing !== undefined && !refused
  const isOwn = tarea.tecnico_id === user
  const isCancelled = state === 'cancelado'
  // ClosedVisits takes a list of visits, so the task is recast as a single visit with number 1. It
  // is shown once fecha_cierre is set, unless the state is cancelled.
  const visit = {
    numero_visita: 1,
    fecha_cierre,
    resultado: tarea.resultado as VisitResult | null,
    cerrado_por_nombre: tarea.nombre_tecnico,
  }

  return (
    <AppLayout
      header={
        <PageHeader
          title={name}
          subtitle={incidente?.incidente}
          backHref={route('qpl.mi-panel.mis-incidentes')}
          badge={<StatusBadge of={ownTaskStates} value={state} />}
        />
      }
    >
      <Head title={`Tarea #${tarea.numero_tarea ?? tarea.id} ${name}`} />
      {!isOnline && <Alert tone="warning">Sin conexión: lo que registres se enviará cuando vuelva.</Alert>}
      {isWaiting && <Alert tone="warning">El cierre espera en este teléfono y se enviará solo.</Alert>}
      {queued.refused && isOwn && (
        <RefusedStep {...queued.refused} isThere={isBehind(getEtapaVisita(state, []), queued.refused.step)} />
      )}
      {refused && (
        <RefusedClosing closing={refused}>
          <ButtonLink
            variant="outline"
            href={route('qpl.mi-panel.mis-tareas.cierre', { tarea: tarea.id, corregir: 1 })}
          >
            Corregir y volver a enviar
          </ButtonLink>
        </RefusedClosing>
      )}
      <div className="flex max-w-3xl flex-col gap-4">
        {isOwn && !isWaiting && <Steps tarea={tarea} state={state} name={name} />}
        {fecha_cierre && !isCancelled && (
          <ClosedVisits
            visits={[visit]}
            reports={rendiciones}
            address={address}
            owner={{ tareaId: tarea.id }}
            canFile={isOwn}
          />
        )}
        <TaskFacts tarea={tarea} />
        <Card title="Lugar y horas" className="flex flex-col gap-3">
          <InfoRow icon={<Store />} label="Comercio" value={name} />
          <InfoRow icon={<MapPin />} label="Dirección" value={address} />
          <InfoRow icon={<Navigation />} label="Salida" value={formatDateTime(tarea.fecha_toma, '')} />
          <InfoRow icon={<Flag />} label="Llegada" value={formatDateTime(tarea.fecha_llegada, '')} />
          <InfoRow
            icon={<CircleCheckBig />}
            label={isCancelled ? 'Cancelación' : 'Cierre'}
            value={formatDateTime(fecha_cierre, '')}
          />
          {isCancelled && (
            <InfoRow
              icon={<MessageSquareText />}
              label={cancelado_por ? `Cancelada por ${fullName(cancelado_por)}` : 'Cancelada'}
              value={motivo_cancelacion}
            />
          )}
          {observaciones_cierre && (
            <InfoRow
              icon={<MessageSquareText />}
              label="Motivo"
              value={failureReasons.label(observaciones_cierre)}
            />
          )}
        </Card>
      </div>
    </AppLayout>
  )
}

type StepsProps = { tarea: FieldTaskRecord; state: string; name: string }

/** The next step of a task that is still open. */
function Steps({ tarea, state, name }: StepsProps) {
  // Built from the same id and name as in the screen, so a step taken here belongs to the record
  // whose queue the screen reads.
  const { underWay, take, arrive } = useVisitSteps(visitedTask(tarea.id, name))
  // The state passed in already includes queued steps, so after a departure is queued the button
  // can change to the arrival without a reply from the server.
  const stage = getEtapaVisita(state, [])
  const closer = routeIfKnown('qpl.mi-panel.mis-tareas.cierre', { tarea: tarea.id })
  const loading = underWay !== null
  // A task put on hold is started again like a new one, with the departure first.
  if (stage === 'inicio' || stage === 'en_espera') {
    const description = 'Avisa que vas en camino'
    return (
      <ActionButton
        icon={<Navigation />}
        label="Iniciar ruta"
        description={description}
        loading={loading}
        onClick={take}
      />
    )
  }
  if (stage === 'tomar_ticket') {
    return (
      <ActionButton icon={<MapPinCheck />} label="Registrar llegada" loading={loading} onClick={arrive} />
    )
  }
  // Closing is offered on site and nowhere else. Without a known address for the closing page
  // there is nothing to open, so no button is drawn.
  if (stage !== 'en_sitio' || !closer) return null
  return <ActionButton icon={<SquareCheckBig />} label="Cerrar visita" onClick={() => router.visit(closer)} />
}
