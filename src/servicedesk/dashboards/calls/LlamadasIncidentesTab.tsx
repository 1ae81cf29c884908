/*
 * Shows how calls and incidents are tied together: six cards, then calls per incident beside the
 * kinds of match, then a table by day. The figures come in through `data` and are mostly printed
 * as given. The share of each kind of match is the exception, worked out here against the sum of
 * the kinds. No state is kept, so new data simply gives a new rendering.
 */
import { BarList } from '@/servicedesk/dashboards/BarList'
import { FigureCard, Pair } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable } from '@/servicedesk/dashboards/FigureTable'
import { count, share } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { Badge } from '@/ui/Badge'

/**
 * Calls and incidents are counted separately in here, and the two must not be mixed:
 * `llamadas_vinculadas` counts calls, while `incidentes_con_llamada` counts incidents, and one
 * incident can have several calls.
 */
type CallsOfIncidents = {
  total_llamadas_periodo?: number
  llamadas_vinculadas?: number
  /**
   * When it is missing the card reads 0% del total. The two call counts above get no such fallback
   * and go to the cards as undefined.
   */
  tasa_vinculacion?: number
  incidentes_con_llamada: number
  /**
   * Shown as a part of `incidentes_con_llamada`, not of all incidents.
   */
  incidentes_contactados: number
  tasa_efectividad: number
  promedio_llamadas_por_incidente: number
  /**
   * A row says how many incidents had a given number of calls. With 2 calls and 14 incidents, the
   * bar is labelled "2 llam." and has the value 14.
   */
  distribucion_llamadas?: { cantidad_llamadas: number; cantidad_incidentes: number }[]
  /**
   * `tipo_match` also serves as the React key of its list item, so a kind should come only once.
   */
  tipos_match?: { tipo_match: string; total: number }[]
  vinculacion_diaria?: { fecha: string; total_llamadas: number; contestadas: number; incidentes: number }[]
}

/**
 * A kind that is not listed here is shown under its raw name, so new kinds from the data appear
 * without a change to this table.
 */
const MATCHES: Record<string, string> = {
  contacto: 'Por Contacto',
  telefono_validado: 'Teléfono Validado',
  manual: 'Vinculación Manual',
}

export function LlamadasIncidentesTab({ data }: { data: CallsOfIncidents }) {
  // The empty default covers a missing list only. A null would get past it and fail at `reduce`
  // below.
  const { incidentes_con_llamada: called, incidentes_contactados: reached, tipos_match: kinds = [] } = data
  // The base for the shares is the sum of the kinds listed, not the number of linked calls, so the
  // shares describe this list alone. With kinds of 30, 15 and 5 the sum is 50, and the first has a
  // share of 60 percent. The starting 0 is needed because `reduce` throws on an empty array
  // without one; in that case the card shows its message and no share is asked for.
  const all = kinds.reduce((sum, { total }) => sum + total, 0)
  return (
    <>
      <Kpis
        perRow={4}
        cards={[
          {
            titulo: 'Llamadas del Periodo',
            valor: data.total_llamadas_periodo,
            color: 'blue',
            leyenda: 'Total de llamadas en el rango de fechas seleccionado',
          },
          {
            titulo: 'Llamadas Vinculadas',
            valor: data.llamadas_vinculadas,
            subtitulo: `${data.tasa_vinculacion ?? 0}% del total`,
            color: 'purple',
            leyenda: 'Llamadas únicas asociadas a al menos 1 incidente',
          },
          {
            titulo: 'Incidentes con Llamadas',
            valor: called,
            color: 'cyan',
            leyenda: 'Incidentes distintos que tienen al menos 1 llamada vinculada',
          },
          {
            titulo: 'Efectividad Contacto',
            valor: `${data.tasa_efectividad}%`,
            subtitulo: `${count(reached)} contactados de ${count(called)}`,
            color: 'green',
            leyenda: '% de incidentes con llamada donde al menos 1 fue contestada',
          },
          {
            titulo: 'Prom. Llamadas/Incidente',
            valor: data.promedio_llamadas_por_incidente,
            color: 'amber',
            leyenda: 'Promedio de llamadas vinculadas por cada incidente',
          },
          {
            titulo: 'Incidentes Contactados',
            valor: reached,
            color: 'green',
            leyenda: 'Incidentes donde al menos 1 llamada fue ANSWERED',
          },
        ]}
      />
      <Pair>
        <FigureCard title="Llamadas por Incidente (distribución)">
          <BarList
            color="purple"
            rows={data.distribucion_llamadas?.map(({ cantidad_llamadas, cantidad_incidentes }) => ({
              label: `${cantidad_llamadas} llam.`,
              value: cantidad_incidentes,
            }))}
          />
        </FigureCard>
        <FigureCard title="Tipo de Vinculación">
          {kinds.length === 0 ? (
            <p className="py-4 text-center text-muted-foreground">Sin datos de vinculación</p>
          ) : (
            <ul className="flex flex-col divide-y divide-border">
              {kinds.map(({ tipo_match, total }) => (
                <li key={tipo_match} className="flex items-center justify-between gap-3 py-2.5 first:pt-0">
                  {MATCHES[tipo_match] ?? tipo_match}
                  <span className="flex items-center gap-2 tabular-nums">
                    {count(total)} <Badge>{`${share(total, all)}%`}</Badge>
                  </span>
                </li>
              ))}
            </ul>
          )}
        </FigureCard>
      </Pair>
      <FigureCard title="Vinculación Diaria">
        <FigureTable
          label="Vinculación diaria"
          rows={data.vinculacion_diaria}
          empty="Sin datos para el periodo seleccionado"
          columns={[
            { title: 'Fecha', cell: ({ fecha }) => fecha },
            { title: 'Llamadas', align: 'end', cell: ({ total_llamadas }) => count(total_llamadas) },
            {
              title: 'Contestadas',
              align: 'end',
              cell: ({ contestadas }) => <span className="text-success-ink">{count(contestadas)}</span>,
            },
            { title: 'Incidentes', align: 'end', cell: ({ incidentes }) => count(incidentes) },
          ]}
        />
      </FigureCard>
    </>
  )
}
