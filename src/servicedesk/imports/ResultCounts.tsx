/*
 * Lists counts as coloured numbers, each followed by its word.
 */
import clsx from 'clsx'
import { formatNumber } from '@/lib/format'

const INKS = {
  success: 'text-success-ink',
  info: 'text-info-ink',
  error: 'text-error-ink',
  muted: 'text-muted-foreground',
}

/**
 * An undefined count shows as 0, but under the tone 'error' both undefined and 0 drop the line.
 * The word is the list key, so it must differ within one list.
 */
type Count = readonly [count: number | undefined, word: string, tone: keyof typeof INKS]

/** "12 nuevos", "27 actualizados": one line each, an error's only where there is one. */
export function ResultCounts({ counts }: { counts: readonly Count[] }) {
  return (
    <ul className="text-xs">
      {counts
        .filter(([count, , tone]) => count || tone !== 'error')
        .map(([count = 0, word, tone]) => (
          <li key={word}>
            <span className={clsx('font-medium tabular-nums', INKS[tone])}>{formatNumber(count)}</span> {word}
          </li>
        ))}
    </ul>
  )
}
