/*
 * Draws the dashboard tab on automatic flow sessions from one data object: a row of cards, a daily
 * chart beside a single large figure, and a table of flows. It holds no state and loads nothing
 * itself; totals and rates arrive finished and are only labelled and laid out here. Parts of the
 * data may be absent, and these either get a default or go on to the child components as
 * undefined.
 */
import { ChartColumn } from 'lucide-react'
import { FigureCard, Pair } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable } from '@/servicedesk/dashboards/FigureTable'
import { count } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { RateBadge } from '@/servicedesk/dashboards/RateBadge'
import { BigFigure } from '@/servicedesk/dashboards/whatsapp/BigFigure'
import { DailyBarChart } from '@/servicedesk/dashboards/whatsapp/DailyBarChart'
import { Badge } from '@/ui/Badge'

/**
 * tasa_completado comes with the flow and is not worked out from completadas and total_sesiones,
 * so whoever builds the data has to keep the three in step.
 */
type Flow = {
  id: number
  nombre: string
  activo: boolean
  total_sesiones: number
  completadas: number
  errores: number
  tasa_completado: number
}
/**
 * tendencia and respuestas_recopiladas are handed on as they are, undefined included, whereas
 * sesiones and top_flujos get a default in the component.
 */
type FlowFigures = {
  /**
   * The type accepts any key, so a misspelt one compiles and simply yields undefined in its card.
   */
  sesiones?: Record<string, number>
  tendencia?: { fecha: string; total: number; completadas: number }[]
  respuestas_recopiladas?: number
  top_flujos?: Flow[]
}

export function WhatsAppFlujosTab({ data }: { data: FlowFigures }) {
  // These defaults replace undefined alone; a null would get past them and fail at sesiones.total.
  // With the empty object the count cards receive undefined while the rate card falls back to 0
  // and reads "0%"; a rate of 75 reads "75%".
  const { sesiones = {}, top_flujos: flows = [] } = data
  return (
    <>
      <Kpis
        cards={[
          {
            titulo: 'Total Sesiones',
            valor: sesiones.total,
            color: 'purple',
            leyenda: 'Sesiones de flujos automáticos iniciadas en el periodo',
          },
          {
            titulo: 'Completadas',
            valor: sesiones.completadas,
            color: 'green',
            leyenda: "Sesiones con estado 'completada'",
          },
          {
            titulo: 'Activas',
            valor: sesiones.activas,
            color: 'blue',
            leyenda: "Sesiones actualmente en estado 'activa'",
          },
          {
            titulo: 'Expiradas',
            valor: sesiones.expiradas,
            color: 'amber',
            leyenda: 'Sesiones expiradas por timeout',
          },
          {
            titulo: 'Tasa Completado',
            valor: `${sesiones.tasa_completado ?? 0}%`,
            color: 'cyan',
            leyenda: 'Completadas / Total Sesiones × 100',
          },
        ]}
      />
      <Pair wide>
        <FigureCard title="Sesiones por Día" description="Ejecuciones de flujos automáticos">
          <DailyBarChart
            data={data.tendencia}
            xKey="fecha"
            yKeys={['total', 'completadas']}
            colors={['purple', 'green']}
            labels={['Total', 'Completadas']}
          />
        </FigureCard>
        <FigureCard title="Respuestas Recopiladas" description="Formularios completados por flujos">
          <BigFigure
            icon={<ChartColumn />}
            color="green"
            value={count(data.respuestas_recopiladas)}
            caption="Encuestas completadas"
          />
        </FigureCard>
      </Pair>
      <FigureCard title="Top Flujos" description="Flujos más utilizados en el periodo">
        <FigureTable
          label="Flujos más utilizados"
          rows={flows}
          empty="Sin flujos ejecutados en este periodo"
          columns={[
            { title: 'Flujo', isName: true, cell: ({ nombre }) => <b>{nombre}</b> },
            {
              title: 'Estado',
              cell: ({ activo }) => (
                <Badge tone={activo ? 'primary' : 'neutral'}>{activo ? 'Activo' : 'Inactivo'}</Badge>
              ),
            },
            { title: 'Sesiones', align: 'center', cell: ({ total_sesiones }) => total_sesiones },
            {
              title: 'Completadas',
              align: 'center',
              // A flow with none still shows a 0, because React prints the number 0, unlike null
              // or a boolean.
              cell: ({ completadas }) => <span className="text-success-ink">{completadas}</span>,
            },
            {
              title: 'Errores',
              align: 'center',
              cell: ({ errores }) => <span className="text-error-ink">{errores}</span>,
            },
            {
              title: 'Tasa',
              align: 'center',
              // The rate goes on unchanged next to limits of 70 and 40, so it has to be a
              // percentage such as 75, not a fraction such as 0.75.
              cell: ({ tasa_completado }) => <RateBadge rate={tasa_completado} limits={[70, 40]} />,
            },
          ]}
        />
      </FigureCard>
    </>
  )
}
