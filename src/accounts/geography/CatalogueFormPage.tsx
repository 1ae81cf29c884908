import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { AppLayout } from '@/shell/AppLayout'
import type { FoundDraft } from '@/shell/forms/DraftNotice'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

type CatalogueFormPageProps = {
  /** From `useOfflineForm`. */
  form: { isOnline: boolean; busy: boolean; draft?: FoundDraft }
  title: string
  subtitle: string
  listHref: string
  backLabel?: string
  /** What there is to say about the connection, above the form. */
  notices?: ReactNode
  cardTitle: string
  submitText: string
  busyText?: string
  disabled?: boolean
  onSubmit: () => void
  children: ReactNode
}

/** The page of a form of the geography catalogue. */
export function CatalogueFormPage({
  form: { isOnline, busy, draft },
  title,
  subtitle,
  listHref,
  backLabel = 'Volver',
  notices,
  cardTitle,
  onSubmit,
  children,
  ...submit
}: CatalogueFormPageProps) {
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={subtitle}
          badge={
            // On phones the frame's own banner says it, and the title needs the room.
            <span className="max-phone:hidden">
              <ConnectionBadge isOnline={isOnline} />
            </span>
          }
          actions={[{ ...backAction(listHref), label: backLabel }]}
        />
      }
    >
      <Head title={title} />
      {notices}
      <FormCard
        title={cardTitle}
        onSubmit={onSubmit}
        reportsInput
        draft={draft}
        footer={<SubmitBar cancelHref={listHref} busy={busy} {...submit} />}
      >
        {children}
      </FormCard>
    </AppLayout>
  )
}
