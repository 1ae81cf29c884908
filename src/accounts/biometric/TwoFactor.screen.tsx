/*
 * Renders the security page: the emailed-code switch above the biometric settings, which take no
 * props from here. Whether the second step is on comes in as the `enabled` prop and is never
 * copied into local state, so the badge, the button and the next submitted value all follow what
 * the page was last given. The form itself holds nothing but the password.
 */
import { useForm } from '@inertiajs/react'
import { BiometricSettingsCard } from '@/accounts/biometric/BiometricSettingsCard'
import { PasswordField } from '@/accounts/password/PasswordField'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'

export default function TwoFactor({ enabled }: { enabled: boolean }) {
  return (
    <AppLayout header={<PageHeader title="Seguridad" subtitle="Cómo entras a tu cuenta" />}>
      <div className="flex max-w-2xl flex-col gap-4">
        <MailedCodeCard enabled={enabled} />
        <BiometricSettingsCard />
      </div>
    </AppLayout>
  )
}

/** The second step after the password. Its switch takes the password, so that an open screen is not enough. */
function MailedCodeCard({ enabled }: { enabled: boolean }) {
  const { data, setData, transform, put, errors, processing } = useForm({ password: '' })
  return (
    <Card
      title="Verificación en dos pasos"
      action={enabled ? <Badge tone="success">Activa</Badge> : <Badge>Inactiva</Badge>}
    >
      <p className="text-muted-foreground">
        Después de tu contraseña te pediremos un código que enviamos a tu correo. Quien conozca tu contraseña
        no podrá entrar sin él.
      </p>
      <form
        className="mt-4 flex flex-col gap-4 phone:max-w-xs"
        onSubmit={event => {
          event.preventDefault()
          // The callback must be registered before `put`, which runs it over the form data as it
          // sends. With `enabled` true, a typed password goes out as `{ password, enabled: false
          // }`.
          transform(sent => ({ ...sent, enabled: !enabled }))
          // `onFinish` runs after success and failure alike, so the typed password doesn't stay in
          // the field after an attempt.
          put(route('two-factor.update'), { preserveScroll: true, onFinish: () => setData('password', '') })
        }}
      >
        <PasswordField
          label="Tu contraseña"
          autoComplete="current-password"
          value={data.password}
          onChange={password => setData('password', password)}
          error={errors.password}
        />
        <SubmitButton
          variant={enabled ? 'outline' : 'default'}
          busy={processing}
          className="phone:self-start"
        >
          {enabled ? 'Desactivar' : 'Activar'}
        </SubmitButton>
      </form>
    </Card>
  )
}
