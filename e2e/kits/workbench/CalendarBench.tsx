/*
 * Shows the calendar twice over the same made-up visits: once for bookings that are only opened,
 * and once with adding and moving. The dates are fixed around 7 October 2026, the day both open
 * on, so the picture doesn't depend on today. Callbacks write what they received into an `output`,
 * and a move changes the visits only after a short wait and a check.
 */
import { useState } from 'react'
import type { Tone } from '@/ui/Badge'
import { Calendar } from '@/ui/Calendar'
import type { CalendarEvent } from '@/ui/calendar/events'

const TONES: Tone[] = ['info', 'success', 'warning', 'error', 'neutral', 'primary']

/**
 * The first five try the special cases: no end, whole days, a night across midnight and a locked
 * one. The 40 others are calculated, with ids from 10 on to stay clear of those. Index 30 gives id
 * 40, "Visita 31", at 2026-10-03T11:00; the padding keeps day and hour at two digits, as the date
 * format requires.
 */
const VISITS: CalendarEvent[] = [
  { id: 1, title: 'Cambio de terminal', start: '2026-10-07T09:00', end: '2026-10-07T10:30', tone: 'info' },
  { id: 2, title: 'Instalación en Providencia', start: '2026-10-07T11:00', tone: 'success' },
  { id: 3, title: 'Capacitación', start: '2026-10-08', end: '2026-10-09', tone: 'warning' },
  { id: 4, title: 'Turno de noche', start: '2026-10-09T22:00', end: '2026-10-10T06:00', tone: 'error' },
  { id: 5, title: 'Feriado', start: '2026-10-12', tone: 'neutral', locked: true },
  ...Array.from({ length: 40 }, (_, index) => ({
    id: index + 10,
    title: `Visita ${index + 1}`,
    start: `2026-10-${String((index % 28) + 1).padStart(2, '0')}T${String(8 + (index % 9)).padStart(2, '0')}:00`,
    tone: TONES[index % 6],
  })),
]

/** Bookings that are read, in a month on phones too. */
export function BookingsBench() {
  const [news, setNews] = useState('')
  // How many extra bookings the buttons add, to see the calendar under load. Their ids contain
  // this number, so another amount brings entirely new events.
  const [count, setCount] = useState(0)
  const range = { start: '2026-10-05', end: '2026-10-23' }
  return (
    <>
      <output className="block min-h-6">{news}</output>
      {[150, 500, 1500].map(many => (
        <button key={many} type="button" onClick={() => setCount(many)}>
          {many}
        </button>
      ))}
      <Calendar
        label="Agendamientos"
        day="2026-10-07"
        views={['month', 'week', 'day']}
        onPhones="month"
        height="content"
        most={2}
        hours={{ from: '07:00', to: '20:00' }}
        workingHours={{ days: [1, 2, 3, 4, 5], from: '09:00', to: '18:00' }}
        events={[
          { id: 'proyecto', title: '📌 Renovación de equipos', ...range, tone: 'info', isBand: true },
          ...VISITS.map(({ locked, ...visit }, index) => ({
            ...visit,
            color: index % 3 ? undefined : '#eab308',
            dashed: index % 4 === 0,
            detail: index % 2 ? '09:00 - 11:00' : undefined,
          })),
          ...Array.from({ length: count }, (_, index) => ({
            id: `${count}-${index}`,
            title: `Retiro ${index + 1}`,
            start: `2026-10-${String((index % 31) + 1).padStart(2, '0')}T10:00`,
            detail: '10:00 - 12:00',
          })),
        ]}
        onOpen={visit => setNews(`Abierta: ${visit.title}`)}
        onRange={({ from, to }) => setNews(`${from} a ${to}`)}
      />
    </>
  )
}

/** Answers like a server. Visits can't be moved to Sundays. */
export function CalendarBench() {
  const [visits, setVisits] = useState(VISITS)
  const [news, setNews] = useState('')
  return (
    <>
      <output className="block min-h-6">{news}</output>
      <Calendar
        label="Visitas"
        day="2026-10-07"
        view={new URLSearchParams(location.search).get('view') === 'week' ? 'week' : 'month'}
        events={visits}
        onOpen={visit => setNews(`Abierta: ${visit.title}`)}
        onAdd={start => setNews(`Nueva: ${start}`)}
        onRange={({ from, to }) => setNews(`${from} a ${to}`)}
        onMove={async (visit, span) => {
          await new Promise(resolve => setTimeout(resolve, 50))
          // Reported before the check, so a refused move shows its dates as well.
          setNews(`${visit.title}: ${span.start} a ${span.end}`)
          // Noon without a zone is read as local time. A bare date would be read as midnight UTC,
          // which west of Greenwich is still the day before: Sunday 2026-10-11 would pass as a
          // Saturday.
          if (new Date(`${span.start.slice(0, 10)}T12:00`).getDay() === 0) return false
          // Only the moved visit gets the new start and end; returning nothing afterwards lets the
          // move stand, unlike the `false` above.
          setVisits(visits => visits.map(other => (other.id === visit.id ? { ...other, ...span } : other)))
        }}
      />
    </>
  )
}
