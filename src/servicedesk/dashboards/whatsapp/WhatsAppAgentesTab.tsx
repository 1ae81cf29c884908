/*
 * Shows how each agent did in the period: three cards on the team, then a table with one row per
 * agent. The cards combine the length of `agentes` with `total_activas`, which comes separately
 * and isn't summed from the rows. Apart from the average of active conversations per agent, the
 * figures are displayed as they were received. The hints on the columns tell the user how a figure
 * is meant to be counted, so they have to change along with whatever computes it.
 */
import { FigureCard } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable } from '@/servicedesk/dashboards/FigureTable'
import { count } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { RateBadge } from '@/servicedesk/dashboards/RateBadge'
import { REACH_LIMITS } from '@/servicedesk/dashboards/whatsapp/whatsappStages'
import { Badge } from '@/ui/Badge'

type WhatsAppAgent = {
  agente_id: number
  /**
   * May be missing; the row is still shown, with a question mark in place of the initial and no
   * name beside it.
   */
  nombre?: string
  conversaciones_atendidas: number
  conversaciones_activas: number
  mensajes_enviados: number
  mensajes_recibidos: number
  contactos_contactados: number
  contactos_respondieron: number
  /**
   * Comes as a percentage and isn't recomputed from the two counts before it. By the column's
   * hint, 15 who answered out of 20 contacted make 75.
   */
  tasa_contactabilidad: number
}

export function WhatsAppAgentesTab({
  data,
}: {
  data: { agentes?: WhatsAppAgent[]; total_activas?: number }
}) {
  // Without these defaults a reply lacking the list would fail on `agentes.length`, and one
  // lacking the total would turn the average into NaN.
  const { agentes = [], total_activas = 0 } = data
  // The average is rounded to a whole number: 17 active conversations among 5 agents are 3.4 and
  // show as 3. An empty list is caught first and gives 0, since dividing by its length would yield
  // NaN or infinity.
  return (
    <>
      <Kpis
        cards={[
          {
            titulo: 'Total Agentes Activos',
            valor: agentes.length,
            color: 'blue',
            leyenda: 'Agentes con al menos 1 conversación y mensajes en el periodo',
          },
          {
            titulo: 'Conv. Activas',
            valor: total_activas,
            color: 'green',
            leyenda: 'Conversaciones abiertas o en proceso asignadas a agentes',
          },
          {
            titulo: 'Promedio por Agente',
            valor: agentes.length > 0 ? Math.round(total_activas / agentes.length) : 0,
            subtitulo: 'Conversaciones activas',
            color: 'purple',
            leyenda: 'Conv. Activas / Total Agentes Activos',
          },
        ]}
      />
      <FigureCard
        title="Rendimiento por Agente"
        description="Métricas completas de cada agente en el periodo. Hover en las columnas para ver qué mide cada una."
      >
        <FigureTable
          label="Rendimiento por agente"
          rows={agentes}
          empty="Sin datos de agentes para este periodo"
          columns={[
            {
              title: 'Agente',
              isName: true,
              // `charAt(0)` of an empty name is an empty string, so `||` leads to the question
              // mark there as well; `??` would leave the circle blank.
              cell: ({ nombre }) => (
                <span className="flex items-center gap-2.5">
                  <span className="flex size-7 items-center justify-center rounded-full bg-primary-soft font-semibold text-primary-ink text-xs">
                    {nombre?.charAt(0) || '?'}
                  </span>
                  {nombre}
                </span>
              ),
            },
            {
              title: 'Conversaciones',
              hint: 'Conversaciones distintas donde el agente tiene asignación (asignado_a) y mensajes en el periodo',
              align: 'center',
              cell: ({ conversaciones_atendidas }) => conversaciones_atendidas,
            },
            {
              title: 'Activas',
              hint: "Conversaciones en estado 'abierta' o 'en_proceso' actualmente asignadas al agente",
              align: 'center',
              cell: ({ conversaciones_activas }) => <Badge>{String(conversaciones_activas)}</Badge>,
            },
            {
              title: 'Msgs Enviados',
              hint: "Cantidad de mensajes con dirección 'saliente' en las conversaciones del agente",
              align: 'center',
              // Message numbers go through `count`, whereas the conversations and contacts in the
              // neighbouring columns are printed as plain numbers.
              cell: ({ mensajes_enviados }) => count(mensajes_enviados),
            },
            {
              title: 'Msgs Recibidos',
              hint: "Cantidad de mensajes con dirección 'entrante' en las conversaciones del agente",
              align: 'center',
              cell: ({ mensajes_recibidos }) => count(mensajes_recibidos),
            },
            {
              title: 'Contactados',
              hint: 'Teléfonos únicos a los que el agente envió al menos 1 mensaje saliente',
              align: 'center',
              cell: ({ contactos_contactados }) => contactos_contactados,
            },
            {
              title: 'Respondieron',
              hint: 'Teléfonos únicos que respondieron con al menos 1 mensaje entrante en las conversaciones del agente',
              align: 'center',
              cell: ({ contactos_respondieron }) => contactos_respondieron,
            },
            {
              title: 'Tasa',
              hint: 'Cálculo: (Respondieron / Contactados) × 100',
              align: 'center',
              // The limits are the same ones the Contactabilidad tab uses, so a given rate is
              // judged alike in both tables.
              cell: ({ tasa_contactabilidad }) => (
                <RateBadge rate={tasa_contactabilidad} limits={REACH_LIMITS} />
              ),
            },
          ]}
        />
      </FigureCard>
    </>
  )
}
