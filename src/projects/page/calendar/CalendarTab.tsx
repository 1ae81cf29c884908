/*
 * Shows a project's tasks and milestones in a calendar, narrowed by kind and by state, and opens a
 * dialog with the facts of the event that is clicked. The events are derived from the page's props
 * and the two filters on each render, so reloaded data appears without any syncing.
 */
import { useState } from 'react'
import { formatDay } from '@/lib/format'
import { priorities } from '@/lib/priorities'
import {
  buildCalendarEvents,
  type KindFilter,
  type ProjectCalendarEvent,
} from '@/projects/model/calendarEvents'
import { milestoneStates, shownTaskStates, taskStates } from '@/projects/model/tasks'
import type { TabProps } from '@/projects/page/pageProps'
import { useCalendarPlace } from '@/shell/lists/useCalendarPlace'
import { Calendar } from '@/ui/Calendar'
import { Dialog } from '@/ui/Dialog'
import { Facts } from '@/ui/Facts'
import { NativeSelect } from '@/ui/Field'

/**
 * The values must be those of KindFilter: the select's handler casts them without a check.
 */
const KINDS = [
  { value: 'todos', label: 'Tareas e hitos' },
  { value: 'tareas', label: 'Solo tareas' },
  { value: 'hitos', label: 'Solo hitos' },
]

export function CalendarTab({ proyecto, tareas = [], hitos = [] }: TabProps) {
  const [kind, setKind] = useState<KindFilter>('todos')
  const [state, setState] = useState('todos')
  // Keeps the clicked event itself and not its id, so an open dialog goes on showing it as it was
  // when clicked, even if the events are rebuilt. Undefined means closed.
  const [open, setOpen] = useState<ProjectCalendarEvent>()
  const events = buildCalendarEvents(proyecto, tareas, hitos, kind, state)
  return (
    <div className="flex flex-col gap-3">
      <div className="flex flex-wrap gap-2 max-phone:grid max-phone:grid-cols-2">
        <NativeSelect
          aria-label="Qué se muestra"
          className="phone:w-auto"
          value={kind}
          options={KINDS}
          onChange={event => setKind(event.target.value as KindFilter)}
        />
        <NativeSelect
          aria-label="Estado"
          className="phone:w-auto"
          value={state}
          options={[{ value: 'todos', label: 'Todos los estados' }, ...taskStates.options]}
          onChange={event => setState(event.target.value)}
        />
      </div>
      <Calendar
        {...useCalendarPlace()}
        label={`Calendario de ${proyecto.nombre}`}
        events={events}
        views={['month', 'list']}
        onPhones="month"
        onOpen={setOpen}
      />
      <Dialog
        open={open !== undefined}
        onOpenChange={isOpen => isOpen || setOpen(undefined)}
        title={open?.title}
      >
        {open && <EventFacts event={open} />}
      </Dialog>
    </div>
  )
}

/**
 * Tasks and milestones share this list, so a row that does not suit the event's tipo gets false
 * instead of a value. Task states are read from shownTaskStates, which also knows en_revision.
 */
function EventFacts({ event }: { event: ProjectCalendarEvent }) {
  const { tipo, estado, start, end, prioridad, asignado, descripcion } = event
  // A range shows only when the end differs from the start: an event from the 3rd to the 5th gives
  // both days, one that starts and ends on the 3rd just one.
  return (
    <Facts
      facts={[
        ['Fecha', end && end !== start ? `${formatDay(start)} → ${formatDay(end)}` : formatDay(start)],
        [
          'Estado',
          tipo === 'tarea' ? shownTaskStates.label(estado) : tipo === 'hito' && milestoneStates.label(estado),
        ],
        ['Prioridad', tipo === 'tarea' && priorities.label(prioridad)],
        ['Asignado', tipo === 'tarea' && (asignado ?? 'Nadie')],
        ['Descripción', descripcion || false],
      ]}
    />
  )
}
