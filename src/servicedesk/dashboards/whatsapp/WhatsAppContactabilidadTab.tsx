/*
 * Follows contacts from the first message to their answer: four cards and a funnel, the average
 * response time, bars by day and a table by agent. Cards and funnel read the same `embudo`, so
 * they agree with each other. Rates and the response time come ready from `data`, and nothing is
 * calculated here. Each block copes with its own missing part, so an incomplete reply still draws
 * the rest.
 */
import { Clock } from 'lucide-react'
import { FigureCard, Pair } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable } from '@/servicedesk/dashboards/FigureTable'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { RateBadge } from '@/servicedesk/dashboards/RateBadge'
import { StageFunnel } from '@/servicedesk/dashboards/StageFunnel'
import { BigFigure } from '@/servicedesk/dashboards/whatsapp/BigFigure'
import { DailyBarChart } from '@/servicedesk/dashboards/whatsapp/DailyBarChart'
import { REACH_LIMITS, WHATSAPP_STAGES } from '@/servicedesk/dashboards/whatsapp/whatsappStages'

type AgentReach = {
  asignado_a: number
  agente_nombre: string
  contactados: number
  respondieron: number
  tasa: number
  mensajes_enviados: number
}
type Reach = {
  /**
   * The type promises a number for any key, but a stage that is absent yields undefined, and that
   * is what its card then receives.
   */
  embudo?: Record<string, number>
  /**
   * `DailyBarChart` finds these fields through plain strings, so renaming one here without
   * changing `xKey` or `yKeys` passes the compiler and shows zeros or blank dates. It also cuts
   * five characters off the front of `fecha`: "2025-03-14" appears as "03-14".
   */
  por_dia?: { fecha: string; contactados: number; respondieron: number }[]
  por_agente?: AgentReach[]
  /**
   * `formato` is finished text for display; if it or its parent is missing, the figure stays empty
   * while icon and caption remain.
   */
  tiempo_respuesta_promedio?: { formato?: string }
}

export function WhatsAppContactabilidadTab({ data }: { data: Reach }) {
  // Only the parts read directly here need a default. The days are passed on as they are, since
  // the chart accepts undefined and shows its own notice, and the funnel likewise gets the raw
  // `data.embudo`.
  const { embudo = {}, por_agente: agents = [] } = data
  return (
    <>
      <Kpis
        cards={[
          {
            titulo: 'Contactados',
            valor: embudo.contactados,
            color: 'blue',
            leyenda: 'Teléfonos a los que se envió al menos 1 mensaje',
          },
          {
            titulo: 'Entregados',
            valor: embudo.entregados,
            color: 'cyan',
            leyenda: 'Teléfonos cuyo mensaje fue entregado o leído',
          },
          {
            titulo: 'Leídos',
            valor: embudo.leidos,
            color: 'amber',
            leyenda: 'Teléfonos cuyo mensaje fue abierto/leído',
          },
          {
            titulo: 'Respondieron',
            valor: embudo.respondieron,
            color: 'green',
            leyenda: 'Teléfonos que enviaron al menos 1 respuesta',
          },
        ]}
      />
      <Pair wide>
        <FigureCard title="Embudo de Contactabilidad" description="Conversión en cada etapa del proceso">
          <StageFunnel stages={WHATSAPP_STAGES} data={data.embudo} least={2} />
        </FigureCard>
        <FigureCard
          title="Tiempo de Respuesta"
          description="Promedio desde primer mensaje hasta respuesta del contacto"
        >
          <BigFigure
            icon={<Clock />}
            color="blue"
            value={data.tiempo_respuesta_promedio?.formato ?? ''}
            caption="Promedio de respuesta"
          />
        </FigureCard>
      </Pair>
      <FigureCard title="Contactabilidad por Día" description="Contactados vs respondieron y tasa diaria">
        <DailyBarChart
          data={data.por_dia}
          xKey="fecha"
          yKeys={['contactados', 'respondieron']}
          colors={['blue', 'green']}
          labels={['Contactados', 'Respondieron']}
        />
      </FigureCard>
      <FigureCard title="Contactabilidad por Agente" description="Ranking de efectividad por agente">
        <FigureTable
          label="Contactabilidad por agente"
          rows={agents}
          empty="Sin datos de agentes para este periodo"
          columns={[
            { title: 'Agente', isName: true, cell: ({ agente_nombre }) => <b>{agente_nombre}</b> },
            { title: 'Contactados', align: 'center', cell: ({ contactados }) => contactados },
            { title: 'Respondieron', align: 'center', cell: ({ respondieron }) => respondieron },
            {
              title: 'Tasa',
              align: 'center',
              // The rate is taken from the row, not derived from the two counts to its left, so it
              // can differ from what a reader would work out from them.
              cell: ({ tasa }) => <RateBadge rate={tasa} limits={REACH_LIMITS} />,
            },
            {
              title: 'Msgs Enviados',
              align: 'center',
              cell: ({ mensajes_enviados }) => (
                <span className="text-muted-foreground">{mensajes_enviados}</span>
              ),
            },
          ]}
        />
      </FigureCard>
    </>
  )
}
