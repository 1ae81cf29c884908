/*
 * Turns the dates stored on a task into a list of titled steps for display. `taskTimeline` drafts
 * five entries, the last of which takes its title from `endingOf` and its detail from
 * `closingWords`. Entries without a date are then dropped and the rest sorted by time, so a step
 * that hasn't happened needs no check of its own.
 */
import { toDate } from '@/lib/format'
import { fullName } from '@/lib/people'
import { joined } from '@/servicedesk/model/address'
import { type FieldTaskRecord, taskResults } from '@/servicedesk/model/fieldTask'
import type { Tone } from '@/ui/Badge'

export type TimelineStep =
  'created' | 'assigned' | 'route' | 'arrival' | 'closed' | 'cancelled' | 'failed' | 'waiting'

type TimelineEntry = {
  step: TimelineStep
  title: string
  detail?: string
  when: string
  tone: Tone
}

type Ending = Pick<TimelineEntry, 'step' | 'title' | 'tone'>

const COMPLETED: Ending = { step: 'closed', title: 'Tarea Completada', tone: 'success' }
const CANCELLED: Ending = { step: 'cancelled', title: 'Tarea Cancelada', tone: 'neutral' }
const FAILED: Ending = { step: 'failed', title: 'Cerrada Sin Éxito', tone: 'error' }
const WAITING: Ending = { step: 'waiting', title: 'Visita en Espera', tone: 'warning' }

/** The last visit's result stays with a task whose technician has set out again. */
function endingOf({ estado, resultado }: FieldTaskRecord): Ending {
  // The state decides first, then the result. Whatever is left counts as failed, even a task still
  // open, but that does no harm: without `fecha_cierre` the entry is dropped.
  if (estado === 'finalizado') return COMPLETED
  if (estado === 'cancelado') return CANCELLED
  return resultado === 'en_espera' ? WAITING : FAILED
}

/** "Sin Éxito · Cliente Ausente", or who called it off and why. */
function closingWords({ estado, resultado, observaciones_cierre, ...task }: FieldTaskRecord): string {
  const result = resultado ? taskResults.label(resultado) : ''
  if (estado !== 'cancelado') return joined([result, observaciones_cierre], ' · ')
  const { cancelado_por, motivo_cancelacion } = task
  // A cancelled task with neither a name nor a reason falls back on the label of its result, such
  // as "Cancelado".
  return joined([cancelado_por && `Por ${fullName(cancelado_por)}`, motivo_cancelacion], ' · ') || result
}

/**
 * Latitude 0 counts as a position; only null and undefined mean that none was recorded.
 */
const withPosition = (latitude: number | null | undefined) =>
  latitude === null || latitude === undefined ? undefined : 'GPS registrado'

/** What happened to a task, oldest first. */
export function taskTimeline(task: FieldTaskRecord): TimelineEntry[] {
  const { asignado_por, nombre_tecnico } = task
  // `when` may be empty here and is narrowed by the filter below. The assignment needs both a
  // technician's name and a date, hence the `&&` in its `when`.
  const entries: (Omit<TimelineEntry, 'when'> & { when: string | null | undefined })[] = [
    {
      step: 'created',
      title: 'Tarea Creada',
      detail: asignado_por ? `Por ${fullName(asignado_por)}` : undefined,
      when: task.created_at,
      tone: 'neutral',
    },
    {
      step: 'assigned',
      title: 'Técnico Asignado',
      detail: nombre_tecnico ?? undefined,
      when: nombre_tecnico && task.fecha_asignacion,
      tone: 'info',
    },
    {
      step: 'route',
      title: 'Ruta Iniciada',
      detail: withPosition(task.latitud_toma),
      when: task.fecha_toma,
      tone: 'warning',
    },
    {
      step: 'arrival',
      title: 'Llegó al Sitio',
      detail: withPosition(task.latitud_llegada),
      when: task.fecha_llegada,
      tone: 'primary',
    },
    {
      ...endingOf(task),
      detail: closingWords(task) || undefined,
      when: task.fecha_cierre,
    },
  ]
  // A time that `toDate` can't give counts as 0 and so sorts before the others.
  const time = ({ when }: TimelineEntry) => toDate(when)?.getTime() ?? 0
  // The order comes from the dates, not from the list above: a visit closed at 12:00 and a new
  // route begun at 15:00 put the ending before the route. Equal times keep the order of the list,
  // because the sort is stable.
  return entries
    .filter((entry): entry is TimelineEntry => Boolean(entry.when))
    .sort((one, other) => time(one) - time(other))
}
