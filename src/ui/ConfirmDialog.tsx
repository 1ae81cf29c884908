/*
 * Shows a question over the page and reports the answer. Whether it is open lies with the caller:
 * each way out only calls `onOpenChange(false)`, and the dialog goes once the caller passes `open`
 * as false.
 */
import { AlertDialog } from '@base-ui/react/alert-dialog'
import { useBackStep } from '@/lib/wayBack'
import { Button } from '@/ui/Button'
import { DialogFooter } from '@/ui/Dialog'

/**
 * Only the words and looks, all optional: the dialog fills in general ones for what is left out.
 */
export type Question = {
  title?: string
  description?: string
  confirmText?: string
  cancelText?: string
  variant?: 'default' | 'destructive'
  /** A third way, beside yes and no. */
  further?: { text: string; onPress: () => void }
}

type ConfirmDialogProps = Question & {
  open: boolean
  onOpenChange: (open: boolean) => void
  onConfirm: () => void
}

/** Asks before something that can't be taken back. It closes at once and doesn't wait for what it started. */
export function ConfirmDialog({
  open,
  onOpenChange,
  onConfirm,
  title = '¿Estás seguro?',
  description = 'Esta acción no se puede deshacer.',
  confirmText = 'Confirmar',
  cancelText = 'Cancelar',
  variant = 'default',
  further,
}: ConfirmDialogProps) {
  // Going back counts as a no: it closes the dialog without calling `onConfirm`.
  useBackStep(open, () => onOpenChange(false), { onPhones: true })
  // The confirming button is a plain one, not a `Close`, so it has to close the dialog itself.
  // `onConfirm` comes first: if it throws at once, the question stays open. A promise it returns
  // is not looked at, so its failure has to be reported by the caller.
  const confirm = () => {
    onConfirm()
    onOpenChange(false)
  }
  return (
    <AlertDialog.Root open={open} onOpenChange={onOpenChange}>
      <AlertDialog.Portal>
        <AlertDialog.Backdrop className="backdrop z-40" />
        <AlertDialog.Popup className="floating dialog">
          <header className="px-5 pt-5 pb-4">
            <AlertDialog.Title className="font-semibold text-base">{title}</AlertDialog.Title>
            <AlertDialog.Description className="mt-1.5 text-muted-foreground">
              {description}
            </AlertDialog.Description>
          </header>
          <DialogFooter>
            <AlertDialog.Close render={<Button variant="outline" />}>{cancelText}</AlertDialog.Close>
            {further && (
              <AlertDialog.Close render={<Button variant="outline" />} onClick={further.onPress}>
                {further.text}
              </AlertDialog.Close>
            )}
            <Button variant={variant} onClick={confirm}>
              {confirmText}
            </Button>
          </DialogFooter>
        </AlertDialog.Popup>
      </AlertDialog.Portal>
    </AlertDialog.Root>
  )
}
