/*
 * Shows a coloured box with an icon and whatever contents it is given, both colour and icon looked
 * up by tone.
 */
import clsx from 'clsx'
import { CircleAlert, CircleCheck, Info, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'

/**
 * The keys are also the type of `tone`: a kind added here can be used by callers at once.
 */
const KINDS = {
  info: { icon: Info, look: 'border-info/25 bg-info-soft text-info-ink' },
  success: { icon: CircleCheck, look: 'border-success/25 bg-success-soft text-success-ink' },
  warning: { icon: TriangleAlert, look: 'border-warning/30 bg-warning-soft text-warning-ink' },
  error: { icon: CircleAlert, look: 'border-error/25 bg-error-soft text-error-ink' },
}

type AlertProps = { tone?: keyof typeof KINDS; className?: string; children: ReactNode }

/** A message that stays on the page, where a toast would be gone too soon. */
export function Alert({ tone = 'info', className, children }: AlertProps) {
  // Renamed with a capital, since JSX takes a lower-case name for an HTML tag.
  const { icon: Icon, look } = KINDS[tone]
  // The icon is hidden from screen readers, so the words have to say by themselves how serious it
  // is.
  return (
    <div
      role="status"
      className={clsx('flex items-start gap-2.5 rounded-md border px-3 py-2.5', look, className)}
    >
      <Icon className="mt-0.5 size-4 shrink-0" aria-hidden />
      <div className="min-w-0 flex-1">{children}</div>
    </div>
  )
}
