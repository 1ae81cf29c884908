/*
 * Turns a receipt's state into a badge with its own label, tone and icon.
 */
import { CircleAlert, Clock, FileCheck2 } from 'lucide-react'
import { Badge } from '@/ui/Badge'

const STATES = {
  pendiente: { label: 'Pendiente', tone: 'warning', icon: <Clock /> },
  aprobada: { label: 'Aprobada', tone: 'success', icon: <FileCheck2 /> },
  rechazada: { label: 'Rechazada', tone: 'error', icon: <CircleAlert /> },
} as const

/** What became of a fee receipt. `long` says for what it waits. */
export function ReceiptBadge({ estado, long = false }: { estado: string; long?: boolean }) {
  // A state that isn't in the table is shown as pending. Object.hasOwn keeps inherited names such
  // as "toString" from passing as states, which a plain lookup would let through.
  const { label, tone, icon } = Object.hasOwn(STATES, estado)
    ? STATES[estado as keyof typeof STATES]
    : STATES.pendiente
  // The longer label goes by the warning tone, which pendiente alone has, so an unknown state gets
  // it too.
  return (
    <Badge tone={tone} icon={icon}>
      {long && tone === 'warning' ? 'Pendiente revisión' : label}
    </Badge>
  )
}
