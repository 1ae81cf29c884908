import clsx from 'clsx'
import type { ReactNode } from 'react'
import { breakable } from '@/ui/breakable'

type FactsProps = {
  /** What isn't known shows as “-”; `false` leaves the line out. */
  facts: readonly (readonly [label: string, value: ReactNode])[]
  className?: string
}

/** What is known of something, line by line: `<Facts facts={[['RUT', company.rut], ['Estado', badge]]} />` */
export function Facts({ facts, className }: FactsProps) {
  return (
    <dl className={clsx('flex flex-col gap-2.5', className)}>
      {facts.map(([label, value]) =>
        value === false ? null : (
          <div key={label} className="grid grid-cols-[min(9rem,38%)_minmax(0,1fr)] gap-3">
            <dt className="text-muted-foreground">{label}</dt>
            <dd className="wrap-anywhere min-w-0">{breakable(value) || '-'}</dd>
          </div>
        ),
      )}
    </dl>
  )
}
