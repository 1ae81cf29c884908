/*
 * Draws one task as a list item, so it belongs inside a list element. A bar shows its colour, a
 * link with title, state, kind and hours leads to its page, and `StateButtons` stands below. The
 * buttons are kept outside the link because HTML allows no button within one, and a press on them
 * would also follow it.
 */
import { Link } from '@inertiajs/react'
import { Building2, Clock, User } from 'lucide-react'
import { type AgendaTask, colorOf, hoursOf, PRIORITY_EMOJIS, type TaskState } from '@/crm/agenda/agenda'
import { StateButtons } from '@/crm/agenda/StateButtons'
import { TASK_KINDS, taskKind, taskStates } from '@/crm/model/tasks'
import { Badge } from '@/ui/Badge'

type TaskEntryProps = {
  task: AgendaTask
  /**
   * Reaches the state buttons alone; the link to the task keeps working.
   */
  disabled: boolean
  onChange: (task: AgendaTask, state: TaskState) => void
}

/** A task in the list of its day, with what can be done next. */
export function TaskEntry({ task, disabled, onChange }: TaskEntryProps) {
  const { label, tone } = taskStates.term(task.estado)
  // `relative` lifts the entry above the button that a `DayCard` stretches over itself, so the
  // link and the buttons can be pressed there. There is room for one name: a task with both
  // contact and company shows the contact, and the company appears just when there is no contact.
  // The kind is left out while `tipo_tarea` is empty.
  return (
    <li className="relative flex gap-2.5">
      <span className="w-1 shrink-0 rounded-full" style={{ backgroundColor: colorOf(task) }} aria-hidden />
      <div className="min-w-0 flex-1">
        <Link href={route('crm.agenda.show', task.id)} className="block rounded-sm hover:text-primary-ink">
          <span className="line-clamp-2 font-medium">
            {PRIORITY_EMOJIS[task.prioridad]} {task.titulo}
          </span>
          <span className="mt-1 flex flex-wrap items-center gap-1.5">
            <Badge tone={tone}>{label}</Badge>
            {task.tipo_tarea && (
              <span className="rounded-sm border border-border px-1.5 text-muted-foreground text-xs">
                {TASK_KINDS[taskKind(task)].label}
              </span>
            )}
          </span>
          <span className="mt-1 flex flex-wrap gap-x-3 text-muted-foreground text-xs [&_svg]:size-3.5">
            <span className="inline-flex items-center gap-1">
              <Clock aria-hidden /> {hoursOf(task)}
            </span>
            {task.contacto ? (
              <span className="inline-flex min-w-0 items-center gap-1">
                <User aria-label="Contacto" /> <span className="truncate">{task.contacto.nombre}</span>
              </span>
            ) : (
              task.crm_empresa && (
                <span className="inline-flex min-w-0 items-center gap-1">
                  <Building2 aria-label="Empresa" />
                  <span className="truncate">{task.crm_empresa.nombre_empresa}</span>
                </span>
              )
            )}
          </span>
        </Link>
        <StateButtons task={task} disabled={disabled} onChange={onChange} className="mt-2" />
      </div>
    </li>
  )
}
