import { type ReactNode, useState } from 'react'
import { dayOf, toDate, today } from '@/lib/format'
import { useMediaQuery } from '@/lib/useMediaQuery'
import type { CalendarEvent, CalendarProps } from '@/ui/calendar/events'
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
  const [day, setDay] = useState(props.day)
  const Shown = isPhone ? PhoneCalendar : DeskCalendar
  return (
    <Shown
      {...props}
      day={day}
      onRange={range => {
        setDay(dayWithin(range))
        props.onRange?.(range)
      }}
    />
  )
}

/** Where somebody who turns the device goes on. */
function dayWithin({ from, to }: { from: string; to: string }): string {
  const now = today()
  const middle = dayOf(new Date((toDate(from)!.getTime() + toDate(to)!.getTime()) / 2))
  // A month is seen with days of its neighbours.
  const isOfNow = from <= now && now <= to && now.slice(0, 7) === middle.slice(0, 7)
  return isOfNow ? now : middle
}
