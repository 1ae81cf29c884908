import { useForm } from '@inertiajs/react'
import { useId } from 'react'
import { refusedOffline } from '@/accounts/guest/attempt'
import { PasswordField } from '@/accounts/password/PasswordField'
import { PasswordStrengthIndicator } from '@/accounts/password/PasswordStrengthIndicator'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { appToast } from '@/ui/toast'

type PasswordDialogProps = { passwordRequirements: string[]; onClose: () => void }

export function PasswordDialog({ passwordRequirements, onClose }: PasswordDialogProps) {
  const id = useId()
  const form = useForm({ current_password: '', password: '', password_confirmation: '' })
  const { data, setData, errors } = form
  const submit = () => {
    if (refusedOffline()) return
    form.put(route('password.update'), {
      preserveScroll: true,
      onSuccess: () => {
        appToast.success('Contraseña actualizada', 'Tus otras sesiones se cerraron.')
        onClose()
      },
    })
  }
  return (
    <Dialog
      open
      onOpenChange={onClose}
      title="Cambiar contraseña"
      footer={
        <>
          <Button variant="outline" onClick={onClose}>
            Cancelar
          </Button>
          <SubmitButton form={id} busy={form.processing}>
            Cambiar contraseña
          </SubmitButton>
        </>
      }
    >
      <form
        id={id}
        noValidate
        className="flex flex-col gap-4"
        onSubmit={event => {
          event.preventDefault()
          submit()
        }}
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
      </form>
    </Dialog>
  )
}
