import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { backAction, PageHeader } from '@/shell/PageHeader'

type CatalogueFormPageProps = {
  title: string
  subtitle: string
  badge?: ReactNode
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
  badge,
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
          badge={badge}
          actions={[{ ...backAction(listHref), label: backLabel }]}
        />
      }
    >
      <Head title={title} />
      {notices}
      <FormCard
        title={cardTitle}
        onSubmit={onSubmit}
        footer={<SubmitBar cancelHref={listHref} {...submit} />}
      >
        {children}
      </FormCard>
    </AppLayout>
  )
}
