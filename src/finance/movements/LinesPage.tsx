/*
 * Frames a long form: a header with the way back, a notice for a found draft, a warning when there
 * is no warehouse to choose, then the caller's fields and the submit bar. It keeps no state; the
 * caller owns the form and does the sending in `onSubmit`. Fields and submit bar stand together
 * inside `WaitingFields`, so both come under the form's `waiting`, while notice and warning stay
 * outside it.
 */
import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { AppLayout } from '@/shell/AppLayout'
import { DraftNotice, type FoundDraft } from '@/shell/forms/DraftNotice'
import { SubmitBar } from '@/shell/forms/FormCard'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import type { Waiting } from '@/shell/forms/useKeptForm'
import { WaitingFields } from '@/shell/forms/WaitingFields'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'

type LinesPageProps = {
  title: string
  subtitle?: string
  icon: ReactNode
  /** Where it is left for. */
  back: string
  form: { draft?: FoundDraft; waiting?: Waiting; busy: boolean }
  submitText: string
  /**
   * False adds the warning with its link to create a warehouse; the fields are drawn all the same.
   */
  hasWarehouses: boolean
  disabled?: boolean
  /**
   * Also called while required fields are empty, since `noValidate` turns the browser's own checks
   * off.
   */
  onSubmit: () => void
  children: ReactNode
}

/** The page of a form with many lines: a delivery, a count. */
export function LinesPage(props: LinesPageProps) {
  const { title, subtitle, icon, back, form, submitText, hasWarehouses, disabled, onSubmit, children } = props
  return (
    <AppLayout
      header={<PageHeader title={title} subtitle={subtitle} icon={icon} actions={[backAction(back)]} />}
    >
      <Head title={title} />
      <form
        noValidate
        className="flex max-w-5xl flex-col gap-4"
        onSubmit={event => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault()
          onSubmit()
        }}
      >
        {form.draft && <DraftNotice {...form.draft} />}
        {!hasWarehouses && (
          <Alert tone="warning">
            <NothingToChoose
              prop="almacenes"
              permission="gestionar inventario"
              href={route('inventario.almacenes.create')}
            >
              Todavía no hay almacenes.
            </NothingToChoose>
          </Alert>
        )}
        <WaitingFields of={form.waiting}>
          {children}
          <SubmitBar
            cancelHref={back}
            submitText={submitText}
            busyText="Guardando..."
            busy={form.busy}
            disabled={disabled}
          />
        </WaitingFields>
      </form>
    </AppLayout>
  )
}
