/*
 * Asks for the password once more and posts it to password.confirm. The form holds the typed
 * password, the error shown at the field and the processing flag that disables the button while a
 * request runs.
 */
import { Head, useForm } from '@inertiajs/react'
import { TextField } from '@/accounts/guest/TextField'
import { useLightTheme } from '@/accounts/guest/useLightTheme'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { GuestLayout } from '@/shell/GuestLayout'
import { PrimaryButton } from '@/ui/PlainButton'
import { appToast } from '@/ui/toast'

export default function ConfirmPassword() {
  useLightTheme()
  const form = useForm({ password: '' })
  const { data, setData, errors, processing } = form

  const submit = () => {
    // Comes first, so that a refused submit leaves the typed password and the open toasts as they
    // are.
    if (refusedOffline()) return
    // What asks for it would still stand on the page after this one.
    appToast.dismissAll()
    // onFinish runs after success and failure alike, so a wrong password does not stay in the
    // field either.
    form.post(route('password.confirm'), { onFinish: () => setData('password', '') })
  }

  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={event => {
        // Otherwise the browser would submit the form itself and load a new page.
        event.preventDefault()
        submit()
      }}
    >
      <Head title="Confirm Password" />
      <p className="text-muted-foreground">
        This is a secure area of the application. Please confirm your password before continuing.
      </p>
      <TextField
        label="Password"
        type="password"
        autoComplete="current-password"
        isFocused
        value={data.password}
        onChange={password => setData('password', password)}
        error={errors.password}
      />
      <PrimaryButton disabled={processing} className="self-end">
        Confirm
      </PrimaryButton>
    </form>
  )
}

ConfirmPassword.layout = GuestLayout
