/*
 * Tells how a password reset ended. Whether a password came along decides between success and
 * failure, so a result without one, or with an empty one, gets the failure title and only the
 * message.
 */
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

export type PasswordReset = { user: string; message: string; password?: string }

/** The only place where a new password can be read: it is gone with the dialog. */
export function NewPasswordDialog({ reset, onClose }: { reset: PasswordReset | null; onClose: () => void }) {
  // The parent owns the state: null means closed, and onClose must set it back to null.
  return (
    <Dialog
      open={reset !== null}
      onOpenChange={open => !open && onClose()}
      title={reset?.password ? 'Contraseña Reseteada' : 'No se pudo resetear la contraseña'}
      description={reset?.user}
      footer={<Button onClick={onClose}>Cerrar</Button>}
    >
      <p className="text-muted-foreground">{reset?.message}</p>
      {reset?.password && (
        <div className="mt-4 rounded-md bg-muted p-4 text-center">
          <p className="text-muted-foreground text-xs">Nueva contraseña temporal</p>
          <p className="mt-1 select-all break-all font-mono text-xl">{reset.password}</p>
        </div>
      )}
    </Dialog>
  )
}
