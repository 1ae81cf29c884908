/*
 * Colours the count by how much is held: a full set gets the success tone, 3/8 the warning tone
 * and 0/8 a muted one. An empty set, 0/0, is neither warned about nor muted.
 */
import clsx from 'clsx'
import { type Count, isFull } from '@/accounts/roles/counts'

/** How many of a set the role holds: "3/8". */
export function CountOf({ count }: { count: Count }) {
  const { active, total } = count
  return (
    <span
      className={clsx(
        'inline-flex h-[1.375rem] shrink-0 items-center rounded-[6px] border px-1.5 font-medium text-xs tabular-nums',
        isFull(count) && 'border-success/40 bg-success-soft text-success-ink',
        !isFull(count) && active > 0 && 'border-warning/40 bg-warning-soft text-warning-ink',
        active === 0 && total > 0 && 'border-border text-muted-foreground',
      )}
    >
      {active}/{total}
    </span>
  )
}
