/*
 * Shows one field task with its receipt, register, photos, facts and timeline, and lets
 * supervisors assign, cancel or correct it. One useRegister result is shared by the serial list,
 * the equipment photos and the dialog, so a change under way is known to all three. The add
 * button, an entry's edit button and a serial read from a photo all end in editSerial, which fills
 * edited; RegisterDialog turns that state into a request.
 */
import { Head, Link } from '@inertiajs/react'
import { CircleX, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { priorities } from '@/lib/priorities'
import { routeIfKnown } from '@/lib/routes'
import { useWidthClass } from '@/lib/useMediaQuery'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import type { StaffChoice } from '@/servicedesk/incidents/page/people'
import { joined } from '@/servicedesk/model/address'
import {
  type FieldTaskRecord,
  type RegisterEntry,
  taskAddress,
  taskKinds,
  taskResults,
} from '@/servicedesk/model/fieldTask'
import { SerialDialog, type SerialFields } from '@/servicedesk/serials/SerialDialog'
import { useStoredPhotoReader } from '@/servicedesk/serials/useStoredPhotoReader'
import { AssignTaskDialog } from '@/servicedesk/tasks/AssignTaskDialog'
import { CancelTaskDialog } from '@/servicedesk/tasks/CancelTaskDialog'
import { SerialRegister } from '@/servicedesk/tasks/SerialRegister'
import { TaskAddress, TaskFacts } from '@/servicedesk/tasks/TaskFacts'
import { EquipmentPhotos, TaskEvidence } from '@/servicedesk/tasks/TaskPhotos'
import { NoReceipt, TaskReceipt } from '@/servicedesk/tasks/TaskReceipt'
import { TaskStateBadge } from '@/servicedesk/tasks/TaskStateBadge'
import { TaskPositions, TaskTimeline } from '@/servicedesk/tasks/TaskTimeline'
import { taskSteps } from '@/servicedesk/tasks/taskSteps'
import { useRegister } from '@/servicedesk/tasks/useRegister'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { StatusBadge } from '@/ui/StatusBadge'

type TareaTerrenoShowProps = {
  tarea: FieldTaskRecord
  /** The other tasks of the same incident. */
  tareasSibling?: FieldTaskRecord[]
  tecnicos?: StaffChoice[]
}

/** The serial that the dialog is about: an entry of the register, or a new one. */
type Edited = { opening: number; isOpen: boolean; start: Partial<SerialFields>; entry?: RegisterEntry }

/**
 * The states in which a missing receipt is worth a card. A task in another state and without cues
 * leaves that place blank.
 */
const CLOSED = ['finalizado', 'sin_exito', 'cancelado']
const titleOf = ({ numero_tarea, id }: FieldTaskRecord) => `Visita #${numero_tarea ?? id}`

/** One field task, for the supervisors who follow and correct it. */
export default function TareaTerrenoShow({
  tarea,
  tareasSibling = [],
  tecnicos = [],
}: TareaTerrenoShowProps) {
  const { id, incidente, comercio, estado } = tarea
  const user = useUser()
  const canEdit = can(user, 'qpl.tareas.editar_equipos')
  const isNarrow = useWidthClass() === 'narrow'
  const { canAssign, canCancel, isWaiting } = taskSteps(tarea, useQueuedRequests())
  const [isAssigning, setAssigning] = useState(false)
  const [isCancelling, setCancelling] = useState(false)
  const register = useRegister(id)
  const photoReader = useStoredPhotoReader()
  // opening goes up by one each time the dialog opens and is the key of RegisterDialog, so React
  // mounts a new dialog with the new start instead of keeping the fields typed before. Closing
  // changes isOpen alone, which leaves the dialog mounted.
  const [edited, setEdited] = useState<Edited>({ opening: 0, isOpen: false, start: {} })

  // The start values may be partial: the add button passes none. An empty or missing estado
  // becomes "Registrada", while an entry's own is kept. Whether an entry comes along decides later
  // if the dialog corrects that entry or adds a serial.
  const editSerial = (start: Partial<SerialFields>, entry?: RegisterEntry) => {
    photoReader.drop()
    const estado = start.estado || 'Registrada'
    setEdited({ opening: edited.opening + 1, isOpen: true, start: { ...start, estado }, entry })
  }
  // A missing modelo becomes an empty string for the form. The entry goes along because its index
  // and present serial are needed when the dialog saves.
  const editEntry = (entry: RegisterEntry) => {
    const { serie, modelo, estado } = entry
    editSerial({ serie, modelo: modelo ?? '', estado }, entry)
  }

  const actions: PageHeaderAction[] = [
    ...(canAssign
      ? [
          {
            label: isNarrow ? 'Asignar' : 'Asignar Técnico',
            icon: <UserPlus />,
            onClick: () => setAssigning(true),
          },
        ]
      : []),
    ...(canCancel
      ? [
          {
            label: 'Cancelar',
            icon: <CircleX />,
            variant: 'outline' as const,
            onClick: () => setCancelling(true),
          },
        ]
      : []),
  ]
  // The incident's name goes before the merchant's, with razon_social last. The || passes over
  // empty strings too, so a task with blank names reads "Sin comercio" in the subtitle.
  const name = incidente?.nombre_fantasia || comercio?.nombre_fantasia || comercio?.razon_social
  const subtitle = joined(
    [name || 'Sin comercio', incidente?.incidente && `Incidente ${incidente.incidente}`],
    ' · ',
  )
  const badges = (
    <span className="flex flex-wrap gap-1.5">
      <TaskBadges task={tarea} />
      {isWaiting && <Badge tone="warning">Por enviar</Badge>}
    </span>
  )
  // Without the right to edit, reader is undefined. EquipmentPhotos takes that as its sign to
  // leave out uploading, removing and editing as well, so this prop decides more than the reading
  // of serials.
  const photos = { task: tarea, reader: canEdit ? photoReader : undefined, onFound: editSerial }

  // The way back leads to the incident if there is one and its route is known, otherwise to the
  // task list. The dialog's onClose compares openings so that a late close does no harm: if dialog
  // 1 reports its close after dialog 2 has opened, now.opening is 2 and the state stays as it is.
  return (
    <AppLayout
      header={
        <PageHeader
          title={titleOf(tarea)}
          subtitle={subtitle}
          badge={!isNarrow && badges}
          actions={actions}
          backHref={
            (incidente && routeIfKnown('qpl.incidentes.show', [incidente.id])) ??
            route('qpl.terreno.tickets.index', { tareas: 1 })
          }
        />
      }
    >
      <Head title={titleOf(tarea)} />
      <div className="flex flex-col gap-2 lg:hidden">
        <p className="text-muted-foreground">{subtitle}</p>
        {isNarrow && badges}
      </div>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_22rem]">
        <div className="flex min-w-0 flex-col gap-4 max-lg:order-last">
          {incidente?.cues?.length ? (
            <TaskReceipt task={tarea} incident={incidente} />
          ) : (
            CLOSED.includes(estado) && <NoReceipt />
          )}
          <SerialRegister
            task={tarea}
            register={register}
            canEdit={canEdit}
            onAdd={() => editSerial({})}
            onEdit={editEntry}
          />
          <EquipmentPhotos {...photos} isLocked={register.changing !== undefined} onEdit={editEntry} />
          <TaskEvidence {...photos} />
        </div>
        <aside className="flex min-w-0 flex-col gap-4">
          <TaskFacts task={tarea} />
          <TaskAddress task={tarea} />
          <TaskTimeline task={tarea} />
          <TaskPositions task={tarea} />
          <OtherTasks tasks={tareasSibling} />
        </aside>
      </div>
      <CancelTaskDialog task={id} open={isCancelling} onClose={() => setCancelling(false)} />
      <AssignTaskDialog
        task={id}
        open={isAssigning}
        onClose={() => setAssigning(false)}
        technicians={tecnicos}
      />
      <RegisterDialog
        key={edited.opening}
        task={id}
        edited={edited}
        register={register}
        onClose={() => setEdited(now => (now.opening === edited.opening ? { ...now, isOpen: false } : now))}
      />
    </AppLayout>
  )
}

type RegisterDialogProps = {
  task: number
  edited: Edited
  register: ReturnType<typeof useRegister>
  onClose: () => void
}

/**
 * Saves one serial. An entry is replaced with PUT at its own address, and the body adds
 * serie_actual, the serial from before the edit, next to the fields typed now. Without an entry
 * the fields go with POST to the task's series. register.follow gets the entry's index, or
 * undefined for a new serial.
 */
function RegisterDialog({ task, edited: { isOpen, start, entry }, register, onClose }: RegisterDialogProps) {
  const { changing, isSending } = register
  const isOwn = isSending && changing === entry?.index
  // A change that still waits blocks every entry, its own included, while one being sent spares
  // its own. With changing at 3 and isSending true, entry 3 is free and entry 5 is blocked; with
  // isSending false, both are blocked. A new serial is never blocked here.
  const isBlocked = entry !== undefined && changing !== undefined && !isOwn
  return (
    <SerialDialog
      open={isOpen}
      onClose={onClose}
      title={entry ? 'Editar serie' : 'Agregar Serie'}
      start={start}
      asks={['modelo', 'estado']}
      method={entry ? 'PUT' : 'POST'}
      url={entry ? register.entryAddress(task, entry.index) : route('qpl.terreno.tickets.series.store', task)}
      body={fields => (entry ? { ...fields, serie_actual: entry.serie } : fields)}
      hindrance={
        isBlocked
          ? 'Otro cambio del registro espera la conexión. Esta serie se podrá editar después.'
          : undefined
      }
      onBusy={register.follow(entry?.index)}
    />
  )
}

/**
 * The state always has its badge. A result or priority that is missing from its list of known
 * values gets none.
 */
function TaskBadges({ task: { estado, resultado, incidente } }: { task: FieldTaskRecord }) {
  const hasResult = taskResults.has(resultado)
  return (
    <>
      <TaskStateBadge state={estado} />
      {hasResult && <StatusBadge of={taskResults} value={resultado} />}
      {priorities.has(incidente?.prioridad) && <StatusBadge of={priorities} value={incidente?.prioridad} />}
    </>
  )
}

function OtherTasks({ tasks }: { tasks: FieldTaskRecord[] }) {
  if (tasks.length === 0) return null
  return (
    <Card title="Otras visitas del incidente" className="py-1">
      <ul>
        {tasks.map(task => (
          <li key={task.id} className="border-border border-b last:border-0">
            <Link
              href={taskAddress(task.id)}
              className="flex min-h-11 items-center gap-3 hover:text-primary-ink"
            >
              <span className="min-w-0 flex-1 truncate">
                <b className="font-medium">{titleOf(task)}</b> · {taskKinds.label(task.subtipo)}
              </span>
              <TaskStateBadge state={task.estado} />
            </Link>
          </li>
        ))}
      </ul>
    </Card>
  )
}
