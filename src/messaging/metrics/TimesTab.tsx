/*
 * Shows how long people waited for a first answer, overall and day by day, and how many answers
 * each agent gave. The overall times come already formatted in the metrics, while the trend is
 * passed in separately, converted to minutes by `frtTrend`.
 */
import type { FrtTrendDay } from '@/messaging/metrics/figures'
import { RankedBarList } from '@/messaging/metrics/RankedBarList'
import { StatCell } from '@/messaging/metrics/StatCell'
import type { ChannelMetrics } from '@/messaging/model/channelMetrics'
import { Card } from '@/ui/Card'
import { SeriesChart } from '@/ui/SeriesChart'

type TimesTabProps = { metrics: ChannelMetrics; frtTrendData: FrtTrendDay[] }

export function TimesTab({ metrics, frtTrendData }: TimesTabProps) {
  // Either part may be absent. Median and average then read "N/A", the samples 0, and the agents'
  // list says it has no data.
  const { humano, por_agente } = metrics.tiempos_respuesta ?? {}
  // Days and both lines are drawn from the same array, so a value's place always matches its date.
  // Filtering one of them alone would shift it against the others.
  return (
    <>
      <Card title="Tiempo hasta la primera respuesta" className="grid grid-cols-3 gap-4">
        <StatCell label="Mediana" value={humano?.mediana_formateada} highlight />
        <StatCell label="Promedio" value={humano?.promedio_formateado} semantic="info" />
        <StatCell label="Muestras" value={humano?.total_muestras ?? 0} isNumber />
      </Card>
      <Card title="Tendencia diaria">
        <SeriesChart
          kind="lines"
          label="Minutos hasta la primera respuesta"
          empty="Nadie respondió una conversación en este periodo."
          format={minutes => `${minutes} min`}
          categories={frtTrendData.map(({ fecha }) => fecha)}
          series={[
            { label: 'Promedio', tone: 'info', values: frtTrendData.map(({ promedio }) => promedio) },
            { label: 'Mediana', tone: 'warning', values: frtTrendData.map(({ mediana }) => mediana) },
          ]}
        />
      </Card>
      <Card title="Agentes">
        <RankedBarList label="Respuestas por agente" datos={por_agente} />
      </Card>
    </>
  )
}
