/*
 * Asks for confirmation and then deletes the ticket. The button waits for the outcome of the write
 * and uses it to decide whether to close the dialog.
 */
import { useHold } from '@/shell/forms/FormDialog'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import type { SupportTicket } from '@/support/model/ticket'
import { Button, SubmitButton } from '@/ui/Button'
import { LockedDialog } from '@/ui/LockedDialog'

/**
 * The number is only for the texts; the request goes by id.
 */
type EliminarTicketModalProps = { ticket: Pick<SupportTicket, 'id' | 'numero_ticket'>; onClose: () => void }

export function EliminarTicketModal({ ticket: { id, numero_ticket }, onClose }: EliminarTicketModalProps) {
  const { busy, run } = useBusy<WriteOutcome>()
  const isHeld = useHold(busy)
  // Hands the outcome back to the button, which needs its kind.
  const remove = () =>
    run(() =>
      write(
        'DELETE',
        route('soporte.admin.tickets.destroy', id),
        {},
        {
          preserveScroll: false,
          queuedAs: { title: `Eliminar ticket #${numero_ticket}` },
        },
      ),
    )
  // Mounted means open: there is no open prop, so the owner shows and hides this by rendering it
  // or not.
  return (
    <LockedDialog
      open
      title="¿Eliminar ticket?"
      footer={
        <>
          <Button variant="outline" onClick={onClose} disabled={isHeld}>
            Cancelar
          </Button>
          <SubmitButton
            type="button"
            variant="destructive"
            busy={busy}
            busyText="Eliminando..."
            onClick={async () => {
              // Only a queued deletion closes the dialog from here. After any other outcome this
              // handler leaves it standing, so a failed attempt can be repeated or cancelled.
              if ((await remove()).kind === 'queued') onClose()
            }}
          >
            Sí, eliminar
          </SubmitButton>
        </>
      }
    >
      <p className="text-muted-foreground">
        Se eliminará el ticket <span className="font-mono">#{numero_ticket}</span> de forma permanente. Esta
        acción no se puede deshacer.
      </p>
    </LockedDialog>
  )
}
