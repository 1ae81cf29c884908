/*
 * Draws an event's kind and its way of attending as two small badges, from the looks and terms
 * kept in the events model.
 */
import { Blend, Building2, Laptop, type LucideIcon } from 'lucide-react'
import { eventKind, eventModalities } from '@/hr/model/events'
import { TINTS } from '@/hr/model/tints'
import { Badge } from '@/ui/Badge'

const ICONS: Record<string, LucideIcon> = { presencial: Building2, remoto: Laptop, hibrido: Blend }

export function EventKindBadge({ tipo }: { tipo: string }) {
  const { label, tint } = eventKind(tipo)
  return <Badge look={TINTS[tint]}>{label}</Badge>
}

const INKS = { info: 'text-info-ink', primary: 'text-primary-ink', warning: 'text-warning-ink' }

export function EventModalityBadge({ modalidad }: { modalidad: string }) {
  const { label, tone } = eventModalities.term(modalidad)
  // An unlisted value still gets a badge: `Building2` as its icon here, and no ink class when its
  // tone is missing from `INKS`.
  const Icon = ICONS[modalidad] ?? Building2
  return (
    <Badge icon={<Icon />} look={`border border-border ${INKS[tone as keyof typeof INKS] ?? ''}`}>
      {label}
    </Badge>
  )
}
