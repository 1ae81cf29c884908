/*
 * Shows a task's state as a coloured badge, taking label and tone from `taskStates` and the icon
 * from a local map.
 */
import { CircleCheck, CircleX, Clock, type LucideIcon, MapPin, Truck, User, X } from 'lucide-react'
import { taskStates } from '@/servicedesk/model/fieldTask'
import { Badge } from '@/ui/Badge'

const ICONS = new Map<string, LucideIcon>([
  ['asignado', User],
  ['en_ruta', Truck],
  ['en_sitio', MapPin],
  ['finalizado', CircleCheck],
  ['sin_exito', CircleX],
  ['cancelado', X],
])

export function TaskStateBadge({ state }: { state: string }) {
  const { label, tone } = taskStates.term(state)
  // A state without an icon of its own, such as `pendiente`, gets the clock.
  const Icon = ICONS.get(state) ?? Clock
  return (
    <Badge tone={tone} icon={<Icon aria-hidden />}>
      {label}
    </Badge>
  )
}
