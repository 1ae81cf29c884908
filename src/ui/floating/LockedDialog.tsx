/*
 * Shows a dialog that people can't dismiss: Escape and other requests to close end in an empty
 * `onOpenChange`. Only the caller ends it, by passing `open` as false, for instance from a button
 * in `footer`.
 */
import { AlertDialog } from '@base-ui/react/alert-dialog'
import type { ReactNode } from 'react'
import { useBackStep } from '@/lib/wayBack'
import { DialogFooter } from '@/ui/Dialog'

export type LockedDialogProps = {
  open: boolean
  title: ReactNode
  footer: ReactNode
  children?: ReactNode
}

export function LockedDialog({ open, title, footer, children }: LockedDialogProps) {
  // Does nothing on purpose: here a phone's way back must not close what Escape can't.
  useBackStep(open, () => undefined, { onPhones: true })
  return (
    <AlertDialog.Root open={open} onOpenChange={() => undefined}>
      <AlertDialog.Portal>
        <AlertDialog.Backdrop className="backdrop z-40" />
        <AlertDialog.Popup className="floating dialog">
          <AlertDialog.Title className="px-5 pt-5 pb-3 font-semibold text-base">{title}</AlertDialog.Title>
          {children && <div className="min-h-0 overflow-y-auto px-5 pt-0.5 pb-4">{children}</div>}
          <DialogFooter>{footer}</DialogFooter>
        </AlertDialog.Popup>
      </AlertDialog.Portal>
    </AlertDialog.Root>
  )
}
