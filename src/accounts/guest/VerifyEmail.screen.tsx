/*
 * Tells a person that their e-mail address still has to be confirmed, and offers another link or
 * the way out. The form has no fields and posts an empty body, so the server has to know from
 * elsewhere whose address is meant. Its answer comes back as the status prop, and one particular
 * value brings up the notice.
 */
import { Head, Link, useForm } from '@inertiajs/react'
import { useLightTheme } from '@/accounts/guest/useLightTheme'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { GuestLayout } from '@/shell/GuestLayout'
import { PrimaryButton } from '@/ui/PlainButton'

export default function VerifyEmail({ status }: { status?: string | null }) {
  useLightTheme()
  const form = useForm({})

  // The logout link is drawn as a button inside this form, so it carries type="button"; a button's
  // default there is to submit.
  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={event => {
        // Stops the browser's own submission, which would reload the page, before the connection
        // is checked.
        event.preventDefault()
        if (!refusedOffline()) form.post(route('verification.send'))
      }}
    >
      <Head title="Email Verification" />
      <p className="text-muted-foreground">
        Thanks for signing up! Before getting started, could you verify your email address by clicking on the
        link we just emailed to you? If you didn't receive the email, we will gladly send you another.
      </p>
      {status === 'verification-link-sent' && (
        <p role="status" className="font-medium text-success-ink">
          A new verification link has been sent to the email address you provided during registration.
        </p>
      )}
      <div className="flex items-center justify-between gap-4">
        <PrimaryButton disabled={form.processing}>Resend Verification Email</PrimaryButton>
        <Link
          href={route('logout')}
          method="post"
          as="button"
          type="button"
          className="rounded-sm text-muted-foreground underline hover:text-foreground"
        >
          Log Out
        </Link>
      </div>
    </form>
  )
}

VerifyEmail.layout = GuestLayout
