/*
 * A dialog in which a receipt is approved or rejected, with optional remarks. The parent opens it
 * by passing a receipt and closes it by taking the receipt away. Submitting runs review, which
 * posts the verdict through billingCall and then either hands on the updated record, reports that
 * the receipt is outdated, or leaves the dialog open to try again.
 */
import { billingCall } from '@/hr/billing/billingCall'
import type { FeeReceiptRecord } from '@/hr/model/billing'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, NativeSelect, Textarea } from '@/ui/Field'

type ReviewDialogProps = {
  /** Nothing while it is closed. */
  receipt?: FeeReceiptRecord
  onClose: () => void
  onReviewed: (receipt: FeeReceiptRecord) => void
  /** It isn't any more what was read. */
  onOutdated: () => void
}

const VERDICTS = [
  { value: 'aprobada', label: 'Aprobar' },
  { value: 'rechazada', label: 'Rechazar' },
]

/**
 * The empty estado shows the placeholder and keeps the submit button disabled, so a verdict has to
 * be chosen.
 */
const START = { estado: '', observaciones: '' }

export function ReviewDialog({ receipt, onClose, onReviewed, onOutdated }: ReviewDialogProps) {
  const { fields, change, reset } = useWriteForm(START, { of: receipt?.id, isShown: receipt !== undefined })
  const { estado, observaciones: text } = fields
  const { busy, run } = useBusy<void>()
  // Clears the fields as well as closing. It serves for dismissal and success, while a refusal
  // calls onClose directly to keep them.
  const close = () => {
    reset()
    onClose()
  }
  const review = async () => {
    // Repeats the button's condition, and assures TypeScript that a receipt is there for the lines
    // below.
    if (!receipt || !estado) return
    // Remarks of nothing but spaces count as none and are sent as null.
    const observaciones = text.trim() || null
    const address = route('rrhh.facturacion-tecnicos.boletas.revisar', receipt.id)
    // The file and the state that were read: others may have taken their place.
    const body = { estado, observaciones, archivo_url: receipt.archivo_url, visto: receipt.estado }
    const outcome = await billingCall('POST', address, body, 'Error al revisar boleta')
    if (outcome.kind === 'refused') {
      // What was written stands there again once the receipt is looked at anew.
      onOutdated()
      onClose()
    }
    // Any other failure stops here with the dialog open and the fields as they were.
    if (outcome.kind !== 'done') return
    // The parent gets a copy built from what was sent, not from the answer. With no new remarks
    // the earlier ones stay in it: null over "Falta la firma" leaves "Falta la firma".
    onReviewed({ ...receipt, estado, observaciones: observaciones ?? receipt.observaciones })
    close()
  }
  return (
    <FormDialog
      open={receipt !== undefined}
      onClose={close}
      title="Revisar boleta"
      description="El técnico leerá tus observaciones."
      submitText="Guardar revisión"
      busy={busy}
      disabled={!estado}
      onSubmit={() => void run(review)}
    >
      <Field label="Decisión" required>
        <NativeSelect
          value={estado}
          placeholder="Elegir"
          options={VERDICTS}
          onChange={event => change({ estado: event.target.value })}
        />
      </Field>
      <Field label="Observaciones">
        <Textarea value={text} onChange={event => change({ observaciones: event.target.value })} />
      </Field>
    </FormDialog>
  )
}
