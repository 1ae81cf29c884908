/*
 * Lets the user pick another agent for an incident and posts that choice. The form starts from the
 * agent the incident has now, and the options come from the agents the caller passes in. Before
 * sending, submit looks up the chosen agent's name, because the change is described by name
 * through waitsAs. The dialog closes when the answer is done and otherwise stays as it is.
 */
import { Users } from 'lucide-react'
import { fullName, peopleOptions } from '@/lib/people'
import { DialogTitle } from '@/servicedesk/incidents/assignment/DialogTitle'
import type { StaffChoice } from '@/servicedesk/incidents/page/people'
import { waitsAs } from '@/servicedesk/incidents/page/WaitingChanges'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Field, NativeSelect } from '@/ui/Field'

type ReasignarIncidenteModalProps = {
  isOpen: boolean
  onClose: () => void
  incidente: IncidentRecord
  /**
   * Left out, it counts as an empty list, and the select has no agents to offer.
   */
  agentes?: StaffChoice[]
}

/** Hands an incident to another agent. */
export function ReasignarIncidenteModal({
  isOpen,
  onClose,
  incidente,
  agentes = [],
}: ReasignarIncidenteModalProps) {
  // The field holds the id as text, as a select does: agent 7 gives '7'. Without an agent it is
  // '', which keeps submit disabled until one is chosen.
  const present = () => ({ agente_id: String(incidente.agente_id ?? '') })
  const form = useDialogForm(isOpen, present, { isEdit: true })
  const submit = async () => {
    const url = route('qpl.incidentes.reasignar-incidente', incidente.id)
    // Both sides are compared as text, so a numeric option value still matches the field. An id
    // that isn't among the options gives an empty name instead of failing.
    const name =
      peopleOptions(agentes).find(({ value }) => String(value) === form.fields.agente_id)?.label ?? ''
    // What this returns is spread into the options of the send below, after preserveScroll, so a
    // key of the same name would replace it.
    const waits = waitsAs(incidente, `Agente: ${name}`)
    if (isDone(await form.send('POST', url, { preserveScroll: true, ...waits }))) onClose()
  }
  return (
    <FormDialog
      form={form}
      open={isOpen}
      onClose={onClose}
      title={<DialogTitle icon={<Users />}>Reasignar Incidente</DialogTitle>}
      description="Seleccione el nuevo agente para asignar este incidente."
      submitText={
        <>
          <Users aria-hidden />
          Reasignar
        </>
      }
      busyText="Reasignando..."
      busy={form.busy}
      disabled={!form.fields.agente_id}
      onSubmit={submit}
    >
      <p>
        Agente actual: <strong>{fullName(incidente.agente) || 'Sin asignar'}</strong>
      </p>
      <Field label="Nuevo agente" required error={form.errors.agente_id}>
        <NativeSelect
          required
          placeholder="Seleccione un agente"
          options={peopleOptions(agentes)}
          value={form.fields.agente_id}
          onChange={event => form.change({ agente_id: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
