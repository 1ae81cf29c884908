/*
 * Collects the data of a new ticket in one form and posts it. Customer, texts, choices and images
 * all write into the same fields, and the errors are shown beside the input they belong to. A
 * write that counts as done empties the form and closes the dialog; anything else leaves both as
 * they are.
 */
import { peopleOptions } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { FilesField } from '@/shell/files/FilesField'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { CustomerField } from '@/support/agent/tickets/CustomerField'
import type { TicketChoices } from '@/support/agent/tickets/TicketList.screen'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type Fields = {
  /**
   * Null until a customer is picked. Unlike the ids below, it does not come from a native select,
   * so it can be a number.
   */
  usuario_cliente_id: number | null
  asunto: string
  descripcion: string
  /**
   * A string, since a native select reports its value as text. Empty means no category, and the
   * same goes for the assigned agent.
   */
  categoria_id: string
  prioridad: string
  agente_asignado_id: string
  archivos: File[]
}
/**
 * The priority is the one choice with a starting value, because its select offers no placeholder
 * for "none". The value has to be among the priority options, or the select could not show what
 * the form holds.
 */
const EMPTY: Fields = {
  usuario_cliente_id: null,
  asunto: '',
  descripcion: '',
  categoria_id: '',
  prioridad: 'media',
  agente_asignado_id: '',
  archivos: [],
}

type CrearTicketModalProps = TicketChoices & { open: boolean; onClose: () => void }

/** An agent writes down what a customer asked for by telephone. What was typed waits for the next opening. */
export function CrearTicketModal({ open, onClose, categorias, agentes }: CrearTicketModalProps) {
  // The modal can stay mounted while closed, so the form is told whether it is on screen.
  const form = useWriteForm(EMPTY, { isShown: open })
  const { fields, errors, change } = form
  const create = async () => {
    // Stops before the reset, so a refused ticket keeps its text and its chosen files for another
    // try.
    if (!isDone(await form.send('POST', route('soporte.admin.tickets.store')))) return
    // Must come with a finished write: closing alone clears nothing, and the next ticket would
    // start with this one's data.
    form.reset()
    onClose()
  }
  // Inactive choices are left out, by two different tests. A category needs a truthy activo,
  // whereas an agent is dropped only when activo is exactly false, so an agent without that
  // property stays in the list. The files field is given limits of 10 images and 20 MB.
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Nuevo Ticket"
      description="Registra lo que pidió un cliente."
      className="max-w-2xl"
      layout="grid gap-4 phone:grid-cols-2"
      submitText="Crear Ticket"
      busyText="Creando..."
      busy={form.busy}
      onSubmit={create}
    >
      <div className="col-span-full">
        <CustomerField
          value={fields.usuario_cliente_id}
          error={errors.usuario_cliente_id}
          onChange={usuario_cliente_id => change({ usuario_cliente_id })}
        />
      </div>
      <Field label="Asunto" required error={errors.asunto} className="col-span-full">
        <Input value={fields.asunto} onChange={event => change({ asunto: event.target.value })} />
      </Field>
      <Field label="Descripción" required error={errors.descripcion} className="col-span-full">
        <Textarea
          rows={4}
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <Field label="Categoría" error={errors.categoria_id}>
        <NativeSelect
          value={fields.categoria_id}
          placeholder="Sin categoría"
          options={categorias
            .filter(({ activo }) => activo)
            .map(({ id, nombre }) => ({ value: id, label: nombre }))}
          onChange={event => change({ categoria_id: event.target.value })}
        />
      </Field>
      <Field label="Prioridad" error={errors.prioridad}>
        <NativeSelect
          value={fields.prioridad}
          options={priorities.options}
          onChange={event => change({ prioridad: event.target.value })}
        />
      </Field>
      <Field label="Asignar a" error={errors.agente_asignado_id} className="col-span-full">
        <NativeSelect
          value={fields.agente_asignado_id}
          placeholder="Sin asignar"
          options={peopleOptions(agentes.filter(({ activo }) => activo !== false))}
          onChange={event => change({ agente_asignado_id: event.target.value })}
        />
      </Field>
      <FilesField
        label="Imágenes"
        accept="image/*"
        maxMB={20}
        most={10}
        className="col-span-full"
        files={fields.archivos}
        error={errors.archivos}
        onChange={archivos => change({ archivos })}
      />
    </FormDialog>
  )
}
