/*
 * Two building blocks of the salary calculator: a section that folds, used by the form, and a
 * label with its figure, used by the result. They share no state; each section remembers for
 * itself whether it is open.
 */
import clsx from 'clsx'
import { ChevronDown, ChevronUp } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Badge } from '@/ui/Badge'

type PayrollSectionProps = { title: string; defaultOpen?: boolean; badge?: string; children: ReactNode }

/** A part of the calculator's form that folds away; its badge tells what is in it meanwhile. */
export function PayrollSection({ title, defaultOpen = true, badge, children }: PayrollSectionProps) {
  // The default counts only when the section first appears; changing it later neither opens nor
  // folds it. Folding removes the children altogether, so whatever is typed in them has to be kept
  // by the parent.
  const [isOpen, setOpen] = useState(defaultOpen)
  const Chevron = isOpen ? ChevronUp : ChevronDown
  return (
    <section className="card">
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="flex min-h-11 w-full items-center gap-2 px-4 py-2 text-left font-semibold"
      >
        <span className="min-w-0 flex-1">{title}</span>
        {badge && <Badge icon={null}>{badge}</Badge>}
        <Chevron className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      </button>
      {isOpen && <div className="flex flex-col gap-4 border-border border-t p-4">{children}</div>}
    </section>
  )
}

type PayrollLineProps = { label: string; value: string; bold?: boolean; indent?: boolean }

/**
 * Renders a dt and dd pair, so it belongs inside a dl.
 */
export const PayrollLine = ({ label, value, bold = false, indent = false }: PayrollLineProps) => (
  <div
    className={clsx(
      'flex justify-between gap-4 py-1',
      bold && 'font-semibold',
      indent && 'pl-4 text-muted-foreground text-sm',
    )}
  >
    <dt className="min-w-0">{label}</dt>
    <dd className="shrink-0 tabular-nums">{value}</dd>
  </div>
)
