import clsx from 'clsx'
import type { ReactNode } from 'react'
import { formatNumber } from '@/lib/format'

type FigureTileProps = {
  icon: ReactNode
  label: string
  value: number | string
  subtitle?: string
  /** Classes of the square behind the icon. */
  look: string
}

/** A figure with its icon on a tinted square. */
export const FigureTile = ({ icon, label, value, subtitle, look }: FigureTileProps) => (
  <div className="card flex items-center gap-3 p-4">
    <span
      className={clsx('flex size-10 shrink-0 items-center justify-center rounded-md [&>svg]:size-5', look)}
    >
      {icon}
    </span>
    <div className="flex min-w-0 flex-col">
      <span className="text-muted-foreground text-xs">{label}</span>
      <b className="font-semibold text-lg tabular-nums">
        {typeof value === 'number' ? formatNumber(value) : value}
      </b>
      {subtitle && <span className="text-muted-foreground text-xs">{subtitle}</span>}
    </div>
  </div>
)

/** The colours of a kind of thing, where there are more kinds than tones. */
export const TINTS = {
  primary: 'bg-primary-soft text-primary-ink',
  blue: 'bg-blue-500/12 text-blue-700 dark:text-blue-300',
  purple: 'bg-purple-500/12 text-purple-700 dark:text-purple-300',
  green: 'bg-success-soft text-success-ink',
  red: 'bg-red-500/12 text-red-700 dark:text-red-300',
  orange: 'bg-orange-500/12 text-orange-700 dark:text-orange-300',
  yellow: 'bg-yellow-500/15 text-yellow-800 dark:text-yellow-300',
  grey: 'bg-muted text-muted-foreground',
} as const
