/*
 * Changes the password through Inertia's form: the three fields live in form data, and a PUT sends
 * them together. On success they are all emptied and a note shows for a moment. On refusal only
 * the fields concerned are emptied, and the cursor goes to the one to type again.
 */
import { useForm } from '@inertiajs/react'
import { useRef } from 'react'
import { TextField } from '@/accounts/guest/TextField'
import { AccountSection } from '@/accounts/profile/AccountSection'
import { SavedNote } from '@/accounts/profile/SavedNote'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { PrimaryButton } from '@/ui/PlainButton'
import type { TextInputHandle } from '@/ui/TextInput'

export default function UpdatePasswordForm({ className = '' }: { className?: string }) {
  // The refs serve only to move the focus after a refusal; the values themselves live in the form.
  const currentPassword = useRef<TextInputHandle>(null)
  const newPassword = useRef<TextInputHandle>(null)
  const form = useForm({ current_password: '', password: '', password_confirmation: '' })
  const { data, setData, errors } = form

  const submit = () => {
    // Comes before the request, so a refused attempt sends nothing and leaves what was typed in
    // place.
    if (refusedOffline()) return
    form.put(route('password.update'), {
      preserveScroll: true,
      onSuccess: () => form.reset(),
      onError: errors => {
        // Keeps the current password, which needn't be typed again when only the new one was
        // refused. The confirmation goes too, since it has to match whatever is typed next.
        if (errors.password) {
          form.reset('password', 'password_confirmation')
          newPassword.current?.focus()
        }
        // Runs second on purpose of order: when both passwords are refused, both blocks empty
        // their fields and the focus ends here, on the first field of the form.
        if (errors.current_password) {
          form.reset('current_password')
          currentPassword.current?.focus()
        }
      },
    })
  }
  return (
    <AccountSection
      title="Actualizar Contraseña"
      text="Asegúrate de usar una contraseña larga y segura para mantener tu cuenta protegida."
      className={className}
    >
      <form
        className="mt-6 flex flex-col gap-5"
        onSubmit={event => {
          // Without this the browser would submit the form itself and load a new page.
          event.preventDefault()
          submit()
        }}
      >
        <TextField
          ref={currentPassword}
          label="Contraseña Actual"
          type="password"
          autoComplete="current-password"
          value={data.current_password}
          onChange={password => setData('current_password', password)}
          error={errors.current_password}
        />
        <TextField
          ref={newPassword}
          label="Nueva Contraseña"
          type="password"
          autoComplete="new-password"
          value={data.password}
          onChange={password => setData('password', password)}
          error={errors.password}
        />
        <TextField
          label="Confirmar Contraseña"
          type="password"
          autoComplete="new-password"
          value={data.password_confirmation}
          onChange={password => setData('password_confirmation', password)}
          error={errors.password_confirmation}
        />
        <div className="flex items-center gap-4">
          <PrimaryButton disabled={form.processing}>Guardar</PrimaryButton>
          <SavedNote shown={form.recentlySuccessful}>Guardado.</SavedNote>
        </div>
      </form>
    </AccountSection>
  )
}
