/*
 * Shows the sign-in screen of a portal and posts the e-mail, the password and the choice to be
 * remembered to the given action. useWriteForm holds the three values and the errors, which appear
 * under their fields. Whether the password is readable is separate state that only changes the
 * input's type, so switching it keeps what was typed. The texts, the mark and the show button come
 * from the portal that uses it.
 */
import { Head } from '@inertiajs/react'
import { Eye, EyeOff } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { useFlashMessages } from '@/shell/useFlashMessages'
import { SubmitButton } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'

type PortalSignInProps = {
  /** Of the document. */
  headTitle: string
  heading: string
  lead: string
  /**
   * The address that the form posts to, used as it is given.
   */
  action: string
  /** Above the heading, such as the portal's letters. */
  mark?: ReactNode
  /** A button shows what was typed as the password. */
  canShowPassword?: boolean
}

/** The entrance of a customers' portal. Accounts are made by others: nobody registers here. */
export function PortalSignIn({ headTitle, heading, lead, action, mark, canShowPassword }: PortalSignInProps) {
  // PortalFrame does this for the screens inside it; this one renders without the frame, so it has
  // to call the hook itself.
  useFlashMessages()
  // The names are those that are sent. remember starts as false, so staying signed in has to be
  // chosen.
  const form = useWriteForm({ email: '', password: '', remember: false })
  // Starts hidden, and stays so without canShowPassword, since the button is the only thing that
  // changes it.
  const [shown, setShown] = useState(false)
  // The icon shows the present state, an open eye while the password is readable, whereas the
  // button's label names what a press will do.
  const Toggle = shown ? Eye : EyeOff
  return (
    <main className="flex min-h-dvh items-center justify-center bg-muted p-4">
      <Head title={headTitle} />
      <form
        className="card flex w-full max-w-md flex-col gap-4 p-6"
        onSubmit={event => {
          // Without this the browser would submit the form itself and load a new page, past the
          // errors and the busy state that useWriteForm keeps.
          event.preventDefault()
          // The way back doesn't lead to an entrance that was passed.
          void form.send('POST', action, { replace: true })
        }}
      >
        <header className="flex flex-col items-center gap-1 text-center">
          {mark}
          <h1 className="font-semibold text-xl">{heading}</h1>
          <p className="text-muted-foreground">{lead}</p>
        </header>
        <Field label="Correo Electrónico" error={form.errors.email}>
          <Input
            type="email"
            autoComplete="email"
            autoFocus
            placeholder="nombre@empresa.cl"
            value={form.fields.email}
            onChange={event => form.change({ email: event.target.value })}
          />
        </Field>
        <Field label="Contraseña" error={form.errors.password}>
          <div className="relative">
            <Input
              type={shown ? 'text' : 'password'}
              autoComplete="current-password"
              placeholder="••••••••"
              className={canShowPassword ? 'pr-10' : undefined}
              value={form.fields.password}
              onChange={event => form.change({ password: event.target.value })}
            />
            {canShowPassword && (
              <button
                type="button"
                tabIndex={-1}
                aria-label={shown ? 'Ocultar contraseña' : 'Mostrar contraseña'}
                onClick={() => setShown(!shown)}
                className="absolute inset-y-0 right-0 flex w-10 items-center justify-center text-muted-foreground hover:text-foreground"
              >
                <Toggle className="size-4" aria-hidden />
              </button>
            )}
          </div>
        </Field>
        <label className="flex items-center gap-2">
          <input
            type="checkbox"
            className="checkbox"
            checked={form.fields.remember}
            onChange={event => form.change({ remember: event.target.checked })}
          />
          Recordarme
        </label>
        <SubmitButton busy={form.busy} busyText="Ingresando..." className="w-full">
          Iniciar Sesión
        </SubmitButton>
        <p className="text-center text-muted-foreground text-xs">
          ¿No tienes cuenta? Contacta a tu administrador para solicitar acceso.
        </p>
      </form>
    </main>
  )
}
