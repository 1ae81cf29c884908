/*
 * Holds the state of a ticket form, sends it and shows what came of that. The form starts from
 * ticketFormOf, TicketFields reports edits into it, and ticketBody shapes what is sent. A queued
 * result replaces the form with a notice, while a refused one leads the reader back into the
 * fields. The caller decides through method and address whether a ticket is created or changed.
 */
import { Head } from '@inertiajs/react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { type TicketChoices, TicketFields } from '@/fieldservice/tickets/TicketFields'
import { questionsOf, type TicketToEdit, ticketBody, ticketFormOf } from '@/fieldservice/tickets/ticketForm'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { leadToFirst } from '@/shell/visits/useComplaints'
import { Alert } from '@/ui/Alert'
import { ButtonLink } from '@/ui/Button'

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

/**
 * Fields whose values depend on each other, grouped for useWriteForm: a ticket type belongs to a
 * service, and a service point to a client.
 */
const TOGETHER = [
  ['servicio_id', 'tipo_ticket_id', 'tipo_equipo_id'],
  ['cliente_id', 'punto_servicio_id', 'ubicacion_descripcion'],
]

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
  const form = useWriteForm(() => ticketFormOf(ticket), { together: TOGETHER, isEdit: ticket !== undefined })
  // Worked out anew from the chosen type on each render. The same list feeds the inputs and
  // ticketBody, so answers kept for another type are not sent.
  const questions = questionsOf(choices.camposDinamicos, form.fields.tipo_ticket_id)
  const [isKept, setIsKept] = useState(false)
  // A count and not a flag, because a second refusal must run the effect again: going from 1 to 2
  // is a change, true to true is not.
  const [refusals, setRefusals] = useState(0)
  const fields = useRef<HTMLDivElement>(null)
  // Waits until the refusal has been rendered before looking through the fields. The check for 0
  // keeps the first render from moving anyone.
  useEffect(() => {
    if (refusals > 0) leadToFirst(fields.current)
  }, [refusals])

  // Only the queued and refused results are handled here; any other kind leaves this component's
  // own state as it is.
  const save = async () => {
    const { kind } = await form.send(method, address, {
      data: fields => ticketBody(fields, questions),
      queuedAs: { title: `${title}: ${form.fields.titulo}`, href: backHref },
    })
    if (kind === 'queued') setIsKept(true)
    if (kind === 'refused') setRefusals(count => count + 1)
  }

  return (
    <AppLayout
      header={<PageHeader title={title} subtitle={subtitle} badge={badge} actions={[backAction(backHref)]} />}
    >
      <Head title={title} />
      {isKept ? (
        // A second press would write a second ticket.
        <div className="flex max-w-2xl flex-col items-start gap-4">
          <Alert tone="warning">
            <p className="font-medium">Guardado en este dispositivo</p>
            <p>Se enviará cuando vuelva la conexión. No tienes que hacer nada más.</p>
          </Alert>
          <ButtonLink href={backHref} variant="outline">
            Volver
          </ButtonLink>
        </div>
      ) : (
        <div ref={fields}>
          <FormCard
            draft={form.draft}
            browserChecks
            onSubmit={save}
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
        </div>
      )}
    </AppLayout>
  )
}
