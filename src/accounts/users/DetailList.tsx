/*
 * Lays out pairs of label and value as a description list.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'

type DetailListProps = { details: [label: string, value: ReactNode][]; className?: string }

/** What is known of someone, line by line. */
export function DetailList({ details, className }: DetailListProps) {
  // The label is also the React key, so labels must differ within a list. A falsy value, such as
  // null or an empty string, shows as a dash.
  return (
    <dl className={clsx('flex flex-col gap-3', className)}>
      {details.map(([label, value]) => (
        <div key={label} className="grid grid-cols-[9rem_minmax(0,1fr)] gap-3">
          <dt className="text-muted-foreground">{label}</dt>
          <dd className="min-w-0 break-words">{value || '-'}</dd>
        </div>
      ))}
    </dl>
  )
}
