/*
 * Takes the password for one session and sends the request that closes it. Enter and the button
 * both end in close, while Escape and "No" leave through onDone without sending.
 */
import { useForm } from '@inertiajs/react'
import type { SessionRecord } from '@/accounts/model/sessions'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'

/** Under a session's row: the password that closes it. */
export function CloseSessionForm({ session, onDone }: { session: SessionRecord['id']; onDone: () => void }) {
  // Lives as long as the form is mounted, so each opening starts with an empty password.
  const form = useForm({ password: '' })
  // Runs onDone on success; a validation error leaves the form open.
  const close = () =>
    form.delete(route('users.sessions.destroy', session), { preserveScroll: true, onSuccess: onDone })
  // Without a submit button, browsers send a form on Enter only while it has a single text-like
  // field. A second one would stop Enter from working.
  return (
    <form
      noValidate
      className="mt-3 flex items-start gap-2 phone:ml-12"
      onSubmit={event => {
        // Otherwise the browser would submit the form itself and reload the page.
        event.preventDefault()
        close()
      }}
      onKeyDown={event => event.key === 'Escape' && onDone()}
    >
      <Field label="Contraseña" error={form.errors.password} className="max-w-64 flex-1">
        <Input
          type="password"
          autoComplete="current-password"
          placeholder="Tu contraseña"
          autoFocus
          value={form.data.password}
          onChange={event => form.setData('password', event.target.value)}
        />
      </Field>
      <div className="flex gap-1 pt-[1.625rem]">
        {/* No submit button: a disabled one would keep Enter from sending. */}
        <Button variant="destructive" disabled={form.processing || !form.data.password} onClick={close}>
          {form.processing ? '...' : 'Cerrar'}
        </Button>
        <Button variant="ghost" onClick={onDone}>
          No
        </Button>
      </div>
    </form>
  )
}
