/*
 * Sums up the calls of a period in eight cards, with two bar lists below, by hour and by day. Some
 * captions set two counts side by side, and others turn a count into its share of all calls
 * through one small helper. The contact rate and the mean duration arrive ready made and are not
 * recomputed from the counts. The component holds no state.
 */
import { BarList } from '@/servicedesk/dashboards/BarList'
import { FigureCard, Pair } from '@/servicedesk/dashboards/FigureCard'
import { count, share } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'

/**
 * The counts of busy, unanswered and recorded calls are all measured against `total_llamadas`. The
 * two counts of destinations are about phone numbers instead, and are not set against that total.
 */
type CallSummary = {
  total_llamadas: number
  salientes: number
  entrantes: number
  contestadas: number
  tasa_contacto: number
  ocupado: number
  sin_respuesta: number
  /**
   * Text already formatted for reading. It goes to the card untouched, so no unit is added here.
   */
  avg_duracion_efectiva: string
  con_grabacion: number
  destinos_unicos: number
  destinos_contactados: number
  /**
   * The hour may be a number or a string, so it is made a string before padding: 9 becomes "09:00"
   * and "14" stays "14:00".
   */
  por_hora?: { hora: number | string; total: number }[]
  /**
   * The label drops the first five characters of `fecha`, which takes a YYYY-MM-DD date down to
   * MM-DD. A row without a date keeps its bar, under an empty label.
   */
  diario?: { fecha?: string; total: number }[]
}

export function LlamadasResumenTab({ data }: { data: CallSummary }) {
  const { total_llamadas: total, contestadas, ocupado, sin_respuesta, con_grabacion, tasa_contacto } = data
  // Closes over the total of the whole period: 45 busy calls out of 180 read as a share of 25
  // percent. The `total` in the two row mappers further down is another variable, the count of one
  // hour or one day, and hides this one there.
  const part = (value: number) => `${share(value, total)}% del total`
  return (
    <>
      <Kpis
        perRow={4}
        cards={[
          {
            titulo: 'Total Llamadas',
            valor: total,
            subtitulo: `${count(data.salientes)} salientes · ${count(data.entrantes)} entrantes`,
            color: 'blue',
            leyenda: 'Total de llamadas realizadas y recibidas en el periodo',
          },
          {
            titulo: 'Contestadas',
            valor: contestadas,
            subtitulo: `Tasa: ${tasa_contacto}%`,
            color: 'green',
            leyenda: 'Llamadas con disposition ANSWERED',
          },
          {
            titulo: 'Ocupado',
            valor: ocupado,
            subtitulo: part(ocupado),
            color: 'red',
            leyenda: 'Llamadas con disposition BUSY (línea ocupada)',
          },
          {
            titulo: 'Sin Respuesta',
            valor: sin_respuesta,
            subtitulo: part(sin_respuesta),
            color: 'amber',
            leyenda: 'Llamadas con disposition NO ANSWER',
          },
          {
            titulo: 'Tasa de Contacto',
            valor: `${tasa_contacto}%`,
            subtitulo: `${count(contestadas)} de ${count(total)}`,
            color: 'green',
            leyenda: '% de llamadas contestadas sobre el total',
          },
          {
            titulo: 'Duración Promedio',
            valor: data.avg_duracion_efectiva,
            subtitulo: 'Conversación efectiva',
            color: 'purple',
            leyenda: 'Duración promedio de conversación en llamadas contestadas',
          },
          {
            titulo: 'Con Grabación',
            valor: con_grabacion,
            subtitulo: part(con_grabacion),
            color: 'cyan',
            leyenda: 'Llamadas que tienen grabación disponible',
          },
          {
            titulo: 'Destinos Únicos',
            valor: data.destinos_unicos,
            subtitulo: `${count(data.destinos_contactados)} contactados`,
            color: 'blue',
            leyenda: 'Números de teléfono distintos marcados en el periodo',
          },
        ]}
      />
      <Pair>
        <FigureCard title="Distribución por Hora del Día">
          <BarList
            color="primary"
            rows={data.por_hora?.map(({ hora, total }) => ({
              label: `${String(hora).padStart(2, '0')}:00`,
              value: total,
            }))}
          />
        </FigureCard>
        <FigureCard title="Evolución Diaria">
          <BarList
            color="blue"
            rows={data.diario?.map(({ fecha, total }) => ({ label: fecha?.slice(5) ?? '', value: total }))}
          />
        </FigureCard>
      </Pair>
    </>
  )
}
