/*
 * Shows one task on its own page: when and what in one card, with whom and where in the other, and
 * the buttons that move it to its next state. Changes of state go through `useTaskStates` and
 * deletion through `usePageRemoval`. Once the removal is leaving, the header loses its actions, a
 * notice says that the task will go when the connection returns, and the state buttons are
 * disabled, so nobody edits a task that is about to disappear.
 */
import { Head } from '@inertiajs/react'
import { MapPin, Pencil, Trash2 } from 'lucide-react'
import { type AgendaTask, hoursOf } from '@/crm/agenda/agenda'
import { StateButtons } from '@/crm/agenda/StateButtons'
import { taskDuration } from '@/crm/agenda/taskDuration'
import { useTaskStates } from '@/crm/agenda/useTaskStates'
import { RecordLink } from '@/crm/model/RecordLink'
import { TASK_KINDS, taskKind, taskPriorities, taskStates } from '@/crm/model/tasks'
import { usePageRemoval } from '@/crm/usePageRemoval'
import { formatDay } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { OutsideLink } from '@/ui/OutsideLink'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The relations this page reads on top of those of the agenda. Both may be absent or null, so each
 * use has to allow for that.
 */
type ShownTask = AgendaTask & {
  crm_deal?: { titulo: string } | null
  asignado?: { nombre: string } | null
}

export default function CrmAgendaTaskShow({ tarea: sent }: { tarea: ShownTask }) {
  // Takes the single task here, where the agenda passes its tasks grouped by day.
  const states = useTaskStates(sent)
  // Everything below reads `task` and not `sent`, so that the badge in the header and the state
  // buttons follow the same state.
  const task = states.shown(sent)
  // `taskKind` settles on a key of `TASK_KINDS` first, so label, emoji and colour come from the
  // same entry.
  const kind = TASK_KINDS[taskKind(task)]
  const removal = usePageRemoval(route('crm.agenda.destroy', task.id), `la tarea ${task.titulo}`)
  // Facts that depend on a relation are guarded by the relation itself, because the link takes its
  // id from the task but its text from the related record. A missing duration is handed on as
  // `false`.
  return (
    <AppLayout
      header={
        <PageHeader
          title={task.titulo}
          badge={<StatusBadge of={taskStates} value={task.estado} />}
          backHref={route('crm.agenda.index')}
          actions={
            removal.isLeaving
              ? []
              : [
                  {
                    label: 'Eliminar',
                    icon: <Trash2 />,
                    variant: 'outline',
                    disabled: removal.busy,
                    onClick: removal.remove,
                  },
                  { label: 'Editar', icon: <Pencil />, href: route('crm.agenda.edit', task.id) },
                ]
          }
        />
      }
    >
      <Head title={`${task.titulo} - Agenda`} />
      {removal.isLeaving && <Alert>La tarea se eliminará cuando vuelva la conexión.</Alert>}
      <div className="grid max-w-4xl items-start gap-4 *:min-w-0 lg:grid-cols-2">
        <Card title="Cuándo y qué">
          <Facts
            facts={[
              [
                'Tipo',
                <span
                  key="kind"
                  className="inline-flex items-center gap-1.5 font-medium"
                  style={{ color: kind.color }}
                >
                  <span aria-hidden>{kind.emoji}</span>
                  <span className="text-foreground">{kind.label}</span>
                </span>,
              ],
              ['Prioridad', <StatusBadge key="priority" of={taskPriorities} value={task.prioridad} />],
              ['Fecha', daysOf(task)],
              ['Hora', hoursOf(task)],
              ['Duración', taskDuration(task) ?? false],
              ['Asignada a', task.asignado?.nombre],
              [
                'Descripción',
                task.descripcion && <span className="whitespace-pre-line">{task.descripcion}</span>,
              ],
            ]}
          />
          <StateButtons
            task={task}
            disabled={states.busy || removal.isLeaving}
            onChange={states.change}
            className="mt-5"
          />
        </Card>
        <Card title="Con quién y dónde">
          <Facts
            facts={[
              [
                'Empresa',
                task.crm_empresa && (
                  <RecordLink to="empresa" id={task.crm_empresa_id}>
                    {task.crm_empresa.nombre_empresa}
                  </RecordLink>
                ),
              ],
              [
                'Contacto',
                task.contacto && (
                  <RecordLink to="contacto" id={task.crm_contacto_id}>
                    {task.contacto.nombre}
                  </RecordLink>
                ),
              ],
              [
                'Negocio',
                task.crm_deal && (
                  <RecordLink to="deal" id={task.crm_deal_id}>
                    {task.crm_deal.titulo}
                  </RecordLink>
                ),
              ],
              [
                'Lugar',
                task.ubicacion && (
                  <>
                    {task.ubicacion}
                    <OutsideLink
                      address={wayTo(task)}
                      className="mt-1 flex items-center gap-1 text-primary-ink"
                    >
                      <MapPin className="size-4" aria-hidden /> Cómo llegar
                    </OutsideLink>
                  </>
                ),
              ],
            ]}
          />
        </Card>
      </div>
    </AppLayout>
  )
}

/**
 * One day or a range. Without an end, or with an end equal to the start, the first day stands
 * alone; otherwise both are joined with `al`. The comparison is a plain `===`, so the same day
 * written in two ways would show as a range.
 */
function daysOf({ fecha_inicio, fecha_fin }: AgendaTask): string {
  const first = formatDay(fecha_inicio, '-')
  return !fecha_fin || fecha_fin === fecha_inicio ? first : `${first} al ${formatDay(fecha_fin)}`
}

/**
 * The address of Google Maps with directions to the place of the task. Coordinates win over the
 * written place, because they need no search.
 */
function wayTo({ ubicacion, ubicacion_lat: lat, ubicacion_lng: lng }: AgendaTask): string {
  // Both must be numbers. Checking the type and not the truth lets a coordinate of 0 count, while
  // a single coordinate, or one that came as text, falls back to `ubicacion`.
  const isLocated = typeof lat === 'number' && typeof lng === 'number'
  // `URLSearchParams` encodes the text, so a place such as `Sede #2` becomes `Sede+%232` and the
  // `#` does not cut the address short. The comma between coordinates is encoded too.
  const query = new URLSearchParams({
    api: '1',
    destination: isLocated ? `${lat},${lng}` : (ubicacion ?? ''),
  })
  return `https://www.google.com/maps/dir/?${query}`
}
