/*
 * Lets the holder of a recovery link choose a new password. The token and e-mail from the page
 * props start off the form, and the token travels back to the server without being shown.
 * Submitting checks the connection, opens one toast through startAttempt and lets the callbacks of
 * the visit turn that toast into the outcome. Where the person goes after a success is up to the
 * server's answer.
 */
import { useForm } from '@inertiajs/react'
import { startAttempt } from '@/accounts/guest/attempt'
import { BackToLogin } from '@/accounts/guest/BackToLogin'
import { EmailField } from '@/accounts/guest/EmailField'
import { EntranceForm } from '@/accounts/guest/EntranceForm'
import { EntranceFrame } from '@/accounts/guest/EntranceFrame'
import { PasswordField } from '@/accounts/password/PasswordField'
import { PasswordStrengthIndicator } from '@/accounts/password/PasswordStrengthIndicator'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { bare } from '@/shell/frames'
import { SubmitButton } from '@/ui/Button'

type Props = {
  /** What the recovery link brought: whose account it is for, and the proof that its owner reads that mail. */
  email?: string
  token?: string
  /**
   * Passed through to the strength indicator as it is, undefined included.
   */
  passwordRequirements?: string[]
}

export default function ResetPassword({ email = '', token = '', passwordRequirements }: Props) {
  // The props serve as initial values only, so the e-mail can be edited afterwards.
  const form = useForm({ token, email, password: '', password_confirmation: '' })
  const { data, setData, errors, processing } = form

  const submit = () => {
    // Comes before startAttempt, so that a refusal for want of a connection leaves no loading
    // toast behind.
    if (refusedOffline()) return
    const { succeed, fail, unanswered } = startAttempt('Restableciendo contraseña...')
    form.post(route('password.store'), {
      ...unanswered,
      onSuccess: () => succeed('¡Contraseña restablecida! Inicia sesión con tu nueva contraseña.'),
      // One toast shows one reason, the e-mail's first: with errors for both fields, only the one
      // for email appears. An error under another key, such as token, gives the general text.
      onError: ({ email, password }) => fail(email || password || 'Error al restablecer la contraseña'),
      // Works from the form's current data, so the e-mail and token survive for another try while
      // both passwords are emptied.
      onFinish: () => setData(data => ({ ...data, password: '', password_confirmation: '' })),
    })
  }

  return (
    <EntranceFrame
      title="Nueva contraseña"
      heading="Elige una contraseña nueva"
      lead="Con ella entrarás desde ahora en todos tus dispositivos."
    >
      <EntranceForm onSubmit={submit}>
        <EmailField
          value={data.email}
          onChange={email => setData('email', email)}
          aria-invalid={Boolean(errors.email)}
        />
        <PasswordField
          label="Nueva contraseña"
          autoComplete="new-password"
          required
          isFocused
          value={data.password}
          onChange={password => setData('password', password)}
          aria-invalid={Boolean(errors.password)}
        >
          <PasswordStrengthIndicator password={data.password} requirements={passwordRequirements} />
        </PasswordField>
        <PasswordField
          label="Repite la contraseña"
          autoComplete="new-password"
          required
          value={data.password_confirmation}
          onChange={confirmation => setData('password_confirmation', confirmation)}
        />
        <SubmitButton busy={processing}>Guardar contraseña</SubmitButton>
        <BackToLogin />
      </EntranceForm>
    </EntranceFrame>
  )
}

ResetPassword.layout = bare
