/*
 * Shows a portal user's coming activities as cards and all activities in a calendar, with a dialog
 * for the one that was opened. The cards come with the page, but the calendar's events are
 * fetched: the calendar reports its visible range, the range becomes part of an address, and the
 * answer goes back to the calendar as events. Picking an event stores it in `opened`, which fills
 * the dialog.
 */
import { Head } from '@inertiajs/react'
import { Calendar as CalendarIcon, Clock, MapPin } from 'lucide-react'
import { useState } from 'react'
import { dateAs } from '@/lib/dates'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { useLookup } from '@/lib/useLookup'
import { useCalendarPlace } from '@/shell/lists/useCalendarPlace'
import { FieldServicePortalLayout } from '@/shell/portal/FieldServicePortalLayout'
import { Alert } from '@/ui/Alert'
import { Badge, type Tone } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Calendar } from '@/ui/Calendar'
import { Dialog } from '@/ui/Dialog'
import { Facts } from '@/ui/Facts'

/**
 * An event as the calendar's address answers it. The names differ from `Upcoming`, with `title`
 * and `start` instead of `titulo` and `fecha_programada`, and `punto_servicio` is plain text here
 * but an object there, so the two can't stand in for each other.
 */
type PortalActivityEvent = {
  id: number | string
  title: string
  start: string
  end?: string | null
  estado: string
  prioridad: string
  tipo?: string | null
  punto_servicio?: string | null
  tecnico?: string | null
  descripcion?: string | null
}
/**
 * An activity as it comes with the page, for the cards above the calendar. It has no `estado`, so
 * the cards show only the priority.
 */
type Upcoming = {
  id: number | string
  titulo: string
  fecha_programada: string
  punto_servicio?: { nombre: string } | null
  prioridad: string
}

/**
 * States not listed, such as a newly added one, get `primary` from `toneOf`. The badge shows the
 * code itself, so an unknown state is still readable.
 */
const STATES: Record<string, Tone> = {
  en_progreso: 'warning',
  completada: 'success',
  cancelada: 'error',
  reprogramada: 'neutral',
  vencida: 'error',
}
/**
 * `media` has no entry and therefore gets `primary` too.
 */
const PRIORITIES: Record<string, Tone> = { baja: 'neutral', alta: 'warning', critica: 'error' }
const toneOf = (tones: Record<string, Tone>, value: string) => tones[value] ?? 'primary'

/**
 * The default covers a missing `proximas`, but not null. At most six cards are shown, in the order
 * given, and the section disappears when the list is empty.
 */
export default function Actividades({ proximas = [] }: { proximas?: Upcoming[] }) {
  // Used only for the calendar's `most`, 2 on a mobile device and 3 elsewhere; the view for phones
  // is set apart from it by `onPhones`.
  const { isMobile } = useDeviceDetection()
  // Null until the calendar reports its first range through `onRange`. Until then `useLookup` gets
  // null instead of an address, so the calendar has to be rendered even without events, or no
  // range would ever arrive.
  const [range, setRange] = useState<{ from: string; to: string } | null>(null)
  // Holds the whole event and not its id, so the dialog needs no second request and doesn't depend
  // on the event staying in the feed. Null means closed.
  const [opened, setOpened] = useState<PortalActivityEvent | null>(null)
  // The address carries both ends of the range, so another month or week gives another address.
  const feed = useLookup<PortalActivityEvent[]>(
    range && route('fieldservice.portal.actividades.eventos', { start: range.from, end: range.to }),
  )
  // What is no list counts as no answer.
  const events = Array.isArray(feed.data) ? feed.data : []
  // No data and no error means that the answer is still awaited, and no alert appears. An answer
  // such as `{}` is data but no list: the calendar stays empty and the alert offers to load again.
  const isBroken = feed.error !== undefined || (feed.data !== undefined && !Array.isArray(feed.data))
  return (
    <>
      <Head title="Actividades - Portal Field Service" />
      <header>
        <h1 className="flex items-center gap-2 font-semibold text-xl">
          <CalendarIcon className="size-5" aria-hidden /> Calendario de Actividades
        </h1>
        <p className="text-muted-foreground">
          Mantenciones programadas, inspecciones y actividades de servicio
        </p>
      </header>
      {proximas.length > 0 && (
        <section aria-label="Próximas actividades" className="flex flex-col gap-3">
          <h2 className="font-semibold">Próximas actividades</h2>
          <ul className="grid grid-cols-1 gap-3 sm:grid-cols-2 lg:grid-cols-3">
            {proximas.slice(0, 6).map(({ id, titulo, fecha_programada, punto_servicio, prioridad }) => (
              <li key={id} className="card flex items-start justify-between gap-2 p-3">
                <span className="min-w-0">
                  <b className="block truncate">{titulo}</b>
                  <span className="flex items-center gap-1.5 text-muted-foreground text-sm">
                    <Clock className="size-3.5 shrink-0" aria-hidden />{' '}
                    {dateAs('05-may, 14:30', fecha_programada)}
                  </span>
                  {punto_servicio?.nombre && (
                    <span className="flex items-center gap-1.5 text-muted-foreground text-sm">
                      <MapPin className="size-3.5 shrink-0" aria-hidden /> {punto_servicio.nombre}
                    </span>
                  )}
                </span>
                <Badge tone={toneOf(PRIORITIES, prioridad)} className="shrink-0">
                  {prioridad}
                </Badge>
              </li>
            ))}
          </ul>
        </section>
      )}
      {isBroken && (
        <Alert tone="error">
          <span className="flex flex-wrap items-center gap-3">
            No se pudieron cargar las actividades.
            <Button variant="outline" size="small" onClick={feed.reload}>
              Reintentar
            </Button>
          </span>
        </Alert>
      )}
      <Calendar
        {...useCalendarPlace()}
        label="Actividades"
        events={events}
        views={['month', 'week']}
        onPhones="month"
        most={isMobile ? 2 : 3}
        height="content"
        onRange={setRange}
        onOpen={setOpened}
      />
      <Dialog open={opened !== null} onOpenChange={() => setOpened(null)} title={opened?.title ?? ''}>
        {opened && (
          <div className="flex flex-col gap-3">
            <p className="flex flex-wrap gap-1.5">
              <Badge tone={toneOf(STATES, opened.estado)}>{opened.estado}</Badge>
              <Badge tone={toneOf(PRIORITIES, opened.prioridad)}>{opened.prioridad}</Badge>
              {opened.tipo && <Badge icon={null}>{opened.tipo}</Badge>}
            </p>
            <Facts
              facts={[
                ['Fecha', dateAs('lunes, 05 de mayo, 14:30', opened.start)],
                ['Punto de Servicio', opened.punto_servicio || false],
                ['Técnico Asignado', opened.tecnico || false],
                ['Descripción', opened.descripcion || false],
              ]}
            />
          </div>
        )}
      </Dialog>
    </>
  )
}
// Gives the page the portal's frame, which Inertia takes from this property.
Actividades.layout = FieldServicePortalLayout
