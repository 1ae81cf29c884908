import { useState } from 'react'
import type { Tone } from '@/ui/Badge'
import { Calendar } from '@/ui/Calendar'
import type { CalendarEvent } from '@/ui/calendar/events'

const TONES: Tone[] = ['info', 'success', 'warning', 'error', 'neutral', 'primary']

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
          setNews(`${visit.title}: ${span.start} a ${span.end}`)
          if (new Date(`${span.start.slice(0, 10)}T12:00`).getDay() === 0) return false
          setVisits(visits => visits.map(other => (other.id === visit.id ? { ...other, ...span } : other)))
        }}
      />
    </>
  )
}
