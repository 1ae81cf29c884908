/*
 * Gives the overall picture of a channel: a grid of summary cards, then charts by day, hour and
 * kind of message, then badges for conversation states. `GeneralTab` prepares the lists from the
 * metrics and leaves out the card of a list that is empty, while `Summary` is drawn in any case
 * and fills gaps with zeros or a short text. Ordering and the peak hour come from the helpers in
 * `figures`, labels and icons from the two vocabularies. Nothing is fetched or remembered here, so
 * each render depends on the metrics passed in alone.
 */
import {
  CircleCheck,
  CirclePlus,
  Clock,
  Flame,
  Inbox,
  LayoutTemplate,
  MessageCircle,
  MessageSquare,
  MessagesSquare,
  Send,
  ThumbsDown,
  ThumbsUp,
  TrendingUp,
  Users,
} from 'lucide-react'
import { counted, formatNumber } from '@/lib/format'
import { fmt, kindsOf, monthAndDay, peakHour } from '@/messaging/metrics/figures'
import { messageKinds } from '@/messaging/metrics/messageKinds'
import type { ChannelMetrics } from '@/messaging/model/channelMetrics'
import { conversationStates } from '@/messaging/model/conversationStates'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { MetricCard } from '@/ui/MetricCard'
import { RingChart } from '@/ui/RingChart'
import { SeriesChart } from '@/ui/SeriesChart'

/**
 * In percent, and itself still good: 90 gets the thumb up and the success tone, 89.9 the thumb
 * down and the error tone.
 */
const GOOD_RATE = 90

export function GeneralTab({ metrics }: { metrics: ChannelMetrics }) {
  // An absent list becomes an empty one, which hides its card. The place in `hours` is the hour
  // itself: the fourth entry is labelled "3:00". The list therefore has to start at midnight and
  // have no gaps, and `peakHour` counts on the same.
  const { mensajes_por_dia: days = [], actividad_por_hora: hours = [] } = metrics
  // Already sorted with the largest count first, so the ring's slices are handed over in that
  // order.
  const kinds = kindsOf(metrics)
  // Unlike the kinds, states keep the order in which the payload's object lists them.
  const states = Object.entries(metrics.conversaciones_por_estado ?? {})
  return (
    <>
      <Summary metrics={metrics} />
      {days.length > 0 && (
        <Card title="Volumen de Mensajes por Día">
          <p className="mb-3 text-muted-foreground">Mensajes recibidos vs enviados en el periodo</p>
          <SeriesChart
            kind="areas"
            label="Volumen de Mensajes por Día"
            empty="No hubo mensajes en este periodo."
            height={300}
            categories={days.map(({ fecha }) => monthAndDay(fecha))}
            series={[
              { label: 'Recibidos', tone: 'info', values: days.map(({ recibidos }) => recibidos) },
              { label: 'Enviados', tone: 'success', values: days.map(({ enviados }) => enviados) },
            ]}
          />
        </Card>
      )}
      <div className="grid gap-4 lg:grid-cols-2">
        {hours.length > 0 && (
          <Card title="Actividad por Hora del Día">
            <SeriesChart
              kind="bars"
              label="Actividad por Hora del Día"
              empty="No hubo mensajes en este periodo."
              height={240}
              labelEvery={3}
              categories={hours.map((_, hour) => `${hour}:00`)}
              series={[{ label: 'Mensajes', values: hours }]}
            />
          </Card>
        )}
        {kinds.length > 0 && (
          <Card title="Mensajes por Tipo">
            <RingChart
              label="Mensajes por Tipo"
              empty="No hubo mensajes en este periodo."
              legend="figures"
              slices={kinds.map(({ name, value }) => {
                // The vocabulary's icon is optional in a term, so a slice without one falls back
                // to a plain message bubble.
                const { label, icon = <MessageCircle /> } = messageKinds.term(name)
                return { label, value, icon }
              })}
            />
          </Card>
        )}
      </div>
      {states.length > 0 && (
        <Card title="Conversaciones por Estado" className="flex flex-wrap gap-2">
          {states.map(([state, count]) => {
            // `stateTerm` and its set are constants declared further down. That works because this
            // runs at render time, when the module has been evaluated to its end; a call at the
            // top level up here would throw.
            const { label, tone, icon } = stateTerm(state)
            return (
              <Badge key={state} tone={tone} icon={icon}>
                {label}: {formatNumber(count)}
              </Badge>
            )
          })}
        </Card>
      )}
    </>
  )
}

/**
 * Widened to `Set<string>` so that `has` accepts whatever state name the payload carries, not just
 * the names known to the type.
 */
const KNOWN_STATES = new Set<string>(conversationStates.values)

/** The inbox takes a state that it doesn't know for an open one; here it is counted under its own name. */
const stateTerm = (state: string) =>
  KNOWN_STATES.has(state)
    ? conversationStates.term(state)
    : { label: state, tone: 'neutral' as const, icon: undefined }

/**
 * Message counts go through `fmt` and are shortened, 12345 to "12.3K", whereas conversation and
 * agent counts are printed in full. A missing count shows as 0 either way, so a card never stands
 * blank.
 */
function Summary({ metrics }: { metrics: ChannelMetrics }) {
  const { resumen = {}, tiempos_respuesta } = metrics
  // Absent when the payload has no response times. The median then reads "Sin datos" and the
  // sample count is 0; an empty formatted median gives the same text, because the fallback uses
  // `||`.
  const times = tiempos_respuesta?.humano
  // Undefined when there are no hours at all, hence the "N/A" on its card. With hours of 1, 9 and
  // 9 the card says "1:00" and counts 9 messages, as the earlier of equals wins.
  const peak = peakHour(metrics)
  // A missing rate counts as 0 and so falls below `GOOD_RATE`.
  const rate = resumen.tasa_respuesta ?? 0
  // This decides the text under the rate, while icon and tone follow the rate alone. A rate of 95
  // with 3 unanswered is thus shown in the success tone with "3 sin responder".
  const unanswered = resumen.conversaciones_sin_respuesta ?? 0
  const isGood = rate >= GOOD_RATE
  return (
    <div className="grid grid-cols-4 gap-4 max-lg:grid-cols-2 max-phone:gap-2">
      <MetricCard
        icon={<MessagesSquare />}
        title="Total Mensajes"
        value={fmt(resumen.total_mensajes)}
        description="En el periodo seleccionado"
      />
      <MetricCard
        icon={<Send />}
        title="Enviados"
        value={fmt(resumen.mensajes_enviados)}
        description="Mensajes salientes"
        tone="success"
      />
      <MetricCard
        icon={<Inbox />}
        title="Recibidos"
        value={fmt(resumen.mensajes_recibidos)}
        description="Mensajes entrantes"
      />
      <MetricCard
        icon={<LayoutTemplate />}
        title="Templates"
        value={fmt(resumen.mensajes_templates)}
        description="Plantillas enviadas"
      />
      <MetricCard
        icon={<CirclePlus />}
        title="Conv. Nuevas"
        value={resumen.conversaciones_nuevas ?? 0}
        description="Creadas en el periodo"
      />
      <MetricCard
        icon={<CircleCheck />}
        title="Conv. Cerradas"
        value={resumen.conversaciones_cerradas ?? 0}
        description="Finalizadas"
        tone="success"
      />
      <MetricCard
        icon={<MessageSquare />}
        title="Conv. Activas"
        value={resumen.conversaciones_activas ?? 0}
        description="Abiertas o en proceso"
        tone="warning"
      />
      <MetricCard
        icon={<Users />}
        title="Agentes Activos"
        value={resumen.agentes_activos ?? 0}
        description="Con actividad"
      />
      <MetricCard
        icon={<Clock />}
        title="Tiempo Resp. (Mediana)"
        value={times?.mediana_formateada || 'Sin datos'}
        description={counted(times?.total_muestras ?? 0, 'muestra')}
        tone="warning"
      />
      <MetricCard
        icon={isGood ? <ThumbsUp /> : <ThumbsDown />}
        title="Tasa de Respuesta"
        value={`${rate}%`}
        description={unanswered > 0 ? `${unanswered} sin responder` : 'Todas respondidas'}
        tone={isGood ? 'success' : 'error'}
      />
      <MetricCard
        icon={<TrendingUp />}
        title="Msgs por Conv."
        value={resumen.promedio_mensajes_por_conversacion ?? 0}
        description="Promedio de mensajes"
      />
      <MetricCard
        icon={<Flame />}
        title="Hora Pico"
        value={peak ? `${peak.hour}:00` : 'N/A'}
        description={peak ? counted(peak.count, 'mensaje') : 'Sin datos'}
        tone="warning"
      />
    </div>
  )
}
