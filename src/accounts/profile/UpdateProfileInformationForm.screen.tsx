/*
 * Edits the name and email of the signed-in user through useWriteForm, which supplies the fields,
 * errors, draft and sending. Submitting sends a PATCH, and its outcome decides whether the saved
 * note may show. Someone whose email is unverified also gets a button that asks for another
 * verification message.
 */
import { Link } from '@inertiajs/react'
import { useState } from 'react'
import { TextField } from '@/accounts/guest/TextField'
import { AccountSection } from '@/accounts/profile/AccountSection'
import { SavedNote } from '@/accounts/profile/SavedNote'
import { useUser } from '@/lib/useUser'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PrimaryButton } from '@/ui/PlainButton'

/**
 * The verification block needs mustVerifyEmail and an email_verified_at of exactly null; undefined
 * does not count as unverified. `status` is looked at only inside that block.
 */
type Props = { mustVerifyEmail?: boolean; status?: string | null; className?: string }

export default function UpdateProfileInformationForm({ mustVerifyEmail, status, className = '' }: Props) {
  // May be missing, in which case both fields start as empty strings and the inputs stay
  // controlled.
  const user = useUser()
  const form = useWriteForm(
    {
      name: user?.name ?? '',
      email: user?.email ?? '',
    },
    { isEdit: true },
  )
  // `changed` also governs the saved note: it shows only while nothing differs, so typing after a
  // save hides it.
  const { fields, errors, change, changed, send, busy } = form
  // Holds the outcome of the last attempt, not of any earlier one: a refused send after a good one
  // sets it back to false.
  const [isSaved, setSaved] = useState(false)
  return (
    <AccountSection
      title="Profile Information"
      text="Update your account's profile information and email address."
      className={className}
    >
      <form
        className="mt-6 flex flex-col gap-5"
        onSubmit={async event => {
          // Has to run before the await. By the time the answer came, the browser would already
          // have submitted the form itself.
          event.preventDefault()
          setSaved(isDone(await send('PATCH', route('profile.update'))))
        }}
      >
        {form.draft && <DraftNotice {...form.draft} />}
        <TextField
          label="Name"
          required
          isFocused
          autoComplete="name"
          value={fields.name}
          onChange={name => change({ name })}
          error={errors.name}
        />
        <TextField
          label="Email"
          type="email"
          required
          autoComplete="username"
          value={fields.email}
          onChange={email => change({ email })}
          error={errors.email}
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
          <PrimaryButton disabled={busy}>Save</PrimaryButton>
          <SavedNote shown={isSaved && !changed}>Saved.</SavedNote>
        </div>
      </form>
    </AccountSection>
  )
}
