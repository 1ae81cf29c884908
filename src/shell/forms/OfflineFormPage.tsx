import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

type OfflineFormPageProps = {
  /** From `useOfflineForm`. */
  form: { busy: boolean; canSend: boolean; isOnline: boolean; isKeptLocally: boolean }
  title: string
  description: string
  actions?: PageHeaderAction[]
  cardTitle: string
  /** What the user reads while the data waits on this device. */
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
      {form.isKeptLocally && <Alert>{keptText}</Alert>}
      <FormCard
        title={cardTitle}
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
