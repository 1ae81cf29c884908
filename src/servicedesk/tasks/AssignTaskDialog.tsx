/*
 * Lets somebody pick a technician for a task and sends the choice to the server. The form holds
 * just that id; once the request is done it is emptied and the dialog closes, otherwise the dialog
 * stays open with the choice in place.
 */
import { peopleOptions } from '@/lib/people'
import type { StaffChoice } from '@/servicedesk/incidents/page/people'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, NativeSelect } from '@/ui/Field'

type AssignTaskDialogProps = {
  /** The task's id. Each task needs a dialog of its own: `key={task.id}`. */
  task: number
  open: boolean
  onClose: () => void
  technicians: StaffChoice[]
}

/** Gives a task to a technician. */
export function AssignTaskDialog({ task, open, onClose, technicians }: AssignTaskDialogProps) {
  const form = useWriteForm({ tecnico_id: '' }, { of: task, isShown: open })
  const { tecnico_id } = form.fields
  const assign = async () => {
    // The same condition disables the button; here it also holds for a submit that comes by
    // another way.
    if (!tecnico_id) return
    const outcome = await form.send('POST', route('qpl.terreno.tickets.asignar', task), {
      preserveScroll: true,
      queuedAs: { title: `Técnico de la tarea ${task}` },
    })
    // The reset comes only after success, so a failed attempt can be repeated without choosing
    // again. It is needed because the dialog may stay mounted while closed and would otherwise
    // reopen with the old choice.
    if (!isDone(outcome)) return
    form.reset()
    onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Asignar Técnico"
      description="La tarea aparecerá en la lista de trabajo del técnico."
      submitText="Asignar"
      busyText="Asignando..."
      disabled={!tecnico_id}
      busy={form.busy}
      onSubmit={assign}
    >
      <Field label="Técnico" error={form.errors.tecnico_id}>
        <NativeSelect
          placeholder="Seleccione un técnico"
          options={peopleOptions(technicians)}
          value={tecnico_id}
          onChange={event => form.change({ tecnico_id: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
