/*
 * Puts the agenda page together: the filters, a card for each of the next seven days, the month
 * calendar and a dialog for one day. Tasks pass through `states.shown` before they are drawn, so
 * cards, calendar and dialog agree on their state. The cards read `tareasPorDia`, while the
 * calendar joins `tareas` with the Google events. A press on a day in the calendar starts a new
 * task, whereas the card of a day, or the sign that a cell has more, sets `openDay` and so opens
 * the dialog.
 */
import { Head, router } from '@inertiajs/react'
import { ListFilter, Plus } from 'lucide-react'
import { useState } from 'react'
import { AgendaCalendar } from '@/crm/agenda/AgendaCalendar'
import { AgendaFilters } from '@/crm/agenda/AgendaFilters'
import type { AgendaTask, GoogleEvent } from '@/crm/agenda/agenda'
import { type AgendaItem, itemOfEvent, itemsOfTask } from '@/crm/agenda/agendaItems'
import { DayCard } from '@/crm/agenda/DayCard'
import { DayDialog } from '@/crm/agenda/DayDialog'
import { useTaskStates } from '@/crm/agenda/useTaskStates'
import { dayOf, today } from '@/lib/format'
import { openTarget } from '@/lib/openTarget'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { AppLayout } from '@/shell/AppLayout'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Sheet } from '@/ui/Sheet'

type CrmAgendaProps = {
  tareas: AgendaTask[]
  /** The tasks of the coming days, by their date. */
  tareasPorDia: Record<string, AgendaTask[]>
  eventosGoogle?: GoogleEvent[]
  estados: Record<string, string>
  tiposTarea: Record<string, string>
  filters: Filters
}

/**
 * Days counted from today, which is 0. `DayCard` picks its look by this number.
 */
const COMING_DAYS = [0, 1, 2, 3, 4, 5, 6]

export default function CrmAgenda(props: CrmAgendaProps) {
  const { tareas, tareasPorDia, eventosGoogle = [], estados, tiposTarea, filters } = props
  const isPhone = useMediaQuery('(width < 48rem)')
  // The props to ask for again when the filters change. Google events and the words for states and
  // kinds are not among them, as the filters do not touch them.
  const list = useServerList(route('crm.agenda.index'), filters, {
    only: ['tareas', 'tareasPorDia', 'filters'],
  })
  const states = useTaskStates(tareasPorDia)
  // The day shown in the dialog, written like the keys of `tareasPorDia`; undefined while the
  // dialog is closed.
  const [openDay, setOpenDay] = useState<string>()
  const [filtering, setFiltering] = useState(false)

  // `flatMap` because one task may stand in the calendar as several items.
  const items = [...tareas.map(states.shown).flatMap(itemsOfTask), ...eventosGoogle.flatMap(itemOfEvent)]
  // A day without an entry gives an empty list, which the cards need. The dialog first checks
  // whether the day is a key of `tareasPorDia`; if not, as for a day outside the coming ones, it
  // takes the tasks from the calendar items of that day.
  const tasksOf = (day: string) => (tareasPorDia[day] ?? []).map(states.shown)
  // Goes by the day on which an item starts. The dialog uses it for the events, and for the tasks
  // of days that `tareasPorDia` does not have.
  const itemsOf = (day: string) => items.filter(({ startAt }) => dayOf(startAt) === day)
  // A task opens its own page and a Google event its link. An event without a link does nothing
  // when pressed.
  const open = (item: AgendaItem) => {
    if (item.task) router.visit(route('crm.agenda.show', item.id))
    else if (item.enlace) openTarget(item.enlace)
  }
  // Made once and placed in either the card or the sheet, depending on `isPhone`, so both work on
  // the same `list`.
  const filterPanel = <AgendaFilters list={list} states={estados} kinds={tiposTarea} disabled={states.busy} />

  return (
    <AppLayout
      header={
        <PageHeader
          title="Agenda"
          subtitle="Tareas y reuniones del equipo comercial"
          actions={[
            ...(isPhone
              ? [
                  {
                    label: 'Filtros',
                    icon: <ListFilter />,
                    variant: 'outline' as const,
                    onClick: () => setFiltering(true),
                    notification: list.isFiltered,
                  },
                ]
              : []),
            { label: 'Nueva Tarea', icon: <Plus />, href: route('crm.agenda.create') },
          ]}
        />
      }
    >
      <Head title="Agenda - CRM" />
      {!isPhone && (
        <Card
          title={
            <span className="flex items-center gap-2">
              <ListFilter className="size-4 text-muted-foreground" aria-hidden /> Filtros de Búsqueda
            </span>
          }
        >
          {filterPanel}
        </Card>
      )}
      <div className="grid items-start gap-4 *:min-w-0 xl:grid-cols-[minmax(0,1fr)_19rem]">
        <section
          aria-label="Próximos siete días"
          className="-mx-4 flex snap-x items-start gap-3 overflow-x-auto px-4 phone:order-2 phone:mx-0 phone:px-0 xl:grid"
        >
          {COMING_DAYS.map(distance => {
            const day = today(distance)
            return (
              <DayCard
                key={day}
                day={day}
                distance={distance}
                tasks={tasksOf(day)}
                disabled={states.busy}
                onChange={states.change}
                onOpen={() => setOpenDay(day)}
              />
            )
          })}
        </section>
        <AgendaCalendar
          items={items}
          onDay={day => router.visit(route('crm.agenda.create', { fecha: dayOf(day) }))}
          onItem={open}
          onMore={day => setOpenDay(dayOf(day))}
        />
      </div>
      {openDay && (
        <DayDialog
          day={openDay}
          tasks={
            openDay in tareasPorDia ? tasksOf(openDay) : itemsOf(openDay).flatMap(({ task }) => task ?? [])
          }
          events={itemsOf(openDay).filter(({ task }) => !task)}
          disabled={states.busy}
          onChange={states.change}
          onEvent={open}
          onClose={() => setOpenDay(undefined)}
        />
      )}
      {isPhone && (
        <Sheet open={filtering} onOpenChange={setFiltering} title="Filtros de Búsqueda">
          {filterPanel}
        </Sheet>
      )}
    </AppLayout>
  )
}
