import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { AppLayout } from '@/shell/AppLayout'
import type { FoundDraft } from '@/shell/forms/DraftNotice'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

type OfflineFormPageProps = {
  /** From `useOfflineForm`. */
  form: {
    busy: boolean
    canSend: boolean
    isOnline: boolean
    kept?: 'queued' | 'draft'
    draft?: FoundDraft
  }
  title: string
  description: string
  actions?: PageHeaderAction[]
  cardTitle: string
  /** What the user reads while the data waits to be sent. */
  keptText: string
  submitText: string
  cancelHref: string
  onSubmit: () => void
  children: ReactNode
}

/** The page of a form that can be filled in and sent without a connection. */
export function OfflineFormPage({
  form,
  title,
  description,
  actions,
  cardTitle,
  keptText,
  submitText,
  cancelHref,
  onSubmit,
  children,
}: OfflineFormPageProps) {
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={description}
          badge={<ConnectionBadge isOnline={form.isOnline} />}
          actions={actions}
        />
      }
    >
      <Head title={title} />
      {form.kept === 'queued' && <Alert>{keptText}</Alert>}
      {form.kept === 'draft' && (
        <Alert>Lo escrito queda en este dispositivo como borrador. Guárdalo para que se envíe.</Alert>
      )}
      <FormCard
        title={cardTitle}
        // Nobody else says what is missing before it waits in the queue.
        browserChecks={!form.isOnline}
        draft={form.draft}
        onSubmit={onSubmit}
        footer={
          <SubmitBar
            cancelHref={cancelHref}
            submitText={form.isOnline ? submitText : 'Guardar Localmente'}
            busy={form.busy}
            disabled={!form.canSend}
          />
        }
      >
        {children}
      </FormCard>
    </AppLayout>
  )
}
