import { type ReactNode, useState } from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import type { CalendarEvent, CalendarPlace, CalendarProps } from '@/ui/calendar/events'
import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'

type AnyCalendar = <Event extends CalendarEvent>(props: CalendarProps<Event>) => ReactNode

const DeskCalendar = onDemand(
  () => import('@/ui/calendar/DeskCalendar').then(({ DeskCalendar }) => DeskCalendar),
  () => <Loading />,
) as AnyCalendar
const PhoneCalendar = onDemand(
  () => import('@/ui/calendar/PhoneCalendar').then(({ PhoneCalendar }) => PhoneCalendar),
  () => <Loading />,
) as AnyCalendar

/**
 * Month, week, day and list at desks, where events are dragged and stretched; on phones a week or a month in small, with
 * cards. `CalendarProps` lists what callers choose: views, hours, height; and each event its colour, edge and second line.
 *
 * ```tsx
 * <Calendar
 *   label="Visitas"
 *   events={visitas.map(({ id, titulo, inicio, fin }) => ({ id, title: titulo, start: inicio, end: fin, tone: 'info' }))}
 *   onRange={({ from, to }) => list.filter({ desde: from, hasta: to })}
 *   onOpen={({ id }) => router.visit(route('visitas.show', id))}
 *   onMove={({ id }, { start, end }) => save(id, start, end)}
 *   onAdd={start => setDraft({ inicio: start })}
 * />
 * ```
 *
 * `onMove` may answer with a promise; `false` or a failure puts the event back. No key moves an event, and phones
 * don't either: the form that `onOpen` shows needs its date.
 */
export function Calendar<Event extends CalendarEvent>(props: CalendarProps<Event>) {
  const isPhone = useMediaQuery('(width < 48rem)')
  // Whoever turns the device goes on where he was.
  const [place, setPlace] = useState<Partial<CalendarPlace>>({ view: props.view, day: props.day })
  const Shown = isPhone ? PhoneCalendar : DeskCalendar
  return (
    <Shown
      {...props}
      {...place}
      onPlace={next => {
        setPlace(now => ({ ...now, ...next }))
        props.onPlace?.(next)
      }}
    />
  )
}
