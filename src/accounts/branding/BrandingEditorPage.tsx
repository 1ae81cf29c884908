/*
 * Lays out a branding editor: fields on the left, and on wide screens a preview that stays in view
 * on the right with the restore and save buttons under it. The calling screen owns the form object
 * and hands it in, so fields, preview and buttons work on the same data. Saving runs through the
 * submit event, and the save button stays disabled until the form is dirty.
 */
import { Head } from '@inertiajs/react'
import { Palette } from 'lucide-react'
import type { ReactNode } from 'react'
import type { BrandingForm } from '@/accounts/branding/useBrandingForm'
import { AppLayout } from '@/shell/AppLayout'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Button, SubmitButton } from '@/ui/Button'

type BrandingEditorPageProps = {
  title: string
  subtitle: string
  actions?: PageHeaderAction[]
  form: BrandingForm
  /**
   * Handed to the form's save call; the page itself never runs it.
   */
  onSaved?: () => void
  /** Stays in sight beside the fields. */
  preview: ReactNode
  children: ReactNode
}

export function BrandingEditorPage(props: BrandingEditorPageProps) {
  const { title, subtitle, actions, form, onSaved, preview, children } = props
  return (
    <AppLayout header={<PageHeader title={title} subtitle={subtitle} icon={<Palette />} actions={actions} />}>
      <Head title={title} />
      <form
        noValidate
        className="grid grid-cols-1 items-start gap-4 xl:grid-cols-[minmax(0,1fr)_minmax(0,30rem)]"
        onSubmit={event => {
          // Without this the browser would submit the form itself and load a new page.
          event.preventDefault()
          form.save(onSaved)
        }}
      >
        <div className="flex min-w-0 flex-col gap-4">
          {form.draft && <DraftNotice {...form.draft} />}
          {children}
        </div>
        <div className="flex min-w-0 flex-col gap-4 xl:sticky xl:top-[calc(8.5rem+var(--banner))]">
          {preview}
          <div className="flex justify-end gap-2 max-phone:flex-col-reverse">
            <Button variant="outline" onClick={form.restore}>
              Restaurar por defecto
            </Button>
            <SubmitButton busy={form.busy} disabled={!form.isDirty}>
              Guardar
            </SubmitButton>
          </div>
        </div>
      </form>
    </AppLayout>
  )
}
