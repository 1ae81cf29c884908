/*
 * Asks for the current password and twice for the new one, and puts all three to the server. One
 * form object holds the texts and the errors, each field edits its own entry, and the strength
 * display follows the new password as it is typed. A low strength doesn't hold back the sending;
 * an error from the server appears under the field it names.
 */
import { useForm } from '@inertiajs/react'
import { PasswordField } from '@/accounts/password/PasswordField'
import { PasswordStrengthIndicator } from '@/accounts/password/PasswordStrengthIndicator'
import { FormDialog } from '@/shell/forms/FormDialog'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { appToast } from '@/ui/toast'

/**
 * The requirements are passed on unchanged to the strength display, which draws nothing when the
 * list is empty.
 */
type PasswordDialogProps = { passwordRequirements: string[]; onClose: () => void }

export function PasswordDialog({ passwordRequirements, onClose }: PasswordDialogProps) {
  const form = useForm({ current_password: '', password: '', password_confirmation: '' })
  const { data, setData, errors } = form
  const submit = () => {
    if (refusedOffline()) return
    form.put(route('password.update'), {
      preserveScroll: true,
      // Inertia calls this only when the response carries no validation errors. Otherwise the
      // dialog stays open with the three texts as typed.
      onSuccess: () => {
        appToast.success('Contraseña actualizada', 'Tus otras sesiones se cerraron.')
        onClose()
      },
    })
  }
  return (
    <FormDialog
      open
      onClose={onClose}
      title="Cambiar contraseña"
      submitText="Cambiar contraseña"
      busy={form.processing}
      onSubmit={submit}
      checksItself
    >
      <PasswordField
        label="Contraseña actual"
        autoComplete="current-password"
        value={data.current_password}
        onChange={password => setData('current_password', password)}
        error={errors.current_password}
      />
      <PasswordField
        label="Contraseña nueva"
        autoComplete="new-password"
        value={data.password}
        onChange={password => setData('password', password)}
        error={errors.password}
      >
        <PasswordStrengthIndicator password={data.password} requirements={passwordRequirements} />
      </PasswordField>
      <PasswordField
        label="Repite la contraseña nueva"
        autoComplete="new-password"
        value={data.password_confirmation}
        onChange={password => setData('password_confirmation', password)}
        error={errors.password_confirmation}
      />
    </FormDialog>
  )
}
