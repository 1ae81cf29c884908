import { Head, Link, useForm } from '@inertiajs/react'
import { refusedOffline } from '@/accounts/guest/attempt'
import { TextField } from '@/accounts/guest/TextField'
import { useLightTheme } from '@/accounts/guest/useLightTheme'
import { GuestLayout } from '@/shell/GuestLayout'
import { PrimaryButton } from '@/ui/PlainButton'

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
    <form
      className="flex flex-col gap-4"
      onSubmit={event => {
        event.preventDefault()
        submit()
      }}
    >
      <Head title="Register" />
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
      <div className="flex items-center justify-end gap-4">
        <Link
          href={route('login')}
          className="rounded-sm text-muted-foreground underline hover:text-foreground"
        >
          Already registered?
        </Link>
        <PrimaryButton disabled={processing}>Register</PrimaryButton>
      </div>
    </form>
  )
}

Register.layout = GuestLayout
