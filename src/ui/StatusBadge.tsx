/*
 * Looks `value` up in the vocabulary `of` and draws the term that comes back as a badge; null and
 * undefined go to `term` too, so the vocabulary answers for them.
 */
import { Badge } from '@/ui/Badge'
import type { Vocabulary } from '@/ui/vocabulary'

type StatusBadgeProps<Key extends string> = {
  of: Vocabulary<Key>
  value: string | null | undefined
  className?: string
}

/** `<StatusBadge of={incidentStates} value={incident.estado} />` */
export function StatusBadge<Key extends string>({ of, value, className }: StatusBadgeProps<Key>) {
  const { label, tone, icon, look } = of.term(value)
  return (
    <Badge tone={tone} look={look} icon={icon} className={className}>
      {label}
    </Badge>
  )
}
