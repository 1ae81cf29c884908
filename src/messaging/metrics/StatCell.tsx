/*
 * Shows one labelled figure, coloured by meaning or underlined, with "N/A" for a missing one
 * unless `isNumber` is set.
 */
import clsx from 'clsx'
import { INK, type Semantic } from '@/messaging/metrics/semantic'

type StatCellProps = {
  label: string
  value: number | string | null | undefined
  semantic?: Semantic
  highlight?: boolean
  /** Shown as it is, also when there is none. */
  isNumber?: boolean
}

export function StatCell({ label, value, semantic, highlight = false, isNumber = false }: StatCellProps) {
  // `highlight` wins over `semantic`: a cell given both is underlined and gets no semantic colour.
  // With neither it is muted.
  const look = highlight
    ? 'underline decoration-2 decoration-primary underline-offset-4'
    : semantic
      ? INK[semantic]
      : 'text-muted-foreground'
  return (
    <div className="flex min-w-0 flex-col items-center gap-1 text-center">
      <span className="text-muted-foreground text-xs">{label}</span>
      <span className={clsx('font-semibold text-lg tabular-nums', look)}>
        {isNumber ? value : value || 'N/A'}
      </span>
    </div>
  )
}
