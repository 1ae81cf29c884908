import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { AppLayout } from '@/shell/AppLayout'
import { DraftNotice, type FoundDraft } from '@/shell/forms/DraftNotice'
import { SubmitBar } from '@/shell/forms/FormCard'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

type AsideFormPageProps = {
  title: string
  subtitle: string
  icon: ReactNode
  listHref: string
  /** What there is to say about drafts, above the form. */
  notice?: ReactNode
  /** Of `useWriteForm`. */
  draft?: FoundDraft
  isOnline: boolean
  unsaved: boolean
  busy: boolean
  /** These forms ask the server, unless they can keep what was typed. */
  canSend?: boolean
  submitText: string
  onSubmit: () => void
  /** What stands beside the fields at desks, and below them on phones. */
  aside: ReactNode
  children: ReactNode
}

/** The page of a long form, with its send button always in sight at desks. */
export function AsideFormPage({
  title,
  subtitle,
  icon,
  listHref,
  notice,
  draft,
  isOnline,
  unsaved,
  busy,
  canSend = isOnline,
  submitText,
  onSubmit,
  aside,
  children,
}: AsideFormPageProps) {
  useUnsavedInput(unsaved)
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={subtitle}
          icon={icon}
          badge={<ConnectionBadge isOnline={isOnline} />}
          actions={[backAction(listHref)]}
        />
      }
    >
      <Head title={title} />
      {draft && <DraftNotice {...draft} />}
      {notice}
      <form
        noValidate
        className="grid max-w-6xl items-start gap-4 lg:grid-cols-[minmax(0,1fr)_20rem]"
        onSubmit={event => {
          event.preventDefault()
          onSubmit()
        }}
      >
        <div className="flex min-w-0 flex-col gap-4">{children}</div>
        <div className="flex min-w-0 flex-col gap-4 lg:sticky lg:top-[calc(8.5rem+var(--banner))]">
          {aside}
          <SubmitBar cancelHref={listHref} submitText={submitText} busy={busy} disabled={!canSend} />
        </div>
      </form>
    </AppLayout>
  )
}
