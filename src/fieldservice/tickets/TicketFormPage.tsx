import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { type TicketChoices, TicketFields } from '@/fieldservice/tickets/TicketFields'
import { questionsOf, type TicketToEdit, ticketBody, ticketFormOf } from '@/fieldservice/tickets/ticketForm'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'

type TicketFormPageProps = {
  title: string
  subtitle?: string | null
  badge?: ReactNode
  ticket?: TicketToEdit
  choices: TicketChoices
  method: WriteMethod
  /** Where the form goes, and where its page leads back to. */
  address: string
  backHref: string
  submitText: string
}

/** Writing a ticket, whether it is there already or not. */
export function TicketFormPage({
  title,
  subtitle,
  badge,
  ticket,
  choices,
  method,
  address,
  backHref,
  submitText,
}: TicketFormPageProps) {
  const form = useWriteForm(() => ticketFormOf(ticket))
  const questions = questionsOf(choices.camposDinamicos, form.fields.tipo_ticket_id)
  return (
    <AppLayout
      header={<PageHeader title={title} subtitle={subtitle} badge={badge} actions={[backAction(backHref)]} />}
    >
      <Head title={title} />
      <FormCard
        browserChecks
        onSubmit={() =>
          form.send(method, address, {
            data: ticketBody(form.fields, questions),
            queuedAs: { title: `${title}: ${form.fields.titulo}`, href: backHref },
          })
        }
        footer={<SubmitBar cancelHref={backHref} submitText={submitText} busy={form.busy} />}
      >
        <TicketFields
          choices={choices}
          questions={questions}
          fields={form.fields}
          errors={form.errors}
          onChange={form.change}
        />
      </FormCard>
    </AppLayout>
  )
}
