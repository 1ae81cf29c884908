/*
 * Asks for the current password and a new one twice, and sends them to the server. The form's
 * state lives in `useForm`: the fields write to it, the strength indicator reads the new password
 * from it as it is typed, and refusals come back as errors by field, with a banner above them. The
 * page draws its own logo and colours from the shared branding, and the notice at the top depends
 * on why the change is due.
 */
import { Head, useForm, usePage } from '@inertiajs/react'
import { ShieldCheck, TriangleAlert } from 'lucide-react'
import { PasswordField } from '@/accounts/password/PasswordField'
import { PasswordStrengthIndicator } from '@/accounts/password/PasswordStrengthIndicator'
import type { SharedPageProps } from '@/lib/page'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { bare } from '@/shell/frames'
import { brandingStyles } from '@/shell/theme/brandingStyles'
import { SubmitButton } from '@/ui/Button'

/**
 * With neither given, the page speaks of a temporary password and lists no requirements.
 */
type Props = { passwordRequirements?: string[]; isExpired?: boolean }

/** Stands in for every page until a temporary or expired password is changed. */
export default function CambiarPasswordObligatoria({ passwordRequirements = [], isExpired = false }: Props) {
  // `auth.user` and `branding` are read with `?.` below, so the page still draws without them.
  const { auth, branding } = usePage<SharedPageProps>().props
  // The names are sent as they stand, and errors are looked up under the same ones; rename a field
  // here and its message is lost.
  const form = useForm({ current_password: '', password: '', password_confirmation: '' })
  const { data, setData, errors, hasErrors, processing } = form

  const submit = () => {
    // Stops before anything is sent, so what was typed stays in the fields.
    if (refusedOffline()) return
    form.put(route('password.update'), {
      // The page that was asked for takes the place of this one, at its top.
      preserveScroll: 'errors',
      // After a refusal both new passwords must be typed again, while the current one stays.
      // Emptying them together keeps a new entry from being compared with an old confirmation.
      onError: () => setData(data => ({ ...data, password: '', password_confirmation: '' })),
    })
  }

  return (
    <div className="flex min-h-dvh flex-col items-center gap-8 px-4 py-10 [--control-height:2.5rem] phone:justify-center max-phone:[--control-height:3rem]">
      <Head title="Cambiar Contraseña" />
      <style>{brandingStyles(branding)}</style>
      <img
        src={logoOf(branding)}
        alt={branding?.app_name || 'App'}
        className="h-12 max-w-64 object-contain"
      />
      <main className="card w-full max-w-md p-6 phone:p-8">
        <header className="flex flex-col items-center text-center">
          <span className="flex size-12 items-center justify-center rounded-full bg-primary-soft text-primary-ink">
            <ShieldCheck className="size-6" aria-hidden />
          </span>
          <h1 className="mt-4 font-semibold text-xl tracking-tight">Actualiza tu Contraseña</h1>
          <p className="mt-1.5 text-balance text-muted-foreground">
            <Notice isExpired={isExpired} name={auth?.user?.name} />
          </p>
        </header>
        {hasErrors && <RefusalBanner />}
        <form
          className="mt-6 flex flex-col gap-5"
          onSubmit={event => {
            // Otherwise the browser would submit the form itself and load the page anew, past
            // `useForm` and its error handling.
            event.preventDefault()
            submit()
          }}
        >
          <PasswordField
            label="Contraseña Actual"
            placeholder="Ingresa tu contraseña temporal"
            autoComplete="current-password"
            isFocused
            value={data.current_password}
            onChange={password => setData('current_password', password)}
            error={errors.current_password}
          />
          <PasswordField
            label="Nueva Contraseña"
            placeholder="Mínimo 8 caracteres"
            autoComplete="new-password"
            value={data.password}
            onChange={password => setData('password', password)}
            error={errors.password}
          >
            <PasswordStrengthIndicator password={data.password} requirements={passwordRequirements} />
          </PasswordField>
          <PasswordField
            label="Confirmar Nueva Contraseña"
            placeholder="Repite tu nueva contraseña"
            autoComplete="new-password"
            value={data.password_confirmation}
            onChange={confirmation => setData('password_confirmation', confirmation)}
            error={errors.password_confirmation}
          />
          <SubmitButton busy={processing} busyText="Actualizando..." className="w-full">
            Actualizar Contraseña
          </SubmitButton>
        </form>
        <p className="mt-4 text-center text-muted-foreground text-xs">
          Una vez actualizada, serás redirigido al sistema.
        </p>
      </main>
    </div>
  )
}

// Inertia reads a page's layout from this property of the component, so it must be set on the
// default export.
CambiarPasswordObligatoria.layout = bare

/**
 * Takes the first path that is a non-empty text: the login logo, then the general one, then the
 * client's own picture. A plain `??` would stop at an empty text and leave the image without a
 * source.
 */
const logoOf = (branding: SharedPageProps['branding']) =>
  ([branding?.logo_login_path, branding?.logo_path].find(path => typeof path === 'string' && path !== '') as
    | string
    | undefined) ?? '/images/banner-dashboard.png'

/**
 * Expiry is asked first, so an expired password gets its own wording even when the name is known.
 * An empty name counts as none, which avoids a greeting with a gap in it.
 */
function Notice({ isExpired, name }: { isExpired: boolean; name?: string }) {
  if (isExpired) return 'Tu contraseña ha expirado. Por seguridad, debes cambiarla para continuar.'
  if (!name) return 'Tu contraseña es temporal. Por seguridad, debes cambiarla antes de continuar.'
  return (
    <>
      Hola <span className="font-medium text-foreground">{name}</span>, tu contraseña es temporal. Por
      seguridad, debes cambiarla antes de continuar.
    </>
  )
}

/**
 * Drawn only while there are errors, and `role="alert"` has screen readers announce it when it
 * appears. The reasons themselves stand at the fields.
 */
function RefusalBanner() {
  return (
    <div
      role="alert"
      className="mt-6 flex gap-3 rounded-md border border-error/25 bg-error-soft px-3 py-2.5 text-error-ink"
    >
      <TriangleAlert className="mt-0.5 size-4 shrink-0" aria-hidden />
      <div>
        <p className="font-medium">No se pudo actualizar la contraseña</p>
        <p className="text-xs">Revisa los campos marcados e intenta nuevamente.</p>
      </div>
    </div>
  )
}
