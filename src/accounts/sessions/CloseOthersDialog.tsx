/*
 * Asks for the password and then has the server close the account's other sessions. The dialog is
 * open for as long as it is mounted, so the parent closes it by removing it, which also drops the
 * typed password.
 */
import { useForm } from '@inertiajs/react'
import { TriangleAlert } from 'lucide-react'
import { counted } from '@/lib/format'
import { FormDialog } from '@/shell/forms/FormDialog'
import { Field, Input } from '@/ui/Field'

export function CloseOthersDialog({ count, onClose }: { count: number; onClose: () => void }) {
  // The password travels in the body of the DELETE request, and the server's answer to it comes
  // back in form.errors.password.
  const form = useForm({ password: '' })
  // onSuccess doesn't run on validation errors, so a rejected password keeps the dialog open with
  // its message under the field.
  const closeOthers = () =>
    form.delete(route('users.sessions.destroy-others'), { preserveScroll: true, onSuccess: onClose })
  // The verb follows count: 1 gives "Se cerrará", 3 gives "Se cerrarán".
  return (
    <FormDialog
      open
      onClose={onClose}
      title={
        <span className="flex items-center gap-2">
          <TriangleAlert className="size-5 shrink-0 text-warning-ink" aria-hidden />
          ¿Cerrar todas las otras sesiones?
        </span>
      }
      description={`${count === 1 ? 'Se cerrará' : 'Se cerrarán'} ${counted(count, 'sesión', 'sesiones')} en otros dispositivos. Deberás iniciar sesión nuevamente en esos dispositivos.`}
      submitText="Cerrar todas"
      busyText="Cerrando..."
      busy={form.processing}
      disabled={!form.data.password}
      look={{ variant: 'destructive' }}
      checksItself
      onSubmit={closeOthers}
    >
      <Field label="Confirma tu contraseña" error={form.errors.password}>
        <Input
          type="password"
          autoComplete="current-password"
          placeholder="Tu contraseña actual"
          value={form.data.password}
          onChange={event => form.setData('password', event.target.value)}
          // The button is off then, which keeps Enter from sending; the server says what is missing.
          onKeyDown={event => event.key === 'Enter' && !form.data.password && closeOthers()}
        />
      </Field>
    </FormDialog>
  )
}
