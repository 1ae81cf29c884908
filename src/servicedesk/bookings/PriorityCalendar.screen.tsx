/*
 * Shows incidents in a calendar coloured by priority, with filters above and a short list of the
 * next visits below. The server sends the incidents already filtered; the page turns them into
 * calendar events and picks the coming ones from the same array. Pressing an event opens the
 * incident, if the user may see incidents, and pressing a day switches the calendar to that day.
 * View and day are held by useCalendarPlace, outside the calendar, so they outlast its remount.
 */
import { Head, Link, router } from '@inertiajs/react'
import { CalendarRange, Funnel, List, Plus } from 'lucide-react'
import { useState } from 'react'
import { formatDay, today } from '@/lib/format'
import { priorities } from '@/lib/priorities'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SelectFilter } from '@/shell/lists/ListFilters'
import { CALENDAR_PLACE, useCalendarPlace } from '@/shell/lists/useCalendarPlace'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Calendar } from '@/ui/Calendar'
import { Card } from '@/ui/Card'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The date and the hours are separate strings, and either hour may be missing. The functions below
 * join them and rely on fecha being written year first.
 */
type Item = {
  id: number
  numero: string
  comercio: string
  prioridad: string
  fecha: string
  hora_inicio?: string | null
  hora_fin?: string | null
}
type Choice = { value: string | number; label: string }
type PriorityCalendarPageProps = {
  incidentes: Item[]
  filters: Filters
  prioridades: Choice[]
  estados: Choice[]
  tecnicos: Choice[]
}

/**
 * Missing hours drop out together with the dash: 09:00 and 10:30 give '09:00 - 10:30', a start
 * alone gives '09:00', and neither gives an empty string.
 */
const hoursOf = ({ hora_inicio, hora_fin }: Item) => [hora_inicio, hora_fin].filter(Boolean).join(' - ')

/**
 * Without a start hour the event gets the bare date, such as '2024-05-03'; with 09:00 it starts at
 * '2024-05-03T09:00'. An end is set only when both hours are there, since an end without a start
 * hour would have nothing to be measured from. The detail leaves out empty parts, so no separator
 * is left hanging when there are no hours.
 */
const eventOf = (item: Item) => {
  const { id, comercio, prioridad, fecha, hora_inicio, hora_fin } = item
  return {
    id,
    title: comercio,
    start: hora_inicio ? `${fecha}T${hora_inicio}` : fecha,
    end: hora_inicio && hora_fin ? `${fecha}T${hora_fin}` : undefined,
    tone: priorities.term(prioridad).tone,
    detail: [priorities.label(prioridad), hoursOf(item)].filter(Boolean).join(' · '),
    locked: true,
  }
}

/**
 * The most rows the list of coming visits shows; the calendar itself still gets all the incidents.
 */
const COMING = 8

/** Open incidents on the day that was agreed with their merchant, the pressing ones in sight. */
export default function PriorityCalendarPage(props: PriorityCalendarPageProps) {
  const { incidentes, filters, prioridades, estados, tecnicos } = props
  const user = useUser()
  const list = useServerList(route('qpl.calendario.prioridades'), filters, {
    only: ['incidentes', 'filters'],
    looks: CALENDAR_PLACE,
  })
  const place = useCalendarPlace()
  // Counts the presses on a day and serves as the key of the calendar. A changed key makes React
  // throw the old calendar away and mount a new one.
  const [jumps, setJumps] = useState(0)
  // One permission decides the list button, the press on an event and the links below. Without it
  // an event does nothing when pressed, and the numbers are plain bold text.
  const seesIncidents = can(user, 'ver incidentes')
  const open = (id: number) => seesIncidents && router.visit(route('qpl.incidentes.show', id))
  const actions: PageHeaderAction[] = []
  if (seesIncidents)
    actions.push({ label: 'Lista', icon: <List />, href: route('qpl.incidentes.index'), variant: 'outline' })
  if (can(user, 'crear incidentes'))
    actions.push({ label: 'Nuevo incidente', icon: <Plus />, href: route('qpl.incidentes.create') })
  // Dates are compared as text, which is right only while fecha and today() share the
  // year-month-day form. Today's visits count as coming. The filter makes a new array, so the sort
  // does not disturb the incidentes prop. An incident without a start hour sorts as the date
  // followed by 'null', and letters come after digits, so it follows the timed ones of its day.
  // The cut comes last, so the earliest ones remain.
  const coming = incidentes
    .filter(({ fecha }) => fecha >= today())
    .sort((a, b) => `${a.fecha}${a.hora_inicio}`.localeCompare(`${b.fecha}${b.hora_inicio}`))
    .slice(0, COMING)
  return (
    <AppLayout
      header={
        <PageHeader
          title="Calendario por Prioridad"
          subtitle="Incidentes abiertos en su día"
          icon={<CalendarRange />}
          badge={incidentes.length}
          actions={actions}
        />
      }
    >
      <Head title="Calendario por Prioridad" />
      <Card
        title={
          <span className="flex items-center gap-2">
            <Funnel className="size-4 text-muted-foreground" aria-hidden /> Filtros
          </span>
        }
      >
        <ListFilters list={list}>
          <SelectFilter list={list} name="prioridad" all="Todas las prioridades" options={prioridades} />
          <SelectFilter list={list} name="estado" all="Todos los estados" options={estados} />
          <SelectFilter list={list} name="tecnico_qpl_id" all="Todos los técnicos" options={tecnicos} />
        </ListFilters>
      </Card>
      <Calendar
        {...place}
        // A press on a day opens it, as if the calendar had begun there.
        key={jumps}
        label="Incidentes por día"
        events={incidentes.map(eventOf)}
        views={['month', 'week', 'day']}
        onPhones="month"
        most={4}
        height="content"
        onOpen={({ id }) => open(Number(id))}
        onAdd={start => {
          // The start may carry an hour; the first ten characters are the day, so
          // '2024-05-03T10:00' becomes '2024-05-03'. The new key has to come along with the new
          // place, so that the calendar is mounted again on that day.
          place.onPlace({ view: 'day', day: start.slice(0, 10) })
          setJumps(jumps + 1)
        }}
      />
      {coming.length > 0 && (
        <Card title="Próximas visitas">
          <ul className="flex flex-col divide-y divide-border">
            {coming.map(item => (
              <li
                key={item.id}
                className="flex flex-wrap items-center gap-x-3 gap-y-1 py-2 first:pt-0 last:pb-0"
              >
                <StatusBadge of={priorities} value={item.prioridad} />
                <span className="min-w-0 flex-1 truncate max-phone:order-1 max-phone:basis-full">
                  {seesIncidents ? (
                    <Link
                      href={route('qpl.incidentes.show', item.id)}
                      className="font-medium hover:text-primary-ink"
                    >
                      {item.numero}
                    </Link>
                  ) : (
                    <b>{item.numero}</b>
                  )}{' '}
                  {item.comercio}
                </span>
                <span className="text-muted-foreground tabular-nums">
                  {formatDay(item.fecha)} {hoursOf(item)}
                </span>
              </li>
            ))}
          </ul>
        </Card>
      )}
    </AppLayout>
  )
}
