/*
 * Shows agreed visits in a calendar, with counts above, filters and a legend. The calendar reports
 * the days it displays, and that range builds the addresses from which events and counts are read;
 * before the first report nothing is asked. The filters go into the address of the events but not
 * into that of the counts. Pressing an event reads the full booking and opens it in a dialog, from
 * which both lookups can be refreshed.
 */
import { Head } from '@inertiajs/react'
import { CalendarDays, LoaderCircle, RefreshCw } from 'lucide-react'
import { useRef, useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { BookingDetailDialog } from '@/servicedesk/bookings/BookingDetailDialog'
import {
  BookingFilters,
  type BookingFilterValues,
  type Commune,
  type Named,
  type Technician,
} from '@/servicedesk/bookings/BookingFilters'
import { BookingStatsCards } from '@/servicedesk/bookings/BookingStatsCards'
import { read } from '@/servicedesk/bookings/bookingCalls'
import {
  BOOKING_COLOURS,
  type BookingEvent,
  type BookingStats,
  bookingStates,
  type VisitBooking,
} from '@/servicedesk/model/booking'
import { AppLayout } from '@/shell/AppLayout'
import { useCalendarPlace } from '@/shell/lists/useCalendarPlace'
import { useInAddress } from '@/shell/lists/useInAddress'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Calendar } from '@/ui/Calendar'
import { dayAfter } from '@/ui/calendar/events'
import { appToast } from '@/ui/toast'

type VisitBookingCalendarPageProps = {
  proveedores?: Named[]
  regiones?: Named[]
  comunas?: Commune[]
  tecnicos?: Technician[]
}

/**
 * The id joins booking and start, so one booking that appears on several days gives distinct
 * events: booking 12 on two days has two ids, both beginning with '12 '. The bare number travels
 * along as booking, which is what a press needs to read the record. The hours are shown only if
 * there is a start hour.
 */
const eventOf = ({ title, start, end, backgroundColor, classNames, extendedProps }: BookingEvent) => {
  const { reserva_id, hora_inicio, hora_fin } = extendedProps
  return {
    id: `${reserva_id} ${start}`,
    booking: reserva_id,
    title,
    start,
    end,
    color: backgroundColor ?? undefined,
    dashed: classNames?.includes('rango-dias'),
    detail: hora_inicio ? [hora_inicio, hora_fin].filter(Boolean).join(' - ') : undefined,
    locked: true,
  }
}

/**
 * Holds each filter with an empty value, and Required makes the compiler complain when a new
 * filter is left out. The new values are spread over it, so the empty object sent by the clear
 * button turns into five blank filters instead of missing ones.
 */
const ALL: Required<BookingFilterValues> = {
  id_proveedor: '',
  id_region: '',
  id_comuna: '',
  id_tecnico: '',
  estado: '',
}

/** The visits that were agreed with merchants. */
export default function VisitBookingCalendarPage(props: VisitBookingCalendarPageProps) {
  useNeverWaits()
  const { proveedores = [], regiones = [], comunas = [], tecnicos = [] } = props
  // Stays undefined until the calendar has called onRange. Both addresses depend on it, so the
  // calendar has to be rendered even while there are no events.
  const [range, setRange] = useState<{ from: string; to: string }>()
  const [filtros, choose] = useInAddress(ALL)
  const place = useCalendarPlace()
  // Closing only turns open to false and keeps the booking, so the dialog stays mounted with its
  // content. The opening number is its key: the next opening, even of the same booking, starts
  // with fresh state.
  const [shown, setShown] = useState<{ booking: VisitBooking; opening: number; open: boolean }>()
  // A ref and not state, because open has to see the newest number after its await; a state value
  // would be the one from the render in which the click happened.
  const lastClick = useRef(0)

  // Blank filters are dropped here, so the address carries only the ones that are set.
  const set = Object.entries(filtros).filter(([, value]) => value)
  // The calendar names the last day it shows, while the requests carry the day after it as their
  // end. For 1 to 31 May the end sent is 1 June. The two empty strings never reach an address,
  // since both are built only when there is a range.
  const [start, end] = range ? [range.from, dayAfter(range.to)] : ['', '']
  // A changed filter or range makes a different address, and with it a new lookup. URLSearchParams
  // escapes the values, so they can be passed as they are.
  const events = useAddress<{ eventos?: BookingEvent[] }>(
    range &&
      `${route('qpl.calendario.eventos')}?${new URLSearchParams([['start', start], ['end', end], ...set])}`,
  )
  // Takes the days but no filters, so choosing a filter leaves this address, and the figures, as
  // they were.
  const stats = useAddress<{ estadisticas?: BookingStats }>(
    range &&
      `${route('qpl.calendario.estadisticas')}?${new URLSearchParams({ fecha_inicio: start, fecha_fin: end })}`,
  )
  // Serves both the button and the dialog. A booking changed in the dialog may alter the counts as
  // well as the events, so the two are reloaded together.
  const refresh = () => {
    events.reload()
    stats.reload()
  }

  // A failed request is turned into undefined, so it ends in the same message as an answer without
  // a booking, and the promise that onOpen throws away does not reject.
  const open = async (id: number) => {
    const click = ++lastClick.current
    const answer = await read<{ reserva?: VisitBooking }>(route('qpl.calendario.retiros.show', id)).catch(
      () => undefined,
    )
    // Of two quick clicks the slower answer would put another visit under the hands of whoever decides.
    if (click !== lastClick.current) return
    // Comes after the check for a newer click, so the failure of an outdated request shows no
    // message.
    if (!answer?.reserva) return void appToast.error('No se pudo abrir la reserva')
    const booking = answer.reserva
    // Looks at the state of this moment, not of the click: a dialog that is open by now keeps its
    // booking, and the answer is dropped. Otherwise the click number becomes the key of the new
    // dialog.
    setShown(now => (now?.open ? now : { booking, opening: click, open: true }))
  }

  return (
    <AppLayout
      header={
        <div className="flex min-h-14 items-center gap-3 max-phone:min-h-13 max-phone:py-1.5">
          <CalendarDays className="on-navbar size-5 text-muted-foreground max-phone:hidden" aria-hidden />
          <div className="on-navbar mr-auto min-w-0">
            <h2 className="truncate font-semibold text-lg leading-6 max-phone:text-base">
              Calendario de Agendamientos
            </h2>
            <p className="truncate text-muted-foreground text-xs">
              Gestión visual de todas las visitas agendadas
            </p>
          </div>
          <Button
            variant="outline"
            className="max-phone:w-control max-phone:px-0"
            disabled={events.loading}
            onClick={refresh}
          >
            {events.loading ? <LoaderCircle className="animate-spin" /> : <RefreshCw />}
            <span className="max-phone:sr-only">Actualizar</span>
          </Button>
        </div>
      }
    >
      <Head title="Calendario de Agendamientos" />
      <BookingStatsCards
        estadisticas={stats.data?.estadisticas}
        loading={stats.slow || !(stats.data || stats.error)}
      />
      <BookingFilters
        {...{ filtros, proveedores, regiones, comunas, tecnicos }}
        setFiltros={next => choose({ ...ALL, ...next })}
      />
      {events.error && <Alert tone="error">{events.error}</Alert>}
      <section className="relative" aria-busy={events.loading}>
        <Calendar
          {...place}
          label="Visitas agendadas"
          events={(events.data?.eventos ?? []).map(eventOf)}
          views={['month', 'week', 'day']}
          onPhones="month"
          hours={{ from: '07:00', to: '20:00' }}
          workingHours={{ days: [1, 2, 3, 4, 5], from: '09:00', to: '18:00' }}
          wholeDays={false}
          most={4}
          height="content"
          onRange={setRange}
          onOpen={({ booking }) => void open(booking)}
        />
        {events.slow && (
          <div className="absolute inset-0 z-1 flex items-center justify-center rounded-lg bg-card/60">
            <LoaderCircle className="size-8 animate-spin text-primary" aria-hidden />
          </div>
        )}
      </section>
      <ul aria-label="Leyenda" className="flex flex-wrap justify-center gap-x-5 gap-y-2">
        {bookingStates.options.map(({ value, label }) => (
          <li key={value} className="flex items-center gap-1.5">
            <span
              className="flex size-4 items-center justify-center rounded-[3px] font-bold text-white text-xs leading-none"
              style={{ background: BOOKING_COLOURS[value] }}
              aria-hidden
            >
              {value === 'completada' && '✓'}
            </span>
            {label}
          </li>
        ))}
        <li className="flex items-center gap-1.5">
          <span
            className="size-4 rounded-[3px] border-2 border-purple-600 border-dashed bg-primary-soft dark:border-purple-400"
            aria-hidden
          />
          Rango de Días
        </li>
      </ul>
      {shown && (
        <BookingDetailDialog
          key={shown.opening}
          reserva={shown.booking}
          open={shown.open}
          onClose={() => setShown({ ...shown, open: false })}
          onActualizar={refresh}
          tecnicos={tecnicos}
        />
      )}
    </AppLayout>
  )
}

/**
 * The comma in the type parameter keeps TSX from reading it as a tag. No range gives undefined,
 * which is handed to the lookup as null; the reader counts on being run only when there is an
 * address. The signal is passed on so that a read can be aborted. The constant stands below the
 * component, which works because it is first used at render, after the module has loaded.
 */
const useAddress = <Data,>(url: string | undefined) =>
  useLookup<Data>(url ?? null, { keepsLast: true, read: signal => read<Data>(url!, signal) })
