/*
 * Asks for the reason before expense reports are rejected and hands it to the owner. The owner
 * decides through count whether the dialog is open, while the text is local state that lasts until
 * the dialog is closed through its own close function.
 */
import { useState } from 'react'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Field, Textarea } from '@/ui/Field'
import { appToast } from '@/ui/toast'

type RejectDialogProps = {
  /** How many reports; none closes the dialog. */
  count: number
  busy: boolean
  onClose: () => void
  /** True when it is done. */
  onReject: (reason: string) => Promise<boolean>
}

/** No technician loses money without being told why. */
export function RejectDialog({ count, busy, onClose, onReject }: RejectDialogProps) {
  const [reason, setReason] = useState('')
  // The reason is emptied before the owner is told, so the next rejection does not start with the
  // text of the last one.
  const close = () => {
    setReason('')
    onClose()
  }
  const reject = async () => {
    // Spaces alone count as no reason. The trimmed text serves only for this check; what is sent
    // keeps the spaces as typed.
    if (!reason.trim()) {
      appToast.error('Debe indicar el motivo del rechazo')
      return
    }
    // On false the dialog stays open with its text, so the reason need not be typed again.
    if (await onReject(reason)) close()
  }
  return (
    <Dialog
      open={count > 0}
      onOpenChange={close}
      title={count > 1 ? `Rechazar ${count} rendiciones` : 'Rechazar rendición'}
      description="El técnico recibirá el motivo."
      footer={
        <>
          <Button variant="outline" onClick={close}>
            Cancelar
          </Button>
          <SubmitButton
            type="button"
            variant="destructive"
            busy={busy}
            busyText="Rechazando..."
            onClick={reject}
          >
            Rechazar
          </SubmitButton>
        </>
      }
    >
      <Field label="Motivo del rechazo" required>
        <Textarea value={reason} onChange={event => setReason(event.target.value)} />
      </Field>
    </Dialog>
  )
}
