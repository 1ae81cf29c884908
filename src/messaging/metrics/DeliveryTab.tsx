/*
 * Shows what became of outgoing messages as four cards, a funnel of bars and a short glossary. It
 * reads nothing but the `entregas` part of the metrics and holds no state, so the tab follows
 * whatever its parent loaded last. `total_salientes` decides first whether there is anything to
 * show, then serves as the full length against which the bars are measured. The `tasa_*`
 * percentages are printed as they arrive; the share of pending messages is the one worked out
 * here.
 */
import { CheckCheck, CircleCheck, CircleX, Eye, Send } from 'lucide-react'
import { FunnelBar } from '@/messaging/metrics/FunnelBar'
import { fmt } from '@/messaging/metrics/figures'
import type { ChannelMetrics } from '@/messaging/model/channelMetrics'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'
import { MetricCard } from '@/ui/MetricCard'

/**
 * Pairs of a stage and its meaning. The stage is also the React key of its paragraph, so two
 * entries must not share one.
 */
const STAGES = [
  ['Enviados:', 'El servidor de WhatsApp aceptó el mensaje.'],
  ['Entregados:', 'El mensaje llegó al dispositivo del destinatario.'],
  ['Leídos:', 'El destinatario abrió y leyó el mensaje (checkmarks azules).'],
  ['Fallidos:', 'El mensaje no pudo ser entregado (número inválido, bloqueado, etc.).'],
]

/** What became of the company's messages. */
export function DeliveryTab({ metrics: { entregas } }: { metrics: ChannelMetrics }) {
  // One test covers both a missing `entregas` and a total of 0. Past it the total is known to be
  // non-zero, which the division for the pending share relies on.
  if (!entregas?.total_salientes) {
    return (
      <div className="card">
        <EmptyState
          icon={Send}
          title="No hay mensajes salientes en este periodo"
          description="Envía mensajes para ver métricas de entrega."
        />
      </div>
    )
  }
  // The total becomes `max` for the whole funnel, so bar lengths can be compared: with 200
  // outgoing, 150 delivered fill 75% of the track. The pending share is a string from `toFixed`: 5
  // of 200 gives "2.5".
  const { total_salientes: max, enviados, entregados, leidos, fallidos, pendientes } = entregas
  // With no failures the card stays and turns into good news, "Sin fallos" in the success tone,
  // while the failure bar drops out of the funnel. The pending bar likewise needs a count above 0.
  return (
    <>
      <div className="grid grid-cols-4 gap-4 max-lg:grid-cols-2 max-phone:gap-2">
        <MetricCard
          icon={<Send />}
          title="Enviados"
          value={fmt(enviados)}
          description={`${entregas.tasa_envio}% del total`}
        />
        <MetricCard
          icon={<CheckCheck />}
          title="Entregados"
          value={fmt(entregados)}
          description={`${entregas.tasa_entrega}% entregados`}
          tone="success"
        />
        <MetricCard
          icon={<Eye />}
          title="Leídos"
          value={fmt(leidos)}
          description={`${entregas.tasa_lectura}% leídos`}
        />
        <MetricCard
          icon={fallidos > 0 ? <CircleX /> : <CircleCheck />}
          title="Fallidos"
          value={fmt(fallidos)}
          description={fallidos > 0 ? `${entregas.tasa_fallo}% fallos` : 'Sin fallos'}
          tone={fallidos > 0 ? 'error' : 'success'}
        />
      </div>
      <Card title="Funnel de Entrega">
        <p className="mb-3 text-muted-foreground">Progresión desde envío hasta lectura</p>
        <ul className="flex flex-col gap-2">
          <FunnelBar label="Total Salientes" value={max} max={max} color="var(--color-muted-foreground)" />
          <FunnelBar
            label="Enviados"
            value={enviados}
            max={max}
            color="var(--color-info)"
            pct={entregas.tasa_envio}
          />
          <FunnelBar
            label="Entregados"
            value={entregados}
            max={max}
            color="var(--color-success)"
            pct={entregas.tasa_entrega}
          />
          <FunnelBar
            label="Leídos"
            value={leidos}
            max={max}
            color="var(--color-primary)"
            pct={entregas.tasa_lectura}
          />
          {fallidos > 0 && (
            <FunnelBar
              label="Fallidos"
              value={fallidos}
              max={max}
              color="var(--color-error)"
              pct={entregas.tasa_fallo}
              isBad
            />
          )}
          {pendientes > 0 && (
            <FunnelBar
              label="Pendientes"
              value={pendientes}
              max={max}
              color="var(--color-warning)"
              pct={((pendientes / max) * 100).toFixed(1)}
            />
          )}
        </ul>
      </Card>
      <Card className="flex flex-col gap-1">
        {STAGES.map(([stage, meaning]) => (
          <p key={stage} className="text-muted-foreground">
            <strong className="font-medium text-foreground">{stage}</strong> {meaning}
          </p>
        ))}
      </Card>
    </>
  )
}
