import { useId } from 'react'
import { useHold } from '@/shell/forms/FormDialog'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import type { useInOrder } from '@/shell/forms/useInOrder'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, Textarea } from '@/ui/Field'
import { LockedDialog } from '@/ui/LockedDialog'

type CerrarTicketModalProps = {
  open: boolean
  onClose: () => void
  ticketId: number
  inOrder: ReturnType<typeof useInOrder>
}

/** Closes a ticket with a last word. A text typed and cancelled is still there at the next opening. */
export function CerrarTicketModal({ open, onClose, ticketId, inOrder }: CerrarTicketModalProps) {
  const form = useWriteForm({ resolucion: '' }, { of: ticketId, isShown: open })
  const { busy, run } = useBusy<WriteOutcome>()
  const isHeld = useHold(busy)
  const id = useId()
  const close = async () => {
    const outcome = await run(() =>
      inOrder(() =>
        form.send('POST', route('soporte.admin.tickets.cerrar', ticketId), {
          preserveScroll: false,
          queuedAs: { title: 'Cerrar ticket', href: route('soporte.admin.tickets.show', ticketId) },
        }),
      ),
    )
    if (!isDone(outcome)) return
    form.reset()
    onClose()
  }
  return (
    <LockedDialog
      open={open}
      title="Cerrar Ticket"
      footer={
        <>
          <Button variant="outline" onClick={onClose} disabled={isHeld}>
            Cancelar
          </Button>
          <SubmitButton form={id} variant="destructive" busy={busy}>
            Cerrar Ticket
          </SubmitButton>
        </>
      }
    >
      <form
        id={id}
        onSubmit={event => {
          event.preventDefault()
          void close()
        }}
      >
        <Field
          label="Resolución / Comentario final"
          hint="El cliente la lee en su portal."
          error={form.errors.resolucion}
        >
          <Textarea
            rows={4}
            placeholder="Describe cómo se resolvió el ticket..."
            value={form.fields.resolucion}
            onChange={event => form.change({ resolucion: event.target.value })}
          />
        </Field>
      </form>
    </LockedDialog>
  )
}
