import { router, useForm, usePage } from '@inertiajs/react'
import { type RefObject, useRef, useState } from 'react'
import type { useBiometricAuth } from '@/accounts/biometric/useBiometricAuth'
import { type Attempt, startAttempt } from '@/accounts/guest/attempt'
import type { AskToken } from '@/accounts/guest/recaptcha'
import { rememberEmail, rememberedEmail } from '@/accounts/guest/rememberedEmail'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { appToast } from '@/ui/toast'

type Errors = Record<string, string>
/** `askToken` is null where reCAPTCHA is switched off. */
type Helpers = {
  askToken: RefObject<AskToken | null> | null
  biometrics: ReturnType<typeof useBiometricAuth>
}

const HAND_OVER_PAUSE = 1000

/** Signing in with the password: the form, and what follows from its answer. */
export function useSignIn({ askToken, biometrics }: Helpers) {
  const signInScreen = usePage().component
  const attempt = useRef<Attempt>(null)
  const [isOfferOpen, setIsOfferOpen] = useState(false)
  const form = useForm(() => ({
    email: rememberedEmail(),
    password: '',
    remember: rememberedEmail() !== '',
    recaptcha_token: '',
  }))

  const submit = async () => {
    rememberEmail(form.data.email, form.data.remember)
    if (refusedOffline()) return
    // An abandoned reCAPTCHA puzzle leaves its toast open.
    attempt.current?.close()
    attempt.current = startAttempt('Iniciando sesión...')
    const token = askToken ? await proveHuman(askToken.current, attempt.current) : ''
    if (token !== null) send(token, attempt.current)
  }

  const send = (recaptcha_token: string, { succeed, fail, close, unanswered }: Attempt) => {
    form.transform(data => ({ ...data, recaptcha_token }))
    form.post(route('login'), {
      preserveScroll: true,
      preserveState: true,
      // The way back doesn't lead to an entrance that was passed.
      replace: true,
      ...unanswered,
      onSuccess: page => {
        succeed('¡Bienvenido de vuelta!')
        // Most servers lead on by themselves, and the frame there makes the offer.
        if (page.component !== signInScreen) return
        if (biometrics.isAvailable && biometrics.shouldShowPrompt && !biometrics.isEnabled)
          setIsOfferOpen(true)
        else enter()
      },
      onError: (errors: Errors) => {
        if (errors.requires_2fa !== 'true') return fail(reasonIn(errors))
        close()
        appToast.info('Verificando autenticación de dos pasos...')
        setTimeout(() => router.visit(route('two-factor.challenge')), HAND_OVER_PAUSE)
      },
      onFinish: () => form.setData('password', ''),
    })
  }

  return { form, submit, isOfferOpen, enter }
}

const enter = () => router.visit(route('dashboard'))

const reasonIn = ({ email, password, recaptcha_token }: Errors) =>
  email || password || recaptcha_token || 'Ocurrió un error al iniciar sesión'

/** The widget's token, or null once the attempt has ended for want of one. */
async function proveHuman(askToken: AskToken | null, { fail }: Attempt): Promise<string | null> {
  if (!askToken) {
    fail('Error: reCAPTCHA no está inicializado. Recarga la página.')
    return null
  }
  try {
    return await askToken()
  } catch {
    fail('Error al verificar reCAPTCHA. Por favor, recarga la página.')
    return null
  }
}
