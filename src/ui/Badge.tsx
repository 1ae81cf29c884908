import clsx from 'clsx'
import type { ReactNode } from 'react'

export type Tone = 'neutral' | 'primary' | 'info' | 'success' | 'warning' | 'error'

const TONES: Record<Tone, string> = {
  neutral: 'bg-muted text-muted-foreground',
  primary: 'bg-primary-soft text-primary-ink',
  info: 'bg-info-soft text-info-ink',
  success: 'bg-success-soft text-success-ink',
  warning: 'bg-warning-soft text-warning-ink',
  error: 'bg-error-soft text-error-ink',
}

type BadgeProps = {
  tone?: Tone
  /** Classes in place of a tone's, for vocabularies with more colours. */
  look?: string
  icon?: ReactNode
  className?: string
  children: ReactNode
}

/** A state: its tone never speaks alone, the text says the same. */
export function Badge({ tone = 'neutral', look = TONES[tone], icon, className, children }: BadgeProps) {
  // Lists hold fifty of them: one element each, its dot a background.
  if (icon === undefined) return <span className={clsx('badge badge-dot', look, className)}>{children}</span>
  return (
    <span className={clsx('badge badge-icon', look, className)}>
      {icon}
      <span className="truncate">{children}</span>
    </span>
  )
}

/** How many wait for attention: nothing for none, "99+" beyond two digits. */
export function CountBadge({ count, className }: { count: number | string | undefined; className?: string }) {
  if (!count || count === '0') return null
  const text = typeof count === 'number' && count > 99 ? '99+' : count
  return (
    <span
      className={clsx(
        'inline-flex h-4 min-w-4 items-center justify-center rounded-full bg-[hsl(0_80%_50%)] px-1 font-semibold text-[0.625rem] text-white tabular-nums leading-none',
        className,
      )}
    >
      {text}
    </span>
  )
}
