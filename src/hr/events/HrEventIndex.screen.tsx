/*
 * Lists the company's events a page at a time, split into coming and past ones. The filters that
 * came with the page go into `useServerList`, and the tabs, the search box and the kind selector
 * all read and change that one `list`, so they can't disagree. The rows themselves come straight
 * from `eventos.data`; nothing is filtered or sorted here. Each row joins the day tile, the badges
 * and, unless the past tab is open, the sign-up button.
 */
import { Head, Link } from '@inertiajs/react'
import { CalendarDays, MapPin } from 'lucide-react'
import { DayTile } from '@/hr/events/DayTile'
import { EventKindBadge, EventModalityBadge } from '@/hr/events/EventBadges'
import { EventSignUp } from '@/hr/events/EventSignUp'
import { EVENT_KINDS, type ShownEvent } from '@/hr/model/events'
import { counted } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'

type HrEventIndexProps = { eventos: PaginatedData<ShownEvent>; filters: Filters }

/**
 * Made once when the module loads, from the same table that types the events: each key becomes the
 * option's `value`, and its `label` the text.
 */
const KINDS = Object.entries(EVENT_KINDS).map(([value, { label }]) => ({ value, label }))

export default function HrEventIndex({ eventos, filters }: HrEventIndexProps) {
  // `only` names the two props this page takes, the rows and the filters they answer to. A new
  // prop that changes with the filters has to be added here too.
  const list = useServerList(route('rrhh.eventos.index'), filters, { only: ['eventos', 'filters'] })
  // Anything but 'pasados', a missing value included, counts as the coming events.
  const isPast = list.value('cuando') === 'pasados'
  // Kept apart from `isPast` because an empty list needs different words. With 'pasados' alone the
  // text is 'No hay eventos anteriores'; with a search or a kind as well it is 'Ningún evento
  // coincide'; with none of them the list counts as unfiltered.
  const isSearched = Boolean(list.value('search') || list.value('tipo'))
  return (
    <AppLayout
      header={
        <PageHeader
          title="Eventos"
          subtitle="Actividades y reuniones de la empresa"
          icon={<CalendarDays />}
          tabs={{
            value: isPast ? 'pasados' : '',
            // The first tab's value is the empty string, so going back to it chooses `cuando: ''`.
            onChange: cuando => list.choose({ cuando }),
            items: [
              { value: '', label: 'Próximos' },
              { value: 'pasados', label: 'Anteriores' },
            ],
          }}
        />
      }
    >
      <Head title="Eventos - RRHH" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar eventos..." />
        <SelectFilter list={list} name="tipo" all="Todos los tipos" options={KINDS} />
      </ListFilters>
      {eventos.data.length === 0 ? (
        <div className="card">
          <EmptyList
            icon={CalendarDays}
            isFiltered={isPast || isSearched}
            notFound={isSearched ? 'Ningún evento coincide' : 'No hay eventos anteriores'}
            none="No hay eventos programados"
            purpose="Reuniones, celebraciones y feriados, a la vista de todos."
          />
        </div>
      ) : (
        <ul className="card divide-y divide-border">
          {eventos.data.map(event => (
            <li key={event.id} className="flex flex-wrap items-center gap-x-4 gap-y-2 p-4">
              <DayTile start={event.fecha_inicio} color={event.color} />
              <div className="min-w-0 flex-1">
                <Link
                  href={route('rrhh.eventos.show', event.id)}
                  className="wrap-anywhere font-semibold hover:underline"
                >
                  {event.titulo}
                </Link>
                <p className="flex flex-wrap items-center gap-x-3 text-muted-foreground">
                  <span>{event.todo_el_dia ? 'Todo el día' : event.fecha_inicio_formateada}</span>
                  {event.ubicacion && (
                    <span className="flex min-w-0 items-center gap-1">
                      <MapPin className="size-3.5 shrink-0" aria-hidden />
                      <span className="truncate">{event.ubicacion}</span>
                    </span>
                  )}
                  {event.confirmados > 0 && <span>{counted(event.confirmados, 'confirmado')}</span>}
                </p>
              </div>
              <span className="flex flex-wrap items-center gap-1.5 max-phone:w-full">
                <EventKindBadge tipo={event.tipo} />
                <EventModalityBadge modalidad={event.modalidad} />
                {!isPast && <EventSignUp event={event} />}
              </span>
            </li>
          ))}
        </ul>
      )}
      <Pagination data={eventos} />
    </AppLayout>
  )
}
