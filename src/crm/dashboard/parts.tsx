/*
 * Provides the small display pieces of the dashboard: a tile for a figure, a shortcut link and a
 * message for an empty list. They hold no state and show only what they are given.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { CalendarDays, CircleCheck } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatNumber } from '@/lib/format'

type DashboardStatTileProps = {
  icon: ReactNode
  label: string
  value: number | string
  /** Classes of the icon. */
  color: string
  /** The value stands as it is. */
  isText?: boolean
}

/**
 * Numbers pass through formatNumber. Text that is already formatted, such as an amount with its
 * currency, needs isText to be shown unchanged.
 */
export const DashboardStatTile = ({ icon, label, value, color, isText = false }: DashboardStatTileProps) => (
  <div className="card flex min-w-0 flex-col gap-1 p-4">
    <span className={clsx('[&>svg]:size-5', color)}>{icon}</span>
    <span className="truncate text-muted-foreground text-xs">{label}</span>
    <b className="truncate font-semibold text-lg tabular-nums">{isText ? value : formatNumber(value)}</b>
  </div>
)

type DashboardQuickLinkProps = {
  href: string
  icon: ReactNode
  label: string
  /** Classes of the icon. */
  color: string
  /** Classes of the ground. */
  bg: string
}

/**
 * The span sets the size of the svg directly inside it, so callers can pass an icon without sizing
 * it.
 */
export const DashboardQuickLink = ({ href, icon, label, color, bg }: DashboardQuickLinkProps) => (
  <Link
    href={href}
    className={clsx(
      'flex flex-col items-center justify-center gap-1.5 rounded-md border border-border p-3 text-center font-medium transition-shadow hover:shadow-float',
      bg,
    )}
  >
    <span className={clsx('[&>svg]:size-6', color)}>{icon}</span>
    {label}
  </Link>
)

/**
 * The icon is hidden from screen readers, so the message has to say everything by itself.
 */
export function DashboardEmptyState({
  message,
  icon = 'empty',
}: {
  message: string
  /**
   * "check" suits a list that is empty because all is done; by default a faded calendar appears.
   */
  icon?: 'empty' | 'check'
}) {
  return (
    <div className="flex flex-col items-center gap-2 py-8 text-center text-muted-foreground">
      {icon === 'check' ? (
        <CircleCheck className="size-10 text-success" strokeWidth={1.5} aria-hidden />
      ) : (
        <CalendarDays className="size-10 opacity-40" strokeWidth={1.5} aria-hidden />
      )}
      <p>{message}</p>
    </div>
  )
}
