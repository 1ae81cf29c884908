/*
 * Lists the tasks of one CRM record and opens a short form for another. OWNER_LINKS turns the kind
 * of record into both the address the list is read from and the name of the key a new task is
 * stored under. A created task goes through put into the list on display. Links into the agenda
 * appear only when the user holds the permission and the route is known.
 */
import { Link } from '@inertiajs/react'
import { CalendarDays, Clock, ExternalLink, Plus } from 'lucide-react'
import { useState } from 'react'
import { CardTitle } from '@/crm/activities/CardTitle'
import { KIND_LOOKS, shownKind, stateLook } from '@/crm/activities/taskLooks'
import { useRecordList } from '@/crm/activities/useRecordList'
import { type ActivityOwner, OWNER_LINKS } from '@/crm/model/activities'
import { type CrmTask, TASK_KINDS, taskPriorities, taskStates } from '@/crm/model/tasks'
import { dateAs } from '@/lib/dates'
import { toDate } from '@/lib/format'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Loading } from '@/ui/Loading'
import { Looked } from '@/ui/Looked'
import { onDemand } from '@/ui/onDemand'

const QuickTaskDialog = onDemand(() =>
  import('@/crm/activities/QuickTaskDialog').then(file => file.QuickTaskDialog),
)

type TareasCardProps = { entityType: ActivityOwner; entityId: number | string; className?: string }

/** The tasks planned around a company, a contact or a deal, with a short form for the next one. */
export function TareasCard(props: TareasCardProps) {
  // Another record means another key and so a fresh Tasks, which keeps an open form from staying
  // behind for the wrong record.
  return <Tasks key={`${props.entityType} ${props.entityId}`} {...props} />
}

/**
 * The most rows the card draws; the rest are left to the agenda.
 */
const IN_SIGHT = 5

function Tasks({ entityType, entityId, className }: TareasCardProps) {
  // The family is a part of the address, while field names the record's id in the new task, as in
  // { crm_deal_id: 3 }.
  const { family, field } = OWNER_LINKS[entityType]
  const { looked, put } = useRecordList<CrmTask>(`/crm/${family}/${entityId}/tareas`)
  const [planning, setPlanning] = useState(false)
  // The permission is tested first, and if it is lacking the value is false. Either way without a
  // page the "Ver todas" link is left out.
  const agenda = can(useUser(), 'ver crm agenda') && routeIfKnown('crm.agenda.index')

  // The number in the title counts all loaded tasks, not the rows drawn. With 8 tasks the title
  // says 8, five rows appear and the link reads "Ver todas (8)"; with exactly 5 there is no link.
  // Without access to the agenda the title's number is the only sign of the other three.
  return (
    <Card
      className={className}
      title={<CardTitle icon={<CalendarDays />} title="Tareas" count={looked.data?.length} />}
      action={
        <Button size="small" variant="outline" onClick={() => setPlanning(true)}>
          <Plus /> Nueva
        </Button>
      }
    >
      <Looked of={looked} placeholder={<Loading size="sm" />}>
        {tasks =>
          tasks.length === 0 ? (
            <p className="py-4 text-center text-muted-foreground">No hay tareas programadas</p>
          ) : (
            <>
              <ul aria-label="Tareas" className="flex flex-col gap-1">
                {tasks.slice(0, IN_SIGHT).map(task => (
                  <TaskRow key={task.id} task={task} />
                ))}
              </ul>
              {tasks.length > IN_SIGHT && agenda && (
                <Link
                  href={agenda}
                  className={buttonClass({ variant: 'ghost', size: 'small', className: 'mt-2 w-full' })}
                >
                  Ver todas ({tasks.length})
                </Link>
              )}
            </>
          )
        }
      </Looked>
      <QuickTaskDialog
        open={planning}
        onClose={() => setPlanning(false)}
        about={{ [field]: Number(entityId) }}
        onCreated={put}
      />
    </Card>
  )
}

/**
 * One task with its kind, state, day, hour and priority. Day and hour are left out when missing,
 * and so is the priority "media", so that only the unusual ones stand out.
 */
function TaskRow({ task }: { task: CrmTask }) {
  // The task's own tipo_tarea isn't used as a key directly. The result of shownKind indexes both
  // KIND_LOOKS and TASK_KINDS, so whatever it returns must exist in both.
  const kind = shownKind(task.tipo_tarea)
  const [KindIcon, kindLook] = KIND_LOOKS[kind]
  const [StateIcon, stateColor] = stateLook(task.estado)
  // Only the first ten characters count: "2025-05-05T00:00:00Z" becomes "2025-05-05", so a time or
  // zone behind the date has no say in the day shown. The hour is cut in the same way, "09:30:00"
  // to "09:30".
  const day = toDate(task.fecha_inicio?.slice(0, 10))
  // The hook is called as an argument of can, ahead of the &&, so it runs on every render as React
  // requires. Moving it behind a condition would break the order of hooks.
  const page = can(useUser(), 'ver crm agenda') && routeIfKnown('crm.agenda.show', [task.id])
  return (
    <li className="flex items-center gap-3 py-1">
      <span
        title={TASK_KINDS[kind].label}
        className={`flex size-8 shrink-0 items-center justify-center rounded-sm ${kindLook}`}
      >
        <KindIcon className="size-4" aria-hidden />
      </span>
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-1.5">
          <StateIcon className={`size-4 shrink-0 ${stateColor}`} aria-label={taskStates.label(task.estado)} />
          <span className="truncate font-medium">{task.titulo}</span>
        </p>
        <p className="flex flex-wrap items-center gap-x-2.5 gap-y-0.5 text-muted-foreground text-xs [&_svg]:size-3.5">
          {day && (
            <span className="inline-flex items-center gap-1">
              <CalendarDays aria-hidden /> {dateAs('05-may', day).replace('-', ' ')}
            </span>
          )}
          {task.hora_inicio && (
            <span className="inline-flex items-center gap-1">
              <Clock aria-hidden /> {task.hora_inicio.slice(0, 5)}
            </span>
          )}
          {task.prioridad && task.prioridad !== 'media' && (
            <Badge tone={taskPriorities.term(task.prioridad).tone}>
              {taskPriorities.label(task.prioridad)}
            </Badge>
          )}
        </p>
      </div>
      {page && (
        <Link
          href={page}
          aria-label={`Abrir ${task.titulo}`}
          className={buttonClass({ variant: 'ghost', size: 'icon' })}
        >
          <ExternalLink />
        </Link>
      )}
    </li>
  )
}
