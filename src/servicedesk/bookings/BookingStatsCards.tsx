import { formatNumber } from '@/lib/format'
import type { BookingStats } from '@/servicedesk/model/booking'
import { MetricCard } from '@/ui/MetricCard'

type BookingStatsCardsProps = { estadisticas?: BookingStats; loading: boolean }

const GRID = 'grid grid-cols-2 gap-3 phone:grid-cols-3 xl:grid-cols-6'

/** The bookings of the days in sight, whatever the filters say. */
export function BookingStatsCards({ estadisticas = {}, loading }: BookingStatsCardsProps) {
  if (loading) {
    return (
      <div className={GRID} aria-hidden>
        {Array.from({ length: 6 }, (_, place) => (
          <div key={place} className="h-20 animate-pulse rounded-lg bg-muted" />
        ))}
      </div>
    )
  }
  const { total, pendientes, confirmadas, completadas, canceladas, por_tipo } = estadisticas
  const figure = (value: number | undefined) => formatNumber(value ?? 0)
  return (
    <div className={GRID}>
      <MetricCard title="Total" value={figure(total)} tone="info" />
      <MetricCard title="Pendientes" value={figure(pendientes)} tone="warning" />
      <MetricCard title="Confirmadas" value={figure(confirmadas)} tone="success" />
      <MetricCard title="Completadas" value={figure(completadas)} color="#10b981" />
      <MetricCard title="Canceladas" value={figure(canceladas)} tone="error" />
      <MetricCard title="Fecha Fija" value={figure(por_tipo?.fecha_fija)} tone="primary" />
    </div>
  )
}
