/*
 * Opens the task form filled from an existing task and saves it with PUT; cancelling leads back to
 * the page of that task, not to the agenda.
 */
import { TaskForm, type TaskFormChoices } from '@/crm/agenda/TaskForm'
import { fieldsOf } from '@/crm/agenda/taskFields'
import type { CrmTask } from '@/crm/model/tasks'

export default function CrmAgendaTaskEdit({ tarea, ...choices }: TaskFormChoices & { tarea: CrmTask }) {
  return (
    <TaskForm
      {...choices}
      title="Editar Tarea"
      submitText="Guardar Cambios"
      start={() => fieldsOf(tarea)}
      method="PUT"
      url={route('crm.agenda.update', tarea.id)}
      cancelHref={route('crm.agenda.show', tarea.id)}
    />
  )
}
