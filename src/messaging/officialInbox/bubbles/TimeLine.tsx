/*
 * Draws the foot of a bubble: the time with a delivery mark, and the reason when delivery failed.
 * Both components ask `stageOf` how far the message has come, and both do so for outgoing messages
 * only, so an incoming one shows just its time.
 */
import clsx from 'clsx'
import { Check, CheckCheck, CircleAlert, Clock, type LucideIcon } from 'lucide-react'
import { formatTime } from '@/lib/format'
import type { InboxMessage } from '@/messaging/model/officialInbox'
import { type Stage, stageOf } from '@/messaging/officialInbox/bubbles/stage'

/**
 * Typed by `Stage`, so a new stage does not compile until it has a mark here. Delivered and read
 * share one icon and differ by colour and label.
 */
const MARKS: Record<Stage, { icon: LucideIcon; label: string; className?: string }> = {
  pending: { icon: Clock, label: 'Pendiente' },
  sent: { icon: Check, label: 'Enviado' },
  delivered: { icon: CheckCheck, label: 'Entregado' },
  read: { icon: CheckCheck, label: 'Leído', className: 'text-info' },
  failed: { icon: CircleAlert, label: 'No entregado', className: 'text-error' },
}

/** When it was written, and how far an outgoing message has come. */
export function TimeLine({ message }: { message: InboxMessage }) {
  // `stageOf` can give null as well, for a message with neither times nor state; then no mark is
  // drawn.
  const stage = message.direccion === 'saliente' ? stageOf(message) : null
  const mark = stage && MARKS[stage]
  return (
    <p className="-mb-0.5 flex items-center justify-end gap-1 text-2xs text-muted-foreground tabular-nums">
      <time dateTime={message.created_at}>{formatTime(message.created_at, '')}</time>
      {mark && (
        <span role="img" aria-label={mark.label} title={mark.label}>
          <mark.icon className={clsx('size-3.5', mark.className)} aria-hidden />
        </span>
      )}
    </p>
  )
}

/**
 * Renders nothing unless an outgoing message has failed. The channel's own words win over the
 * general sentence, and a code follows in brackets, as in 'Sin saldo (131)'.
 */
export function Failure({ message }: { message: InboxMessage }) {
  if (message.direccion !== 'saliente' || stageOf(message) !== 'failed') return null
  const { error_mensaje, error_code } = message
  return (
    <p className="mt-0.5 text-right text-error-ink text-xs">
      {error_mensaje || 'El mensaje no se pudo entregar.'}
      {error_code && ` (${error_code})`}
    </p>
  )
}
