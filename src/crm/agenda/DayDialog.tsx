/*
 * Lists one day in a dialog, the events as chips and below them the tasks with their state
 * buttons. It is open for as long as it is mounted, so the parent has to take it away in
 * `onClose`. The button in the footer starts a new task on the same day.
 */
import { Plus } from 'lucide-react'
import { AgendaChip } from '@/crm/agenda/AgendaCalendar'
import type { AgendaTask, TaskState } from '@/crm/agenda/agenda'
import type { AgendaItem } from '@/crm/agenda/agendaItems'
import { TaskEntry } from '@/crm/agenda/TaskEntry'
import { dateAs } from '@/lib/dates'
import { counted } from '@/lib/format'
import { ButtonLink } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type DayDialogProps = {
  day: string
  /**
   * The count under the title covers these alone, not the events.
   */
  tasks: AgendaTask[]
  /**
   * Items without a task; a task among them would be listed twice.
   */
  events: AgendaItem[]
  disabled: boolean
  onChange: (task: AgendaTask, state: TaskState) => void
  onEvent: (event: AgendaItem) => void
  onClose: () => void
}

/** Everything that stands on one day. */
export function DayDialog({ day, tasks, events, disabled, onChange, onEvent, onClose }: DayDialogProps) {
  // Just the first letter is raised afterwards, as in `Lunes, 21 de diciembre de 2026`, whereas
  // the title of a `DayCard` raises every word.
  const date = dateAs('lunes, 5 de mayo de 2025', day)
  return (
    <Dialog
      open
      onOpenChange={onClose}
      title={date.charAt(0).toUpperCase() + date.slice(1)}
      description={counted(tasks.length, 'tarea')}
      footer={
        <ButtonLink href={route('crm.agenda.create', { fecha: day })} variant="outline">
          <Plus /> Nueva tarea
        </ButtonLink>
      }
    >
      {events.length > 0 && (
        <div className="mb-3 flex flex-col gap-1">
          {events.map(event => (
            <AgendaChip key={event.key} item={event} onClick={() => onEvent(event)} />
          ))}
        </div>
      )}
      {tasks.length === 0 && events.length === 0 && (
        <p className="py-4 text-center text-muted-foreground">Sin tareas programadas</p>
      )}
      <ul className="flex flex-col gap-4">
        {tasks.map(task => (
          <TaskEntry key={task.id} task={task} disabled={disabled} onChange={onChange} />
        ))}
      </ul>
    </Dialog>
  )
}
