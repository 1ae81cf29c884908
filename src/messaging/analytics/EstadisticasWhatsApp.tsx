/*
 * Shows a day's use of the message limit as a badge, a bar and three figures. One level, worked
 * out from the percentage, sets the colours of badge and bar and decides which warning stands
 * below, if one does.
 */
import type { DailyUse } from '@/messaging/model/analytics'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { ProgressBar } from '@/ui/ProgressBar'

/** How much of the day's limit is used, with a warning before it is reached. */
export function EstadisticasWhatsApp({ estadisticas }: { estadisticas?: DailyUse | null }) {
  // Without figures there is no card at all, not an empty one.
  if (!estadisticas) return null
  // The percentage is taken as it comes, not worked out from the other figures.
  const { limite_diario, mensajes_enviados, mensajes_restantes, porcentaje_usado: used } = estadisticas
  // The higher bound has to be asked first, or 95 would stop at 'warning'. So 90 is 'error', 70
  // and 89 are 'warning', 69 is 'success'.
  const level = used >= 90 ? 'error' : used >= 70 ? 'warning' : 'success'
  const figures = [
    [mensajes_enviados, 'Enviados', 'text-info-ink'],
    [mensajes_restantes, 'Restantes', 'text-success-ink'],
    [limite_diario, 'Límite', ''],
  ] as const
  return (
    <Card
      title="Uso diario de mensajes WhatsApp"
      action={
        <Badge tone={level === 'success' ? 'primary' : level} className="shrink-0">
          {used}% usado
        </Badge>
      }
      className="flex flex-col gap-3"
    >
      <ProgressBar label="Uso del límite diario" value={used} tone={level} />
      <div className="grid grid-cols-3 text-center">
        {figures.map(([value, label, color]) => (
          <div key={label}>
            <p className={`font-semibold text-xl tabular-nums ${color}`}>{value}</p>
            <p className="text-muted-foreground text-xs">{label}</p>
          </div>
        ))}
      </div>
      {level === 'error' && (
        <p className="rounded-md bg-error-soft px-3 py-2 text-error-ink">
          ⚠️ Advertencia: Se ha alcanzado el {used}% del límite diario
        </p>
      )}
      {level === 'warning' && (
        <p className="rounded-md bg-warning-soft px-3 py-2 text-warning-ink">
          ⚡ Atención: Se ha usado el {used}% del límite diario
        </p>
      )}
    </Card>
  )
}
