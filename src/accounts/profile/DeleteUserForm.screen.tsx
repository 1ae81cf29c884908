/*
 * Lets users delete their account in two steps: a button opens a dialog, and the dialog asks for
 * the password before it sends the request. The page knows only whether the dialog is open, and
 * the dialog owns the form. Success closes it, while an error leaves it open with the message
 * under the field.
 */
import { useForm } from '@inertiajs/react'
import { useRef, useState } from 'react'
import { AccountSection } from '@/accounts/profile/AccountSection'
import { FormDialog } from '@/shell/forms/FormDialog'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { Button } from '@/ui/Button'
import { TextInput, TextInputError, type TextInputHandle, TextInputLabel } from '@/ui/TextInput'

/**
 * Shared by the page and the dialog, which each add a sentence of their own.
 */
const WARNING = 'Once your account is deleted, all of its resources and data will be permanently deleted.'

export default function DeleteUserForm({ className = '' }: { className?: string }) {
  // The dialog is mounted only while this is true, so it opens with an empty password and without
  // old errors.
  const [asking, setAsking] = useState(false)
  return (
    <AccountSection
      title="Delete Account"
      text={`${WARNING} Before deleting your account, please download any data or information that you wish to retain.`}
      className={className}
    >
      <Button variant="destructive" className="mt-6" onClick={() => setAsking(true)}>
        Delete Account
      </Button>
      {asking && <DeletionDialog onClose={() => setAsking(false)} />}
    </AccountSection>
  )
}

function DeletionDialog({ onClose }: { onClose: () => void }) {
  const field = useRef<TextInputHandle>(null)
  const form = useForm({ password: '' })
  const submit = () => {
    // Must come before the request: when it returns true, nothing is sent and the typed password
    // stays.
    if (refusedOffline()) return
    form.delete(route('profile.destroy'), {
      preserveScroll: true,
      onSuccess: onClose,
      // Brings the cursor back to the field, so that another password can be typed at once.
      onError: () => field.current?.focus(),
      // Runs after success and failure alike, so the password doesn't linger in the form. It
      // resets the values and not the errors, so the message stays readable.
      onFinish: () => form.reset(),
    })
  }
  return (
    <FormDialog
      open
      onClose={onClose}
      className="max-w-2xl"
      title="Are you sure you want to delete your account?"
      description={`${WARNING} Please enter your password to confirm you would like to permanently delete your account.`}
      submitText="Delete Account"
      cancelText="Cancel"
      busyText="Delete Account"
      busy={form.processing}
      look={{ variant: 'destructive' }}
      checksItself
      onSubmit={submit}
    >
      <div>
        <TextInputLabel htmlFor="password" value="Password" className="sr-only" />
        <TextInput
          id="password"
          ref={field}
          type="password"
          placeholder="Password"
          autoComplete="current-password"
          value={form.data.password}
          onChange={event => form.setData('password', event.target.value)}
        />
        <TextInputError message={form.errors.password} className="mt-1.5" />
      </div>
    </FormDialog>
  )
}
