/*
 * Draws two cards for a task: its history, and the GPS points at which the visit began and
 * arrived. `taskTimeline` decides which steps exist and in what order, and the first card only
 * adds an icon and formats the time. The second is built straight from the task's coordinates and
 * disappears when neither point is complete.
 */
import {
  CircleCheck,
  CircleX,
  ExternalLink,
  Hourglass,
  type LucideIcon,
  MapPin,
  Plus,
  Truck,
  User,
  X,
} from 'lucide-react'
import { dateAs } from '@/lib/dates'
import type { FieldTaskRecord } from '@/servicedesk/model/fieldTask'
import { type TimelineStep, taskTimeline } from '@/servicedesk/tasks/taskTimeline'
import { Card } from '@/ui/Card'
import { History } from '@/ui/History'

/**
 * Keyed by `TimelineStep`, so a step added there doesn't compile until it has an icon here.
 */
const ICONS: Record<TimelineStep, LucideIcon> = {
  created: Plus,
  assigned: User,
  route: Truck,
  arrival: MapPin,
  closed: CircleCheck,
  cancelled: X,
  failed: CircleX,
  waiting: Hourglass,
}

export function TaskTimeline({ task }: { task: FieldTaskRecord }) {
  return (
    <Card title="Línea de tiempo">
      <History
        label="Línea de tiempo"
        formatWhen={when => dateAs('05 may 2025, 14:30', when, { empty: '' })}
        entries={taskTimeline(task).map(({ step, title, ...entry }) => {
          // The step also serves as the entry's id. That works because a timeline holds a step at
          // most once: four fixed ones and a single ending.
          const Icon = ICONS[step]
          return { ...entry, id: step, what: title, icon: <Icon /> }
        })}
      />
    </Card>
  )
}

/** Where the technician's phone was. A point without both coordinates isn't one. */
export function TaskPositions({ task }: { task: FieldTaskRecord }) {
  // Both coordinates must be known for a point to stay. They are then turned into numbers, since
  // `toFixed` below needs them as such.
  const points = [
    {
      label: 'Inicio de ruta',
      at: task.fecha_toma,
      latitude: task.latitud_toma,
      longitude: task.longitud_toma,
    },
    {
      label: 'Llegada al sitio',
      at: task.fecha_llegada,
      latitude: task.latitud_llegada,
      longitude: task.longitud_llegada,
    },
  ].flatMap(({ latitude, longitude, ...point }) =>
    isKnown(latitude) && isKnown(longitude)
      ? [{ ...point, place: [Number(latitude), Number(longitude)] as const }]
      : [],
  )
  if (points.length === 0) return null
  return (
    <Card title="Puntos GPS">
      <ul className="flex flex-col gap-3">
        {points.map(({ label, at, place: [latitude, longitude] }) => (
          <li key={label} className="flex items-center justify-between gap-3">
            <div>
              <p className="font-medium">{label}</p>
              <p className="text-muted-foreground tabular-nums">
                {latitude.toFixed(6)}, {longitude.toFixed(6)}
              </p>
              <p className="text-muted-foreground text-xs">{dateAs('5 may, 14:30', at, { empty: '' })}</p>
            </div>
            <a
              href={`https://www.google.com/maps?q=${latitude},${longitude}`}
              target="_blank"
              rel="noopener noreferrer"
              className="inline-flex items-center gap-1 rounded-sm py-2 font-medium text-primary-ink hover:underline"
            >
              Ver
              <ExternalLink className="size-3.5" aria-hidden />
            </a>
          </li>
        ))}
      </ul>
    </Card>
  )
}

/**
 * Zero is a real coordinate, so only null and undefined count as missing; a plain truth test would
 * lose points on the equator or the zero meridian.
 */
const isKnown = (degrees: number | null | undefined) => degrees !== null && degrees !== undefined
