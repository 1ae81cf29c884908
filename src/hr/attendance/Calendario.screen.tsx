/*
 * Shows a person's own attendance on a month or week calendar. The calendar reports the range it
 * displays, the range becomes an address, and the days that come back are reshaped into calendar
 * events. Opening an event looks up its full record by id in the same data and hands it to a
 * dialog. Nothing can be edited here: every event is locked.
 */
import { Head } from '@inertiajs/react'
import { addDays } from 'date-fns/addDays'
import { formatISO } from 'date-fns/formatISO'
import { CalendarDays } from 'lucide-react'
import { useState } from 'react'
import { type AttendanceDayRecord, formatLongDate } from '@/hr/model/attendance'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { toDate } from '@/lib/format'
import { useLookup } from '@/lib/useLookup'
import { AppLayout } from '@/shell/AppLayout'
import { useCalendarPlace } from '@/shell/lists/useCalendarPlace'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Badge, type Tone } from '@/ui/Badge'
import { Calendar } from '@/ui/Calendar'
import { Dialog } from '@/ui/Dialog'
import { Facts } from '@/ui/Facts'

/** A day as the calendar's address sends it, with times ready to show. */
type AttendanceCalendarEvent = {
  /**
   * Links a calendar event back to its record when a day is opened, so it has to be unique within
   * one answer.
   */
  id: number
  title: string
  start: string
  /**
   * Comes ready from the server and is passed on as the event's colour. The legend below is
   * written by hand, so its colours have to agree with what is sent.
   */
  backgroundColor: string
  extendedProps: Pick<
    AttendanceDayRecord,
    'hora_entrada' | 'hora_salida' | 'horas_trabajadas' | 'horas_extra' | 'minutos_atraso' | 'horario'
  > & { estado?: string | null }
}

const LEGEND = [
  ['bg-success', 'Presente'],
  ['bg-warning', 'Atraso'],
  ['bg-error', 'Ausente'],
  ['bg-info', 'Justificado'],
]
/**
 * States missing here, or a day without one, get a plain bordered badge in the dialog.
 */
const TONES: Record<string, Tone> = { presente: 'success', ausente: 'error', atraso: 'warning' }

/**
 * The end is the day after the last visible one, so that the last day is covered in full: a range
 * up to 2024-03-31 asks until 2024-04-01. Both days must be readable by toDate, as the assertions
 * take that for granted.
 */
function addressOf({ from, to }: { from: string; to: string }): string {
  // formatISO writes a UTC offset, which may hold a plus sign. URLSearchParams escapes it; pasted
  // in raw, it would be read as a space.
  const query = new URLSearchParams({
    start: formatISO(toDate(from)!),
    end: formatISO(addDays(toDate(to)!, 1)),
  })
  return `${route('mi-panel.mi-asistencia.calendario.eventos')}?${query}`
}

export default function MyAttendanceCalendar() {
  const { isMobile } = useDeviceDetection()
  // Undefined until the calendar first reports its range through onRange; until then the lookup
  // gets null instead of an address.
  const [range, setRange] = useState<{ from: string; to: string }>()
  const { data = [], error } = useLookup<AttendanceCalendarEvent[]>(range ? addressOf(range) : null, {
    keepsLast: true,
  })
  // Holds the whole record, not its id, so an open dialog keeps its content when the calendar's
  // data changes underneath.
  const [chosen, setChosen] = useState<AttendanceCalendarEvent>()
  // On a phone, a day with an entry at 08:02 and no exit or hours gets the title "08:02" and the
  // detail "08:02 - --:--, 0.0h". Elsewhere, or without an entry time, the title falls back to the
  // server's title, then the state, then an empty string, and there is no detail.
  const events = data.map(({ id, title, start, backgroundColor, extendedProps }) => {
    const { hora_entrada, hora_salida, horas_trabajadas, estado } = extendedProps
    return {
      id,
      // A phone's day has room for one time.
      title: (isMobile && hora_entrada) || title || estado || '',
      detail:
        isMobile && hora_entrada
          ? `${hora_entrada} - ${hora_salida || '--:--'}, ${horas_trabajadas || '0.0'}h`
          : null,
      start,
      color: backgroundColor,
      locked: true,
    }
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Calendario de Asistencia"
          subtitle="Visualiza tus marcaciones en el calendario"
          icon={<CalendarDays />}
          backHref={route('mi-panel.mi-asistencia.index')}
        />
      }
    >
      <Head title="Calendario - Mi Asistencia" />
      {error && <Alert tone="error">{error}</Alert>}
      <Calendar
        {...useCalendarPlace()}
        label="Mi asistencia"
        events={events}
        views={['month', 'week']}
        onPhones="month"
        opensDays
        wholeDays
        most={isMobile ? 2 : 4}
        height="content"
        onRange={setRange}
        onOpen={({ id }) => setChosen(data.find(event => event.id === id))}
      />
      <ul className="flex flex-wrap gap-x-5 gap-y-1" aria-label="Colores">
        {LEGEND.map(([colour, label]) => (
          <li key={label} className="flex items-center gap-1.5">
            <span className={`size-3 rounded-full ${colour}`} aria-hidden /> {label}
          </li>
        ))}
      </ul>
      {chosen && <DayDialog event={chosen} onClose={() => setChosen(undefined)} />}
    </AppLayout>
  )
}

/**
 * Mounted just while a day is chosen, which is why open is fixed to true and any change of it
 * means closing.
 */
function DayDialog({ event, onClose }: { event: AttendanceCalendarEvent; onClose: () => void }) {
  const { hora_entrada, hora_salida, horas_trabajadas, horas_extra, minutos_atraso, horario, estado } =
    event.extendedProps
  // A null or empty state has no tone, and its badge reads "N/A".
  const tone = estado ? TONES[estado] : undefined
  // Extra hours and lateness pass through Number because they may be missing or text. "1.5" shows
  // as "+1.5h", while "0.0", null and undefined all fail the comparison and give false.
  return (
    <Dialog
      open
      onOpenChange={onClose}
      title={
        <span className="flex items-center gap-2">
          <CalendarDays className="size-4" aria-hidden /> Detalle del Día
        </span>
      }
      description={<span className="first-letter:uppercase">{formatLongDate(event.start)}</span>}
    >
      <Facts
        facts={[
          ['Entrada', hora_entrada || '--:--'],
          ['Salida', hora_salida || '--:--'],
          ['Horas trabajadas', `${horas_trabajadas || '0.0'}h`],
          ['Horas extra', Number(horas_extra) > 0 && `+${horas_extra}h`],
          ['Atraso', Number(minutos_atraso) > 0 && `${minutos_atraso} min`],
          ['Horario', horario || false],
          [
            'Estado',
            <Badge key="estado" {...(tone ? { tone } : { look: 'border border-border' })}>
              {estado || 'N/A'}
            </Badge>,
          ],
        ]}
      />
    </Dialog>
  )
}
