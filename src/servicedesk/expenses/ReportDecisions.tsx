/*
 * Turns the state that a report waits in into the matching buttons: reject and approve for a
 * decision, mark as paid for a payment. It keeps no state and sends nothing, as each button calls
 * a callback of its owner.
 */
import { Banknote, Check, X } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Waiting } from '@/servicedesk/expenses/useReportSelection'
import { Button, type ButtonVariant } from '@/ui/Button'

type ReportDecisionsProps = {
  waiting: Waiting | undefined
  busy: boolean
  /** Icons alone where a table has no room for words. */
  look: 'words' | 'icons'
  onApprove: () => void
  onReject: () => void
  onPay: () => void
}

/**
 * label serves as text, tooltip, accessible name and React key at once, so it has to be unique
 * within one state.
 */
type Decision = { label: string; icon: ReactNode; variant: ButtonVariant; decide: () => void }

/** What can be decided about one report. */
export function ReportDecisions({ waiting, busy, look, onApprove, onReject, onPay }: ReportDecisionsProps) {
  // Typed by Waiting, so a new state there does not compile until its buttons are listed here.
  const decisions: Record<Waiting, Decision[]> = {
    decision: [
      { label: 'Rechazar', icon: <X aria-hidden />, variant: 'outline', decide: onReject },
      { label: 'Aprobar', icon: <Check aria-hidden />, variant: 'success', decide: onApprove },
    ],
    payment: [{ label: 'Marcar pagada', icon: <Banknote aria-hidden />, variant: 'outline', decide: onPay }],
  }
  // A report that waits for nothing gets no buttons at all.
  if (!waiting) return null
  return decisions[waiting].map(({ label, icon, variant, decide }) => (
    <Button
      key={label}
      variant={variant}
      size={look === 'icons' ? 'icon' : 'default'}
      disabled={busy}
      aria-label={label}
      title={label}
      onClick={decide}
    >
      {icon}
      {look === 'words' && label}
    </Button>
  ))
}
