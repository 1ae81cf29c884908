/*
 * Shows the review state of a message template as a coloured badge and offers the same states as
 * filter or select options. One table holds label, icon and look for both uses, so a changed label
 * reaches the badge and the options together.
 */
import { CircleCheck, CirclePause, CircleX, Clock, Scale } from 'lucide-react'
import type { ReactNode } from 'react'
import type { ReviewState } from '@/messaging/model/templateDesign'
import { Badge, type Tone } from '@/ui/Badge'

type Look = { label: string; icon: ReactNode } & ({ tone: Tone } | { outline: true })

/**
 * Keyed by the whole ReviewState type: a state added there doesn't compile until it has a look
 * here.
 */
const STATES: Record<ReviewState, Look> = {
  APPROVED: { label: 'Aprobado', tone: 'success', icon: <CircleCheck className="text-green-600" /> },
  PENDING: { label: 'Pendiente', tone: 'warning', icon: <Clock className="text-yellow-500" /> },
  REJECTED: { label: 'Rechazado', tone: 'error', icon: <CircleX className="text-red-600" /> },
  DISABLED: { label: 'Deshabilitado', tone: 'neutral', icon: <CirclePause className="text-gray-500" /> },
  PAUSED: { label: 'Pausado', outline: true, icon: <CirclePause className="text-orange-500" /> },
  IN_APPEAL: { label: 'En Apelación', outline: true, icon: <Scale className="text-orange-500" /> },
}

export const REVIEW_OPTIONS = Object.entries(STATES).map(([value, { label }]) => ({ value, label }))

/** How WhatsApp's review of a template ended. What it doesn't know yet still waits for it. */
export function TemplateStatusBadge({ estado }: { estado: string | null | undefined }) {
  // The cast only quiets the compiler. Null, undefined or an unlisted string finds no entry and
  // falls back to "Pendiente".
  const { label, icon, ...look } = STATES[estado as ReviewState] ?? STATES.PENDING
  if ('tone' in look) {
    return (
      <Badge tone={look.tone} icon={icon}>
        {label}
      </Badge>
    )
  }
  return (
    <Badge look="border border-border text-foreground" icon={icon}>
      {label}
    </Badge>
  )
}
