/*
 * Confirms and sends the deletion of one role. The role prop is also the switch: the dialog is
 * open while it isn't null, and onClose has to set it back to null in the parent.
 */
import { AlertDialog } from '@base-ui/react/alert-dialog'
import { router } from '@inertiajs/react'
import { useState } from 'react'
import type { RoleRow } from '@/accounts/model/roles'
import { Button } from '@/ui/Button'
import { DialogFooter } from '@/ui/Dialog'

/** Asks before a role goes, and stays until the server has answered. */
export function RoleDeletion({ role, onClose }: { role: RoleRow | null; onClose: () => void }) {
  // Blocks a second click on the delete button while the request runs.
  const [busy, setBusy] = useState(false)
  const remove = () => {
    // Without a role the dialog is closed and there is no id for the route.
    if (!role) return
    setBusy(true)
    router.delete(route('roles.destroy', role.id), {
      preserveScroll: true,
      // Inertia calls this after a refusal as well as after a success, so the button is freed and
      // the dialog closes either way.
      onFinish: () => {
        setBusy(false)
        onClose()
      },
    })
  }
  return (
    <AlertDialog.Root open={role !== null} onOpenChange={open => !open && onClose()}>
      <AlertDialog.Portal>
        <AlertDialog.Backdrop className="backdrop z-40" />
        <AlertDialog.Popup className="floating dialog">
          <header className="px-5 pt-5 pb-4">
            <AlertDialog.Title className="font-semibold text-base">Eliminar rol</AlertDialog.Title>
            <AlertDialog.Description className="mt-1.5 text-muted-foreground">
              ¿Estás seguro de eliminar el rol{' '}
              <span className="font-semibold text-foreground">{role?.name}</span>? Esta acción no se puede
              deshacer.
            </AlertDialog.Description>
          </header>
          <DialogFooter>
            <AlertDialog.Close render={<Button variant="outline" />}>Cancelar</AlertDialog.Close>
            <Button variant="destructive" disabled={busy} onClick={remove}>
              Eliminar
            </Button>
          </DialogFooter>
        </AlertDialog.Popup>
      </AlertDialog.Portal>
    </AlertDialog.Root>
  )
}
