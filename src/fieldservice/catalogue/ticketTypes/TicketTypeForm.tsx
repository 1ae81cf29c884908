/*
 * Draws the form that creates or edits one ticket type of a service. The optional `type` record
 * decides the mode: it supplies the starting values, marks the form as an edit, and picks PUT to
 * the update route over POST to the store route. The create and edit screens differ just in that
 * record and in the texts they pass.
 */
import { Head } from '@inertiajs/react'
import { ClipboardList } from 'lucide-react'
import type { TicketTypeRecord } from '@/fieldservice/model/catalogue'
import { priorities } from '@/lib/priorities'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { Field, Input, NativeSelect } from '@/ui/Field'

type TicketTypeFormProps = {
  service: { id: number; nombre: string }
  type?: TicketTypeRecord
  title: string
  submitText: string
}

export function TicketTypeForm({ service, type, title, submitText }: TicketTypeFormProps) {
  const empresa = useTenantId()
  // Route parameters common to the page behind the form and to the store and update routes; an
  // update adds the type's id to them.
  const place = { empresa, servicio: service.id }
  const back = route('fieldservice.configuracion.show', place)
  // Without a record the form starts with an empty name and priority 'media'. `??` gives way on
  // null or undefined alone, so a stored empty string is kept.
  const form = useWriteForm(
    { nombre: type?.nombre ?? '', prioridad: type?.prioridad ?? 'media' },
    { isEdit: type !== undefined },
  )
  const { fields, errors, change } = form
  // Built anew on each render, so the title carries the name as typed, not the stored one.
  const queuedAs = { title: `Tipo de ticket ${fields.nombre}` }
  const name = 'fieldservice.servicios.tipos-tickets'
  const send = () =>
    type
      ? form.send('PUT', route(`${name}.update`, { ...place, tipoTicket: type.id }), { queuedAs })
      : form.send('POST', route(`${name}.store`, place), { queuedAs })
  return (
    <AppLayout
      header={<PageHeader title={title} subtitle={service.nombre} icon={<ClipboardList />} backHref={back} />}
    >
      <Head title={title} />
      <FormCard
        draft={form.draft}
        waiting={form.waiting}
        title="Información del Tipo de Ticket"
        browserChecks
        reportsInput
        onSubmit={() => void send()}
        footer={
          <SubmitBar cancelHref={back} submitText={submitText} busyText="Guardando..." busy={form.busy} />
        }
      >
        <Field label="Nombre *" error={errors.nombre}>
          <Input required value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
        </Field>
        <Field label="Prioridad" error={errors.prioridad}>
          <NativeSelect
            value={fields.prioridad}
            options={priorities.options}
            onChange={event => change({ prioridad: event.target.value })}
          />
        </Field>
      </FormCard>
    </AppLayout>
  )
}
