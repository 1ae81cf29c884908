/*
 * Shows a scrolling row of six booking counts, each with its icon and colour. While loading it
 * draws grey blocks in the same row instead, and afterwards a count that did not come is shown as
 * zero. It only displays what it is given.
 */
import {
  CalendarCheck,
  CalendarDays,
  CheckCheck,
  CircleCheck,
  CircleX,
  Clock,
  type LucideIcon,
} from 'lucide-react'
import { formatNumber } from '@/lib/format'
import type { BookingStats } from '@/servicedesk/model/booking'

type BookingStatsCardsProps = { estadisticas?: BookingStats; loading: boolean }

/** One line, also on a phone: what people come for is the calendar below. */
const LINE = '-mx-4 flex gap-2 overflow-x-auto px-4 *:h-10 *:min-w-24 *:flex-[1_0_auto] phone:mx-0 phone:px-0'

/** The bookings of the days in sight, whatever the filters say. */
export function BookingStatsCards({ estadisticas = {}, loading }: BookingStatsCardsProps) {
  // Six blocks stand for the six figures below, in the same LINE layout, so the row keeps its
  // height when the numbers arrive. A figure added below needs a block here too.
  if (loading) {
    return (
      <div className={LINE} aria-hidden>
        {Array.from({ length: 6 }, (_, place) => (
          <div key={place} className="animate-pulse rounded-lg bg-muted" />
        ))}
      </div>
    )
  }
  const { total, pendientes, confirmadas, completadas, canceladas, por_tipo } = estadisticas
  // The order here is the order on screen, and the label doubles as the React key, so labels have
  // to differ. por_tipo may be absent, hence the optional access; the missing value then turns
  // into 0 when it is drawn.
  const figures: [label: string, value: number | undefined, icon: LucideIcon, ink: string][] = [
    ['Total', total, CalendarDays, 'text-info-ink'],
    ['Pendientes', pendientes, Clock, 'text-warning-ink'],
    ['Confirmadas', confirmadas, CircleCheck, 'text-success-ink'],
    ['Completadas', completadas, CheckCheck, 'text-success-ink'],
    ['Canceladas', canceladas, CircleX, 'text-error-ink'],
    ['Fecha Fija', por_tipo?.fecha_fija, CalendarCheck, 'text-primary-ink'],
  ]
  return (
    <dl className={LINE}>
      {figures.map(([label, value, Icon, ink]) => (
        <div key={label} className="card flex items-center gap-2 px-3">
          <Icon className={`size-4 ${ink}`} aria-hidden />
          <dt className="mr-auto whitespace-nowrap text-muted-foreground">{label}</dt>
          <dd className="font-semibold text-base tabular-nums">{formatNumber(value ?? 0)}</dd>
        </div>
      ))}
    </dl>
  )
}
