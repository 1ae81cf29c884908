/*
 * Offers the bulk actions for the chosen expense reports: mark as paid, reject and approve. Each
 * button's handler is put together from small wrappers that first check that the selection holds
 * something suitable and then, for approving and paying, ask for confirmation. The decisions
 * themselves are callbacks of the owner, which also keeps the selection and the busy flag.
 */
import { Banknote, Check, X } from 'lucide-react'
import { counted } from '@/lib/format'
import { ChosenRows } from '@/shell/lists/ChosenRows'
import type { useLeftOut } from '@/shell/lists/useLeftOut'
import { Button } from '@/ui/Button'
import { appToast } from '@/ui/toast'

type BulkDecisionsProps = {
  /** The chosen reports by what they wait for. */
  pending: number[]
  /**
   * Approved reports that still have to be paid; only paying uses them, while approving and
   * rejecting use pending.
   */
  unpaid: number[]
  busy: boolean
  /** Offers to choose what fits the filters on all pages. */
  onChooseAll?: () => void
  onClear: () => void
  leftOut: ReturnType<typeof useLeftOut>
  onApprove: () => void
  onReject: () => void
  onPay: () => void
}

/** Each decision takes the part of the selection that it fits. */
export function BulkDecisions(props: BulkDecisionsProps) {
  const { pending, unpaid, busy, onChooseAll, onClear, leftOut, onApprove, onReject, onPay } = props
  // The bar counts both groups together, so an id must be in just one of them: 3 pending and 2
  // unpaid show as 5.
  const count = pending.length + unpaid.length

  // Returns a click handler instead of acting at once. The buttons stay enabled for an empty
  // group, so a click explains what is missing. It wraps the confirmation from outside, so nobody
  // is asked to approve 0 reports.
  const ifAny = (ids: number[], complaint: string, decide: () => void) => () => {
    if (ids.length > 0) decide()
    else appToast.error(complaint)
  }
  // confirm blocks until it is answered, and a cancelled question leaves everything as it was.
  // Rejecting goes without it, since onReject is passed straight to ifAny.
  const ifSure = (question: string, decide: () => void) => () => {
    if (confirm(question)) decide()
  }
  const approve = ifSure(
    `¿Está seguro de aprobar ${counted(pending.length, 'rendición', 'rendiciones')}?`,
    onApprove,
  )
  const pay = ifSure(
    `¿Está seguro de marcar como ${unpaid.length === 1 ? 'pagada' : 'pagadas'} ${counted(unpaid.length, 'rendición', 'rendiciones')}?`,
    onPay,
  )
  const nonePending = 'No hay rendiciones pendientes seleccionadas'
  const noneUnpaid = 'No hay rendiciones aprobadas sin pagar seleccionadas'

  return (
    <ChosenRows
      count={count}
      words={['seleccionada', 'seleccionadas']}
      onChooseAll={onChooseAll}
      chooseAllText="Seleccionar todas las que cumplen los filtros"
      onClear={onClear}
      leftOut={leftOut}
    >
      <Button variant="outline" disabled={busy} onClick={ifAny(unpaid, noneUnpaid, pay)}>
        <Banknote aria-hidden />
        Marcar pagadas ({unpaid.length})
      </Button>
      <Button variant="outline" disabled={busy} onClick={ifAny(pending, nonePending, onReject)}>
        <X aria-hidden />
        Rechazar ({pending.length})
      </Button>
      <Button variant="success" disabled={busy} onClick={ifAny(pending, nonePending, approve)}>
        <Check aria-hidden />
        Aprobar ({pending.length})
      </Button>
    </ChosenRows>
  )
}
