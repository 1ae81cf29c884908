import { TaskForm, type TaskFormChoices } from '@/crm/agenda/TaskForm'
import { fieldsOf } from '@/crm/agenda/taskFields'
import type { CrmTask } from '@/crm/model/tasks'

type CrmAgendaTaskCreateProps = TaskFormChoices & {
  /** What is known already: the day that was pressed, the company it was opened from. */
  inicial: Partial<CrmTask>
}

export default function CrmAgendaTaskCreate({ inicial, ...choices }: CrmAgendaTaskCreateProps) {
  return (
    <TaskForm
      {...choices}
      title="Nueva Tarea"
      submitText="Crear Tarea"
      start={() => fieldsOf(inicial)}
      method="POST"
      url={route('crm.agenda.store')}
      cancelHref={route('crm.agenda.index')}
    />
  )
}
