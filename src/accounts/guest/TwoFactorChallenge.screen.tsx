/*
 * Asks for the second step's code and posts it for checking. Every edit passes through type, which
 * cleans the text and calls send once the code is full; the submit button calls send as well.
 * ResendButton posts on its own with its own busy state, so asking for another code leaves the
 * code form alone.
 */
import { router, useForm } from '@inertiajs/react'
import { useState } from 'react'
import { BackToLogin } from '@/accounts/guest/BackToLogin'
import { EntranceForm } from '@/accounts/guest/EntranceForm'
import { EntranceFrame } from '@/accounts/guest/EntranceFrame'
import { TextField } from '@/accounts/guest/TextField'
import { routeIfKnown } from '@/lib/routes'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { bare } from '@/shell/frames'
import { Button, SubmitButton } from '@/ui/Button'

const CODE_LENGTH = 6

type Props = {
  /** The address that the code went to, as far as it may be shown. */
  sentTo?: string | null
}

export default function TwoFactorChallenge({ sentTo }: Props) {
  const form = useForm({ code: '' })
  const { data, errors, processing } = form

  const send = () => {
    if (refusedOffline()) return
    // A refused code is cleared, so the next one starts from an empty field and can set off
    // sending again.
    form.post(route('two-factor.verify'), { onError: () => form.setData('code', '') })
  }
  // Drops everything but digits and cuts the rest to length, so a pasted "12 34-567" becomes
  // "1234567" and then "123456".
  const type = (text: string) => {
    const code = text.replace(/\D/g, '').slice(0, CODE_LENGTH)
    form.setData('code', code)
    // The check on processing keeps an edit during a running request from starting a second one.
    if (code.length === CODE_LENGTH && !processing) send()
  }

  return (
    <EntranceFrame
      title="Verificación en dos pasos"
      heading="Un paso más"
      lead={
        <>
          Escribe el código de {CODE_LENGTH} dígitos que enviamos a {sentTo ?? 'tu correo'}.
        </>
      }
    >
      <EntranceForm onSubmit={send}>
        <TextField
          label="Código"
          inputMode="numeric"
          autoComplete="one-time-code"
          required
          isFocused={!processing}
          placeholder="000000"
          className="text-center font-medium text-lg tabular-nums tracking-[0.4em]"
          value={data.code}
          onChange={type}
          error={errors.code}
        />
        <SubmitButton busy={processing} busyText="Verificando...">
          Verificar
        </SubmitButton>
        <ResendButton />
        <BackToLogin />
      </EntranceForm>
    </EntranceFrame>
  )
}

TwoFactorChallenge.layout = bare

function ResendButton() {
  const [isSending, setIsSending] = useState(false)
  const address = routeIfKnown('two-factor.resend')
  // Without an address for resending there is no button at all.
  if (!address) return null
  const resend = () => {
    if (refusedOffline()) return
    // onFinish runs after a failure too, so the button doesn't stay disabled.
    router.post(address, {}, { onStart: () => setIsSending(true), onFinish: () => setIsSending(false) })
  }
  return (
    <Button variant="outline" disabled={isSending} onClick={resend}>
      Enviar otro código
    </Button>
  )
}
