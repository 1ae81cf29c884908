/*
 * Asks for a closing comment and sends it to close the ticket, while warning of a reply that came
 * in meanwhile. Submitting runs the request through the caller's queue, and only a finished write
 * clears the text and closes the dialog.
 */
import { useId } from 'react'
import { useHold } from '@/shell/forms/FormDialog'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import type { useInOrder } from '@/shell/forms/useInOrder'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { useNews } from '@/support/agent/tickets/TicketConversacion'
import type { SupportTicketReply } from '@/support/model/ticket'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, Textarea } from '@/ui/Field'
import { LockedDialog } from '@/ui/LockedDialog'

type CerrarTicketModalProps = {
  open: boolean
  onClose: () => void
  ticketId: number
  respuestas: SupportTicketReply[]
  /**
   * Comes from the caller, so this write can take its turn with others that use the same queue.
   */
  inOrder: ReturnType<typeof useInOrder>
}

/** Closes a ticket with a last word. A text typed and cancelled is still there at the next opening. */
export function CerrarTicketModal({ open, onClose, ticketId, respuestas, inOrder }: CerrarTicketModalProps) {
  const form = useWriteForm({ resolucion: '' }, { of: ticketId, isShown: open })
  const { busy, run } = useBusy<WriteOutcome>()
  const isHeld = useHold(busy)
  // The submit button sits in the footer, outside the form element. This id is what ties the two
  // together.
  const id = useId()
  // Only the last entry is shown. With no news, at(-1) gives undefined and the notice is left out.
  const news = useNews(respuestas, open).at(-1)
  const close = async () => {
    // The wait for a turn lies inside run as well, so the dialog counts as busy from the click on
    // and not just during the request.
    const outcome = await run(() =>
      inOrder(() =>
        form.send('POST', route('soporte.admin.tickets.cerrar', ticketId), {
          preserveScroll: false,
          queuedAs: { title: 'Cerrar ticket', href: route('soporte.admin.tickets.show', ticketId) },
        }),
      ),
    )
    // A write that did not go through leaves the dialog open with its text.
    if (!isDone(outcome)) return
    // Cancelling keeps the text, so it has to be cleared here, or the comment already sent would
    // be back at the next opening.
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
        {news && !busy && (
          <p role="status" className="wrap-anywhere mb-3 line-clamp-5 text-warning-ink">
            {news.autor_nombre || 'Alguien'} escribió mientras cerrabas el ticket: «{news.mensaje}»
          </p>
        )}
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
