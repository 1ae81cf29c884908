import { useMediaQuery } from '@/lib/useMediaQuery'
import { type AppointmentStats, colorOfProfessional } from '@/messaging/model/appointments'
import { Card } from '@/ui/Card'
import { type Colored, colorOf } from '@/ui/charts/colors'
import { inkOf } from '@/ui/ink'
import { MetricCard } from '@/ui/MetricCard'

type Counter = Exclude<keyof AppointmentStats, 'por_profesional'>

const COUNTERS: [key: Counter, label: string, look?: Colored][] = [
  ['total', 'Total'],
  ['pendientes', 'Pendientes', { tone: 'warning' }],
  ['confirmadas', 'Confirmadas', { tone: 'success' }],
  // As in its badge: another green than that of the confirmed ones.
  ['completadas', 'Completadas', { color: '#059669' }],
  ['canceladas', 'Canceladas', { tone: 'error' }],
  ['no_asistieron', 'No asistió', { tone: 'neutral' }],
]
const GRID = 'grid grid-cols-2 gap-3 phone:grid-cols-3 xl:grid-cols-6'

type AppointmentStatsCardsProps = { estadisticas?: AppointmentStats | null; loading?: boolean }

/** How many appointments are on show, by state and by professional. */
export function AppointmentStatsCards({ estadisticas, loading = false }: AppointmentStatsCardsProps) {
  const isPhone = useMediaQuery('(width < 48rem)')
  if (loading)
    return (
      <div className={GRID} aria-busy>
        {COUNTERS.map(([key]) => (
          <div key={key} className="card h-23 animate-pulse bg-muted max-phone:h-10" />
        ))}
      </div>
    )
  const shares = estadisticas?.por_profesional ?? []
  return (
    <>
      <div className={GRID}>
        {COUNTERS.map(([key, label, look]) => {
          const count = estadisticas?.[key] ?? 0
          if (!isPhone) return <MetricCard key={key} title={label} value={count} {...look} />
          // The day's appointments come first there.
          return (
            <p key={key} className="card flex h-10 items-center justify-between px-3 text-muted-foreground">
              {label}
              <b
                className="font-semibold text-foreground text-lg tabular-nums"
                style={look && { color: inkOf(colorOf(look, 0)) }}
              >
                {count}
              </b>
            </p>
          )
        })}
      </div>
      {!isPhone && shares.length > 0 && (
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
      )}
    </>
  )
}

export const ColorDot = ({ color }: { color: string }) => (
  <span className="size-2.5 shrink-0 rounded-full" style={{ background: color }} aria-hidden />
)
