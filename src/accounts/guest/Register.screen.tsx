import { Link, useForm } from '@inertiajs/react'
import { refusedOffline } from '@/accounts/guest/attempt'
import { EntranceForm } from '@/accounts/guest/EntranceForm'
import { EntranceFrame } from '@/accounts/guest/EntranceFrame'
import { TextField } from '@/accounts/guest/TextField'
import { useLightTheme } from '@/accounts/guest/useLightTheme'
import { bare } from '@/shell/frames'
import { SubmitButton } from '@/ui/Button'

export default function Register() {
  useLightTheme()
  const form = useForm({ name: '', email: '', password: '', password_confirmation: '' })
  const { data, setData, errors, processing } = form

  const submit = () => {
    if (refusedOffline()) return
    form.post(route('register'), {
      onFinish: () => setData(data => ({ ...data, password: '', password_confirmation: '' })),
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
          value={data.name}
          onChange={name => setData('name', name)}
          error={errors.name}
        />
        <TextField
          label="Email"
          type="email"
          autoComplete="username"
          required
          value={data.email}
          onChange={email => setData('email', email)}
          error={errors.email}
        />
        <TextField
          label="Password"
          type="password"
          autoComplete="new-password"
          required
          value={data.password}
          onChange={password => setData('password', password)}
          error={errors.password}
        />
        <TextField
          label="Confirm Password"
          type="password"
          autoComplete="new-password"
          required
          value={data.password_confirmation}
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
