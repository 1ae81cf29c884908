/*
 * Lays out a label and its value for the ticket page, in a wide and a compact form; both must
 * stand inside a dl.
 */
import type { ReactNode } from 'react'

/**
 * Any falsy value becomes the dash, not only null: an empty string does, and so does the number 0.
 */
const orDash = (value: ReactNode) => value || <i className="text-muted-foreground">—</i>

type DetailRowProps = {
  label: string
  value?: ReactNode /** Keeps the lines of the text. */
  /**
   * Off by default, which lets line breaks in the value collapse into spaces.
   */
  multiline?: boolean
}

export const DetailRow = ({ label, value, multiline = false }: DetailRowProps) => (
  <div className="grid gap-x-3 gap-y-0.5 phone:grid-cols-3">
    <dt className="font-medium text-muted-foreground">{label}</dt>
    <dd className={`wrap-anywhere phone:col-span-2 ${multiline ? 'whitespace-pre-line' : ''}`}>
      {orDash(value)}
    </dd>
  </div>
)

export const CompactRow = ({ label, value }: { label: string; value?: ReactNode }) => (
  <div className="flex items-baseline justify-between gap-4">
    <dt className="shrink-0 text-muted-foreground text-sm">{label}</dt>
    <dd className="wrap-anywhere min-w-0 text-right">{orDash(value)}</dd>
  </div>
)
