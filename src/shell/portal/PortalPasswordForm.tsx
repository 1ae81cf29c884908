/*
 * Lets a signed-in customer change the password: three fields built by one helper share the state
 * of useWriteForm, which sends them to the given action and holds the errors that come back.
 */
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { SubmitButton } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'

type PortalPasswordFormProps = {
  action: string
  submitText: string
  placeholder?: string
  /** Under the new password. */
  hint?: string
}

/**
 * Its keys are the names that are sent, and they also limit which names the field helper accepts.
 */
const EMPTY = { password_actual: '', password: '', password_confirmation: '' }

/** A customer's own password. The fields empty once it is changed, and keep what was typed otherwise. */
export function PortalPasswordForm({ action, submitText, placeholder, hint }: PortalPasswordFormProps) {
  const form = useWriteForm(EMPTY)
  // This hint hides the prop of the same name, so only the call that passes it on shows it. An
  // error on the confirmation isn't shown under its field.
  const field = (name: keyof typeof EMPTY, label: string, autoComplete: string, hint?: string) => (
    <Field label={label} error={name === 'password_confirmation' ? undefined : form.errors[name]} hint={hint}>
      <Input
        type="password"
        autoComplete={autoComplete}
        placeholder={placeholder}
        value={form.fields[name]}
        onChange={event => form.change({ [name]: event.target.value })}
      />
    </Field>
  )
  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={async event => {
        event.preventDefault()
        const { kind } = await form.send('POST', action)
        // Any other outcome keeps the fields, so that the customer can correct them and send
        // again.
        if (kind === 'recorded') form.reset()
      }}
    >
      {field('password_actual', 'Contraseña Actual', 'current-password')}
      {field('password', 'Nueva Contraseña', 'new-password', hint)}
      {field('password_confirmation', 'Confirmar Nueva Contraseña', 'new-password')}
      <SubmitButton busy={form.busy} busyText="Actualizando..." className="w-full">
        {submitText}
      </SubmitButton>
    </form>
  )
}
