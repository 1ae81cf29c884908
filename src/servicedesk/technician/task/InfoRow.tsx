/*
 * Lays out one labelled value beside an icon that screen readers skip.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'

type InfoRowProps = { icon: ReactNode; label: string; value?: ReactNode; className?: string }

/** One fact of a visit, to be read at arm's length. */
export function InfoRow({ icon, label, value, className }: InfoRowProps) {
  // `||` turns an empty text, and also a bare 0, into "-"; pass "0" as text to show it.
  // `whitespace-pre-line` keeps the line breaks of longer notes.
  return (
    <div className={clsx('flex gap-3', className)}>
      <span className="mt-0.5 text-muted-foreground [&>svg]:size-4" aria-hidden>
        {icon}
      </span>
      <dl className="min-w-0 flex-1">
        <dt className="text-muted-foreground text-xs">{label}</dt>
        <dd className="wrap-anywhere whitespace-pre-line font-medium">{value || '-'}</dd>
      </dl>
    </div>
  )
}
