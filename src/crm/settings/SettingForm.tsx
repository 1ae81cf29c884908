/*
 * Frames a settings form as a page: a header with a connection badge and a way back, the browser's
 * title, and a card whose body is the children. It holds no state itself. The caller owns the
 * field values, the busy flag and the draft, and has its onSubmit called once the form may go out.
 */
import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { AppLayout } from '@/shell/AppLayout'
import type { FoundDraft } from '@/shell/forms/DraftNotice'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

type SettingFormProps = {
  title: string
  subtitle: string
  /** What the browser's tab says, where it isn't the title. */
  tab?: string
  cardTitle: string
  submitText: string
  listHref: string
  /**
   * Drives the badge, the fieldset, the submit button and the submit handler alike, so a
   * submission that comes about without the button is still dropped while this is false.
   */
  isOnline: boolean
  busy: boolean
  draft?: FoundDraft
  onSubmit: () => void
  children: ReactNode
}

/** The page of a form that can only be sent with a connection. Its fields go off without one. */
export function SettingForm(props: SettingFormProps) {
  const { title, subtitle, tab = title, cardTitle, submitText, listHref, isOnline, busy } = props
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={subtitle}
          badge={<ConnectionBadge isOnline={isOnline} online="Online" offline="Offline" />}
          actions={[backAction(listHref)]}
        />
      }
    >
      <Head title={tab} />
      <FormCard
        title={cardTitle}
        browserChecks
        draft={props.draft}
        onSubmit={() => isOnline && props.onSubmit()}
        footer={<SubmitBar cancelHref={listHref} submitText={submitText} busy={busy} disabled={!isOnline} />}
      >
        <fieldset disabled={!isOnline} className="flex min-w-0 flex-col gap-4">
          {props.children}
        </fieldset>
      </FormCard>
    </AppLayout>
  )
}
