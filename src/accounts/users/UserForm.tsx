/*
 * Lays out the page around a user's form: the fields passed as children in one column, the aside
 * and the submit bar in another that sticks on wide screens. The caller owns the fields, the
 * saving and the busy state; a submit goes back to it through onSubmit. Being offline disables the
 * submit bar, while the fields stay usable.
 */
import { Head } from '@inertiajs/react'
import { UserPlus, UserRound } from 'lucide-react'
import type { ReactNode } from 'react'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { AppLayout } from '@/shell/AppLayout'
import { SubmitBar } from '@/shell/forms/FormCard'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

type UserFormProps = {
  title: string
  subtitle: string
  isNew?: boolean
  isOnline: boolean
  unsaved: boolean
  busy: boolean
  submitText: string
  onSubmit: () => void
  /** What stands beside the fields at desks, and below them on phones. */
  aside: ReactNode
  children: ReactNode
}

/** The page of a user's form. */
export function UserForm({
  title,
  subtitle,
  isNew,
  isOnline,
  unsaved,
  busy,
  submitText,
  onSubmit,
  aside,
  children,
}: UserFormProps) {
  useUnsavedInput(unsaved)
  // One address for both ways out, the back action in the header and the cancel link.
  const list = route('users.index')
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={subtitle}
          icon={isNew ? <UserPlus /> : <UserRound />}
          badge={<ConnectionBadge isOnline={isOnline} />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={title} />
      <form
        noValidate
        className="grid max-w-6xl items-start gap-4 lg:grid-cols-[minmax(0,1fr)_20rem]"
        onSubmit={event => {
          // Without this the browser would send the form itself and load a new page.
          event.preventDefault()
          onSubmit()
        }}
      >
        <div className="flex min-w-0 flex-col gap-4">{children}</div>
        <div className="flex min-w-0 flex-col gap-4 lg:sticky lg:top-34">
          {aside}
          <SubmitBar cancelHref={list} submitText={submitText} busy={busy} disabled={!isOnline} />
        </div>
      </form>
    </AppLayout>
  )
}
