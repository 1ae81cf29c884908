/*
 * Draws one figure as a small card, with icon, number and label side by side or, on phones,
 * stacked and centred; an urgent figure changes only the colours of the icon's box.
 */
import type { ReactNode } from 'react'
import { formatNumber } from '@/lib/format'

type CentralStatCardProps = {
  /**
   * Used twice: as the words below the number and as the accessible name of the whole card.
   */
  label: string
  value: number
  icon: ReactNode
  /** Somebody should look at it. */
  isUrgent?: boolean
}

/** One figure above a page's lists. */
export function CentralStatCard({ label, value, icon, isUrgent = false }: CentralStatCardProps) {
  return (
    <article
      aria-label={label}
      className="card flex min-w-0 items-center gap-3 p-4 max-phone:flex-col max-phone:gap-1.5 max-phone:px-1 max-phone:py-3 max-phone:text-center"
    >
      <span
        className={`flex size-10 shrink-0 items-center justify-center rounded-md max-phone:size-8 [&>svg]:size-5 ${
          isUrgent ? 'bg-warning-soft text-warning-ink' : 'bg-muted text-muted-foreground'
        }`}
        aria-hidden
      >
        {icon}
      </span>
      <div className="min-w-0">
        <p className="font-semibold text-2xl tabular-nums leading-7">{formatNumber(value, '0')}</p>
        <p className="wrap-anywhere text-muted-foreground text-xs">{label}</p>
      </div>
    </article>
  )
}
