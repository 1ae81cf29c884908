/*
 * Draws a transfer's state as a badge, with label and tone from transferStates and the icon from a
 * table kept here.
 */
import { Ban, CircleCheck, CircleX, Clock, LoaderCircle, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { transferStates } from '@/accounting/model/banks'
import { Badge } from '@/ui/Badge'

/**
 * A state without an entry, such as pendiente, gets the clock, so a new state still has an icon.
 */
const ICONS: Record<string, ReactNode> = {
  preprocesada: <LoaderCircle />,
  confirmada: <CircleCheck />,
  rechazada: <CircleX />,
  error: <TriangleAlert />,
  cancelada: <Ban />,
}

export function TransferState({ value, className }: { value: string; className?: string }) {
  const { label, tone } = transferStates.term(value)
  return (
    <Badge tone={tone} icon={ICONS[value] ?? <Clock />} className={className}>
      {label}
    </Badge>
  )
}
