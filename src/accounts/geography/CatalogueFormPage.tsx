import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

type CatalogueFormPageProps = {
  title: string
  subtitle: string
  /** Shown beside the title; forms that don't say leave it to the frame. */
  isOnline?: boolean
  listHref: string
  backLabel?: string
  /** What there is to say about connection and drafts, above the form. */
  notices?: ReactNode
  cardTitle: string
  /** Typed text that no visit of the page's own may throw away. */
  unsaved: boolean
  submitText: string
  busyText?: string
  busy: boolean
  disabled?: boolean
  onSubmit: () => void
  children: ReactNode
}

/** The page of a form of the geography catalogue. */
export function CatalogueFormPage({
  title,
  subtitle,
  isOnline,
  listHref,
  backLabel = 'Volver',
  notices,
  cardTitle,
  unsaved,
  onSubmit,
  children,
  ...submit
}: CatalogueFormPageProps) {
  useUnsavedInput(unsaved)
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={subtitle}
          badge={
            // On phones the frame's own banner says it, and the title needs the room.
            isOnline !== undefined && (
              <span className="max-phone:hidden">
                <ConnectionBadge isOnline={isOnline} />
              </span>
            )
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
        footer={<SubmitBar cancelHref={listHref} {...submit} />}
      >
        {children}
      </FormCard>
    </AppLayout>
  )
}
