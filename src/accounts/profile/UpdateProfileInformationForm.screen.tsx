import { Link, useForm } from '@inertiajs/react'
import { TextField } from '@/accounts/guest/TextField'
import { AccountSection } from '@/accounts/profile/AccountSection'
import { SavedNote } from '@/accounts/profile/SavedNote'
import { useUser } from '@/lib/useUser'
import { PrimaryButton } from '@/ui/PlainButton'

type Props = { mustVerifyEmail?: boolean; status?: string | null; className?: string }

export default function UpdateProfileInformationForm({ mustVerifyEmail, status, className = '' }: Props) {
  const user = useUser()
  const form = useForm({ name: user?.name ?? '', email: user?.email ?? '' })
  return (
    <AccountSection
      title="Profile Information"
      text="Update your account's profile information and email address."
      className={className}
    >
      <form
        className="mt-6 flex flex-col gap-5"
        onSubmit={event => {
          event.preventDefault()
          form.patch(route('profile.update'))
        }}
      >
        <TextField
          label="Name"
          required
          isFocused
          autoComplete="name"
          value={form.data.name}
          onChange={name => form.setData('name', name)}
          error={form.errors.name}
        />
        <TextField
          label="Email"
          type="email"
          required
          autoComplete="username"
          value={form.data.email}
          onChange={email => form.setData('email', email)}
          error={form.errors.email}
        />
        {mustVerifyEmail && user?.email_verified_at === null && (
          <div>
            <p>
              Your email address is unverified.{' '}
              <Link
                href={route('verification.send')}
                method="post"
                as="button"
                type="button"
                className="rounded-sm text-muted-foreground underline hover:text-foreground"
              >
                Click here to re-send the verification email.
              </Link>
            </p>
            {status === 'verification-link-sent' && (
              <p role="status" className="mt-2 font-medium text-success-ink">
                A new verification link has been sent to your email address.
              </p>
            )}
          </div>
        )}
        <div className="flex items-center gap-4">
          <PrimaryButton disabled={form.processing}>Save</PrimaryButton>
          <SavedNote shown={form.recentlySuccessful}>Saved.</SavedNote>
        </div>
      </form>
    </AccountSection>
  )
}
