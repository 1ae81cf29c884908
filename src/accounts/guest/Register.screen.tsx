/*
 * Collects a new account's details from two places and posts them as one. Name and e-mail live in
 * the kept-input store, the passwords only in the Inertia form, and submit merges both at sending.
 * A success empties the store, while every finished attempt empties the passwords, so after a
 * refusal the name and e-mail are still there to correct.
 */
import { Link, useForm } from '@inertiajs/react'
import { EntranceForm } from '@/accounts/guest/EntranceForm'
import { EntranceFrame } from '@/accounts/guest/EntranceFrame'
import { TextField } from '@/accounts/guest/TextField'
import { useLightTheme } from '@/accounts/guest/useLightTheme'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { present } from '@/offline/typed/onDevice'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { bare } from '@/shell/frames'
import { SubmitButton } from '@/ui/Button'

/**
 * The empty person: handed to the store at its creation and written back once registration
 * succeeds.
 */
const NOBODY = { name: '', email: '' }
const people = keptInput('registro', NOBODY)

/** Name and e-mail outlive a reload of this tab, until there is an account. Passwords don't. */
export default function Register() {
  useLightTheme()
  const person = useKeptInput(people, '')
  // Typed as a plain record rather than by its two fields, so that errors for name and email,
  // which this form doesn't hold, can be read from it too.
  const form = useForm<Record<string, string>>({ password: '', password_confirmation: '' })
  const { data, setData, errors, processing } = form

  const submit = () => {
    if (refusedOffline()) return
    // Read before posting, so onSuccess clears the input with the value from the time of sending
    // rather than one read after the server has answered.
    const visitor = present()
    // Adds the person to the request without putting it into the form's state. The server receives
    // name, email, password and password_confirmation.
    form.transform(passwords => ({ ...person, ...passwords }))
    form.post(route('register'), {
      onSuccess: () => people.change('', NOBODY, visitor),
      onFinish: () => setData({ password: '', password_confirmation: '' }),
    })
  }

  return (
    <EntranceFrame title="Register" heading="Register">
      <EntranceForm onSubmit={submit}>
        <TextField
          label="Name"
          autoComplete="name"
          isFocused
          required
          value={person.name}
          onChange={name => people.change('', { ...person, name })}
          error={errors.name}
        />
        <TextField
          label="Email"
          type="email"
          autoComplete="username"
          required
          value={person.email}
          onChange={email => people.change('', { ...person, email })}
          error={errors.email}
        />
        <TextField
          label="Password"
          type="password"
          autoComplete="new-password"
          required
          value={data.password!}
          onChange={password => setData('password', password)}
          error={errors.password}
        />
        <TextField
          label="Confirm Password"
          type="password"
          autoComplete="new-password"
          required
          value={data.password_confirmation!}
          onChange={confirmation => setData('password_confirmation', confirmation)}
          error={errors.password_confirmation}
        />
        <SubmitButton busy={processing} busyText="Register">
          Register
        </SubmitButton>
        <Link
          href={route('login')}
          className="rounded-sm text-center font-medium text-muted-foreground hover:text-foreground"
        >
          Already registered?
        </Link>
      </EntranceForm>
    </EntranceFrame>
  )
}

Register.layout = bare
