/*
 * Draws the sign-in page and connects three helpers. useSignIn owns the form and decides what
 * follows from an answer, useRecaptcha supplies the place of the widget and the source of its
 * token, and useBiometricAuth tells whether this device can sign in or should be offered to.
 * Submitting hands control to useSignIn, which may set isOfferOpen; the dialog shown then ends in
 * enter, the way to the dashboard.
 */
import { Link } from '@inertiajs/react'
import { Fingerprint } from 'lucide-react'
import { lazy, Suspense, useEffect, useState } from 'react'
import { useBiometricAuth } from '@/accounts/biometric/useBiometricAuth'
import { EmailField } from '@/accounts/guest/EmailField'
import { EntranceFrame } from '@/accounts/guest/EntranceFrame'
import { useRecaptcha } from '@/accounts/guest/useRecaptcha'
import { useSignIn } from '@/accounts/guest/useSignIn'
import { PasswordField } from '@/accounts/password/PasswordField'
import { silencePush } from '@/accounts/push/ownPush'
import { routeIfKnown } from '@/lib/routes'
import { WorkAwaitingSignIn } from '@/offline/connection/WorkAwaitingSignIn'
import { bare } from '@/shell/frames'
import { Button, SubmitButton } from '@/ui/Button'

/**
 * Fetched when the offer first opens, because the element is rendered behind isOfferOpen. Suspense
 * shows nothing while it loads.
 */
const BiometricActivationDialog = lazy(() => import('@/accounts/biometric/BiometricActivationDialog'))

type Props = { recaptchaEnabled?: boolean; recaptchaSiteKey?: string | null }

/**
 * A site key alone doesn't switch reCAPTCHA on: without recaptchaEnabled the hook gets null and
 * loads no script.
 */
export default function Login({ recaptchaEnabled = false, recaptchaSiteKey = null }: Props) {
  const recaptcha = useRecaptcha(recaptchaEnabled ? recaptchaSiteKey : null)
  const biometrics = useBiometricAuth()
  // A null askToken means that no token is needed and an empty one is sent. A ref whose current is
  // still null means that the widget isn't ready, and the attempt ends in an error toast.
  const { form, submit, isOfferOpen, enter } = useSignIn({
    askToken: recaptchaEnabled ? recaptcha.askToken : null,
    biometrics,
  })
  const { data, setData, errors, processing } = form
  const recovery = routeIfKnown('password.request')
  // Fixed at the first render, so typing the first letter of an address doesn't move the focus
  // from the e-mail to the password. A remembered address puts it on the password from the start.
  const [isKnown] = useState(data.email !== '')
  // Runs once on mounting. A failure is swallowed, so it can't get in the way of signing in.
  useEffect(() => {
    silencePush().catch(() => undefined)
  }, [])

  return (
    <EntranceFrame title="Iniciar sesión" heading="Iniciar sesión" lead="Tu jornada empieza aquí.">
      <WorkAwaitingSignIn />
      <form
        className="flex flex-col gap-5"
        onSubmit={event => {
          event.preventDefault()
          void submit()
        }}
      >
        <EmailField
          isFocused={!isKnown}
          value={data.email}
          onChange={email => setData('email', email)}
          aria-invalid={Boolean(errors.email)}
        />
        <PasswordField
          label="Contraseña"
          autoComplete="current-password"
          required
          isFocused={isKnown}
          value={data.password}
          onChange={password => setData('password', password)}
          aria-invalid={Boolean(errors.password)}
        />
        <div className="flex items-center justify-between gap-4">
          <label className="flex items-center gap-2">
            <input
              type="checkbox"
              className="checkbox"
              checked={data.remember}
              onChange={event => setData('remember', event.target.checked)}
            />
            Recordarme
          </label>
          {recovery && (
            <Link href={recovery} className="font-medium text-primary-ink hover:underline">
              ¿Olvidaste tu contraseña?
            </Link>
          )}
        </div>
        <SubmitButton busy={processing} busyText="Iniciando sesión...">
          Iniciar sesión
        </SubmitButton>
        {biometrics.isAvailable && biometrics.isEnabled && (
          <Button variant="outline" onClick={biometrics.authenticate}>
            <Fingerprint />
            Entrar con huella o rostro
          </Button>
        )}
        <div ref={recaptcha.place} />
      </form>
      <Suspense fallback={null}>
        {isOfferOpen && (
          <BiometricActivationDialog
            isOpen
            biometryType={biometrics.biometryType}
            onEnable={async () => {
              // The dashboard follows only if registering succeeded; otherwise the dialog stays
              // open for another try or a dismissal.
              if (await biometrics.register()) enter()
            }}
            onDismiss={() => {
              biometrics.dismissPrompt()
              enter()
            }}
          />
        )}
      </Suspense>
    </EntranceFrame>
  )
}

// Inertia reads the layout from the page component, so this has to stay a property of the default
// export.
Login.layout = bare
