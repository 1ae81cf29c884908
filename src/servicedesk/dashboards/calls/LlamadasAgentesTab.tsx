/*
 * Shows the agents' call figures as summary cards above a table with one row per agent. The cards
 * are computed here from the same list that fills the table, so both speak of the same agents.
 * Rates are turned into numbers for finding the best one, while the table hands them on as they
 * arrived.
 */
import { CALL_LIMITS } from '@/servicedesk/dashboards/calls/LlamadasContactabilidadTab'
import { FigureCard } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable } from '@/servicedesk/dashboards/FigureTable'
import { count } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { LIGHTS, RateBadge } from '@/servicedesk/dashboards/RateBadge'

/**
 * The rate may come as text, so it has to go through rateOf before it is compared. The formatted
 * durations are ready for display and are not calculated with.
 */
type CallAgent = {
  agente: string
  extension?: string | null
  total_llamadas?: number
  contestadas: number
  tasa_contacto: number | string
  ocupado: number
  sin_respuesta: number
  avg_duracion_fmt: string
  tiempo_total_fmt: string
  destinos_contactados: number
  destinos_intentados: number
}

/**
 * The frame renders this only with data that is neither null nor undefined, so data can be
 * destructured directly. Without agentes the list is empty: the best rate reads "0%" and the table
 * shows its empty text.
 */
export function LlamadasAgentesTab({ data }: { data: { agentes?: CallAgent[] } }) {
  const { agentes = [] } = data
  // Text such as "85.5" becomes 85.5, and what can't be read as a number becomes 0. A NaN left in
  // the list would make the result of Math.max NaN for the whole team.
  const rateOf = ({ tasa_contacto }: CallAgent) => Number(tasa_contacto) || 0
  // Math.max without arguments returns -Infinity, hence the separate 0 for an empty list.
  const best = agentes.length > 0 ? Math.max(...agentes.map(rateOf)) : 0
  // The first match wins: if two agents share the best rate of 80, the earlier one in the list is
  // named. If all rates are 0, the first agent is named with "0%". An empty list finds nobody, and
  // the card has no subtitle.
  const bestAgent = agentes.find(agent => rateOf(agent) === best)
  return (
    <>
      <Kpis
        cards={[
          {
            titulo: 'Total Agentes',
            valor: agentes.length,
            color: 'blue',
            leyenda: 'Agentes con actividad en el periodo',
          },
          {
            titulo: 'Mejor Tasa Contacto',
            valor: `${best}%`,
            subtitulo: bestAgent && `Agente ${bestAgent.agente}`,
            color: 'green',
            leyenda: 'Agente con mayor % de llamadas contestadas',
          },
          {
            titulo: 'Total Llamadas Equipo',
            valor: agentes.reduce((sum, { total_llamadas = 0 }) => sum + total_llamadas, 0),
            color: 'purple',
            leyenda: 'Suma de todas las llamadas de todos los agentes',
          },
        ]}
      />
      <FigureCard title="Rendimiento por Agente">
        <FigureTable
          label="Rendimiento por agente"
          rows={agentes}
          empty="Sin datos de agentes para el periodo seleccionado"
          columns={[
            {
              title: 'Agente',
              hint: 'Extensión del agente en el sistema PBX',
              // The circle holds the first two characters of agente, "10" for "1042", or "??" when
              // it is missing or empty. The extension gets its own line only if it differs from
              // agente, so that the same text isn't shown twice.
              cell: ({ agente, extension }) => (
                <span className="flex items-center gap-2.5">
                  <span className="flex size-7 items-center justify-center rounded-full bg-primary-soft font-semibold text-primary-ink text-xs">
                    {agente?.slice(0, 2) || '??'}
                  </span>
                  <span>
                    Ext. {agente}
                    {extension && extension !== agente && (
                      <span className="block text-muted-foreground text-xs">{extension}</span>
                    )}
                  </span>
                </span>
              ),
            },
            {
              title: 'Llamadas',
              hint: 'Total de llamadas realizadas',
              align: 'end',
              // A missing total goes to count as undefined here, whereas the sum in the card above
              // takes it as 0.
              cell: ({ total_llamadas }) => count(total_llamadas),
            },
            {
              title: 'Contestadas',
              hint: 'Llamadas contestadas (ANSWERED)',
              align: 'end',
              cell: ({ contestadas }) => <span className="text-success-ink">{count(contestadas)}</span>,
            },
            {
              title: 'Tasa',
              hint: '% de llamadas contestadas',
              align: 'end',
              // RateBadge picks the tone of the first limit that the rate reaches, and the error
              // tone if it reaches neither. It prints the rate as received, so "85.5" stays
              // "85.5%".
              cell: ({ tasa_contacto }) => (
                <RateBadge rate={tasa_contacto} limits={CALL_LIMITS} tones={LIGHTS} />
              ),
            },
            {
              title: 'Ocupado',
              hint: 'Llamadas con línea ocupada (BUSY)',
              align: 'end',
              cell: ({ ocupado }) => <span className="text-error-ink">{count(ocupado)}</span>,
            },
            {
              title: 'Sin Resp.',
              hint: 'Llamadas no contestadas (NO ANSWER)',
              align: 'end',
              cell: ({ sin_respuesta }) => <span className="text-warning-ink">{count(sin_respuesta)}</span>,
            },
            {
              title: 'Dur. Prom.',
              hint: 'Duración promedio de conversación en llamadas contestadas',
              align: 'end',
              cell: ({ avg_duracion_fmt }) => avg_duracion_fmt,
            },
            {
              title: 'T. Total',
              hint: 'Tiempo total en conversación',
              align: 'end',
              cell: ({ tiempo_total_fmt }) => tiempo_total_fmt,
            },
            {
              title: 'Contactados',
              hint: 'Destinos distintos contactados',
              align: 'end',
              // Contacted destinations stand before the slash and attempted ones after it, so 12
              // of 30 reads "12 / 30".
              cell: ({ destinos_contactados, destinos_intentados }) => (
                <>
                  {count(destinos_contactados)}
                  <span className="text-muted-foreground text-xs"> / {count(destinos_intentados)}</span>
                </>
              ),
            },
          ]}
        />
      </FigureCard>
    </>
  )
}
