/*
 * Lets somebody ask for a way back into an account, by a link in an email or a new password over
 * WhatsApp. The form holds the address and the chosen method, and METHODS supplies the words for
 * both the choices and the toast. A submit opens an attempt, which the callbacks of the request
 * then settle.
 */
import { useForm } from '@inertiajs/react'
import { Mail, MessageCircle } from 'lucide-react'
import { startAttempt } from '@/accounts/guest/attempt'
import { BackToLogin } from '@/accounts/guest/BackToLogin'
import { EmailField } from '@/accounts/guest/EmailField'
import { EntranceForm } from '@/accounts/guest/EntranceForm'
import { EntranceFrame } from '@/accounts/guest/EntranceFrame'
import { rememberedEmail } from '@/accounts/guest/rememberedEmail'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { bare } from '@/shell/frames'
import { SubmitButton } from '@/ui/Button'

type Method = 'email' | 'whatsapp'

/**
 * Icon, label and explanation go to MethodChoice; sending and sent are the toast texts that submit
 * uses.
 */
const METHODS = {
  email: {
    icon: Mail,
    label: 'Enlace por correo',
    explanation: 'Eliges tú la contraseña nueva.',
    sending: 'Enviando enlace de recuperación...',
    sent: '¡Enlace de recuperación enviado al correo!',
  },
  whatsapp: {
    icon: MessageCircle,
    label: 'Contraseña por WhatsApp',
    explanation: 'Te llega una nueva, lista para usar.',
    sending: 'Enviando nueva contraseña por WhatsApp...',
    sent: '¡Contraseña enviada por WhatsApp!',
  },
}

export default function ForgotPassword() {
  // The address starts from the remembered one. The cast keeps method to the two keys of METHODS,
  // which the lookup in submit relies on.
  const form = useForm(() => ({ email: rememberedEmail(), method: 'email' as Method }))
  const { data, setData, errors, processing } = form

  const submit = () => {
    // Stands before startAttempt, so that no toast about sending opens for a request that never
    // leaves.
    if (refusedOffline()) return
    // Taken at the moment of the submit: the final text names the method that was sent, even if
    // another one is chosen in the meantime.
    const { sending, sent } = METHODS[data.method]
    const { succeed, fail, unanswered } = startAttempt(sending)
    // The handlers in unanswered deal with HTTP exceptions and network errors. They are spread
    // first, so the handlers written out below would win over any of the same name.
    form.post(route('password.email'), {
      ...unanswered,
      onSuccess: () => {
        succeed(sent)
        // Only the address is emptied; the chosen method stays.
        setData('email', '')
      },
      // Reads just the message about the address. If the error concerns something else, or that
      // message is empty, the general sentence takes its place. The text appears through the
      // attempt, as the field itself gets no more than aria-invalid.
      onError: ({ email }) => fail(email || 'Ocurrió un error. Inténtalo nuevamente.'),
    })
  }

  return (
    <EntranceFrame
      title="Recuperar contraseña"
      heading="Recupera tu contraseña"
      lead="Dinos quién eres y cómo prefieres volver a entrar."
    >
      <EntranceForm onSubmit={submit}>
        <EmailField
          isFocused
          value={data.email}
          onChange={email => setData('email', email)}
          aria-invalid={Boolean(errors.email)}
        />
        <fieldset className="flex flex-col gap-2">
          <legend className="mb-1.5 font-medium">¿Cómo quieres recuperarla?</legend>
          {(['email', 'whatsapp'] as const).map(method => (
            <MethodChoice
              key={method}
              method={method}
              checked={data.method === method}
              onChoose={() => setData('method', method)}
            />
          ))}
        </fieldset>
        <SubmitButton busy={processing} busyText="Enviando...">
          Enviar
        </SubmitButton>
        <BackToLogin />
      </EntranceForm>
    </EntranceFrame>
  )
}

ForgotPassword.layout = bare

type MethodChoiceProps = { method: Method; checked: boolean; onChoose: () => void }

/**
 * Draws a method as a label around its radio button, so a click anywhere in the box chooses it.
 * The shared name makes the buttons one group, while the form's data decides which one is checked.
 */
function MethodChoice({ method, checked, onChoose }: MethodChoiceProps) {
  const { icon: Icon, label, explanation } = METHODS[method]
  return (
    <label className="flex cursor-pointer items-center gap-3 rounded-md border border-input px-3 py-2.5 has-checked:border-primary has-checked:bg-primary-soft">
      <Icon className="size-5 shrink-0 text-muted-foreground" aria-hidden />
      <span className="flex-1">
        <span className="block font-medium">{label}</span>
        <span className="block text-muted-foreground text-xs">{explanation}</span>
      </span>
      <input
        type="radio"
        name="method"
        className="size-4 appearance-none rounded-full border border-input bg-card checked:border-[5px] checked:border-primary"
        checked={checked}
        onChange={onChoose}
      />
    </label>
  )
}
