/*
 * Gives the short view of field visits: six cards, then a stacked chart by day beside bars with
 * the results of all cases. The cards and bars read totals for the period, while the chart reads
 * `diario` and does not check it against them. Successes and failures have the same colours in the
 * chart and in the bars, taken from `FIELD`.
 */
import { FigureCard, Pair } from '@/servicedesk/dashboards/FigureCard'
import { FIELD } from '@/servicedesk/dashboards/field/fieldColours'
import { axisDay, count } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { ShareBar } from '@/servicedesk/dashboards/ShareBar'
import { SeriesChart } from '@/ui/SeriesChart'

type FieldSummary = {
  total_casos: number
  atendidos: number
  exitosos: number
  sin_exito: number
  coordinados: number
  /**
   * A percentage that arrives ready made. Its caption sets it against the attended visits, unlike
   * the bars.
   */
  efectividad: number
  /**
   * Both null and 0 show as a dash, with no unit.
   */
  promedio_horas: number | null
  /**
   * One entry per day, drawn in the order given, as nothing is sorted here.
   */
  diario?: { fecha: string; exitosos: number; sin_exito: number }[]
}

export function TerrenoResumenTab({ data }: { data: FieldSummary }) {
  // With `diario` missing, the chart gets empty lists and can fall back to its empty text. The
  // bars all use `total_casos` as their base, so they will not match the effectiveness card: with
  // 50 cases, 40 attended and 30 successful, the bar stands for 30 of 50, or 60%, while 30 of 40
  // attended is 75%.
  const { total_casos, atendidos, exitosos, sin_exito, coordinados, efectividad, diario = [] } = data
  return (
    <>
      <Kpis
        cards={[
          {
            titulo: 'Casos',
            valor: total_casos,
            color: 'indigo',
            leyenda: 'Incidentes con visita en terreno',
          },
          { titulo: 'Atendidos', valor: atendidos, color: 'blue', subtitulo: 'Con visita terminada' },
          { titulo: 'Exitosos', valor: exitosos, color: 'green' },
          { titulo: 'Sin Éxito', valor: sin_exito, color: 'red' },
          {
            titulo: 'Efectividad',
            valor: `${efectividad}%`,
            color: 'green',
            leyenda: 'Visitas exitosas entre las atendidas',
          },
          {
            titulo: 'Tiempo Promedio',
            valor: data.promedio_horas ? `${data.promedio_horas}h` : '—',
            color: 'slate',
            leyenda: 'Desde la asignación hasta el cierre de la visita',
          },
        ]}
      />
      <Pair wide>
        <FigureCard title="Visitas por Día">
          <SeriesChart
            kind="stacked"
            label="Visitas por día"
            empty="No hubo visitas en el período."
            format={count}
            categories={diario.map(({ fecha }) => axisDay(fecha))}
            series={[
              { label: 'Exitosos', color: FIELD.success, values: diario.map(day => day.exitosos) },
              { label: 'Sin éxito', color: FIELD.failure, values: diario.map(day => day.sin_exito) },
            ]}
          />
        </FigureCard>
        <FigureCard title="Resultado de los Casos" className="[&_section]:h-full">
          <div className="flex flex-col gap-4">
            <ShareBar label="Exitosos" value={exitosos} total={total_casos} color={FIELD.success} />
            <ShareBar label="Sin éxito" value={sin_exito} total={total_casos} color={FIELD.failure} />
            <ShareBar label="Coordinados" value={coordinados} total={total_casos} color={FIELD.pending} />
          </div>
        </FigureCard>
      </Pair>
    </>
  )
}
