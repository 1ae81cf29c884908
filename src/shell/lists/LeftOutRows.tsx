/*
 * Shows the records that a bulk action did not change, grouped under the reason they share, with a
 * heading that counts them all. The rows and the way to dismiss them come from the caller, and
 * nothing is kept here. An empty list would still draw the heading with a zero, so `ChosenRows`
 * renders this only when there is at least one row.
 */
import { Link } from '@inertiajs/react'
import { TriangleAlert, X } from 'lucide-react'
import { formatNumber } from '@/lib/format'
import { grouped } from '@/lib/grouped'
import type { LeftOut } from '@/shell/lists/useLeftOut'
import { Button } from '@/ui/Button'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

type LeftOutRowsProps = {
  rows: LeftOut[]
  onClose: () => void
  /** Where "12 quedaron como estaban" isn't the word for it. */
  title?: string
  /** Where a record can be mended. */
  hrefOf?: (id: number) => string | undefined
}

/**
 * The most names written out under one reason. With 42 records, 30 are named and the line ends in
 * " y 12 más".
 */
const NAMED = 30
const stayed = (count: number) =>
  count === 1 ? '1 quedó como estaba' : `${formatNumber(count)} quedaron como estaban`

/** What a bulk action left as it was, by reasons: hundreds of records often share one. */
export function LeftOutRows({ rows, onClose, title, hrefOf }: LeftOutRowsProps) {
  // The text of `motivo` is itself the key: two reasons that differ in wording get separate
  // entries.
  const reasons = grouped(rows, ({ motivo }) => motivo)
  return (
    <section aria-label={title ?? 'Sin cambios'} className="w-full border-border border-b pb-2">
      <header className="flex items-center gap-2">
        <TriangleAlert className="size-4 shrink-0 text-warning-ink" aria-hidden />
        <h3 className="mr-auto font-medium" role="status">
          {title ? `${title}: ${formatNumber(rows.length)}` : stayed(rows.length)}
        </h3>
        <Button variant="ghost" size="icon" aria-label="Cerrar la lista" onClick={onClose}>
          <X aria-hidden />
        </Button>
      </header>
      <ul {...scrollsByKeyboard} className="flex max-h-40 flex-col gap-1.5 overflow-y-auto">
        {[...reasons].map(([reason, records]) => (
          <li key={reason}>
            <p>{reason}</p>
            <p className="wrap-anywhere text-muted-foreground">
              {records.slice(0, NAMED).map(({ id, nombre }, index) => (
                <span key={index}>
                  {index > 0 && ', '}
                  <RecordName href={hrefOf?.(id)}>{nombre}</RecordName>
                </span>
              ))}
              {records.length > NAMED && ` y ${formatNumber(records.length - NAMED)} más`}
            </p>
          </li>
        ))}
      </ul>
    </section>
  )
}

/**
 * Without an address, because `hrefOf` is missing or returns nothing for this id, the name stays
 * plain text.
 */
const RecordName = ({ href, children }: { href?: string; children: string }) =>
  href ? (
    <Link href={href} className="text-primary-ink hover:underline">
      {children}
    </Link>
  ) : (
    children
  )
