import { type AppointmentStats, colorOfProfessional } from '@/messaging/model/appointments'
import type { Tone } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { MetricCard } from '@/ui/MetricCard'

type Counter = Exclude<keyof AppointmentStats, 'por_profesional'>

const COUNTERS: [key: Counter, label: string, tone?: Tone][] = [
  ['total', 'Total'],
  ['pendientes', 'Pendientes', 'warning'],
  ['confirmadas', 'Confirmadas', 'success'],
  ['completadas', 'Completadas', 'info'],
  ['canceladas', 'Canceladas', 'error'],
  ['no_asistieron', 'No asistió', 'neutral'],
]
const GRID = 'grid grid-cols-2 gap-3 phone:grid-cols-3 xl:grid-cols-6'

type AppointmentStatsCardsProps = { estadisticas?: AppointmentStats | null; loading?: boolean }

/** How many appointments are on show, by state and by professional. */
export function AppointmentStatsCards({ estadisticas, loading = false }: AppointmentStatsCardsProps) {
  if (loading)
    return (
      <div className={GRID} aria-busy>
        {COUNTERS.map(([key]) => (
          <div key={key} className="card h-22 animate-pulse bg-muted" />
        ))}
      </div>
    )
  const shares = estadisticas?.por_profesional ?? []
  return (
    <>
      <div className={GRID}>
        {COUNTERS.map(([key, label, tone]) => (
          <MetricCard key={key} title={label} value={estadisticas?.[key] ?? 0} tone={tone} />
        ))}
      </div>
      {shares.length > 0 && (
        <div className="max-phone:hidden">
          <Card title="Citas por Profesional" className="flex flex-wrap gap-2">
            {shares.map(({ profesional, total }) => (
              <span
                key={profesional.id}
                className="flex items-center gap-2 rounded-md border border-border px-3 py-1.5"
              >
                <ColorDot color={colorOfProfessional(profesional)} />
                {profesional.nombre}
                <b className="tabular-nums">{total}</b>
              </span>
            ))}
          </Card>
        </div>
      )}
    </>
  )
}

export const ColorDot = ({ color }: { color: string }) => (
  <span className="size-2.5 shrink-0 rounded-full" style={{ background: color }} aria-hidden />
)
