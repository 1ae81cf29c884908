/*
 * Shows how far WhatsApp reaches into the incidents of a period, with cards, a funnel, bars for
 * the means of coordination and a daily chart. All of it is derived from one data object on each
 * render, without state or requests. The funnel reuses the shared WHATSAPP_STAGES, so its figures
 * are put under the keys of those stages before they go in.
 */
import { FigureCard, Pair } from '@/servicedesk/dashboards/FigureCard'
import type { Colour } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { StageFunnel } from '@/servicedesk/dashboards/StageFunnel'
import { DailyBarChart } from '@/servicedesk/dashboards/whatsapp/DailyBarChart'
import { RelativeBars } from '@/servicedesk/dashboards/whatsapp/RelativeBars'
import { WHATSAPP_STAGES } from '@/servicedesk/dashboards/whatsapp/whatsappStages'

/**
 * The counts and the two rates are required and have no fallback below: a missing rate would be
 * printed as "undefined%". A cobertura_whatsapp of 25 reads "25% cobertura".
 */
type IncidentReach = {
  total_incidentes: number
  incidentes_con_whatsapp: number
  cobertura_whatsapp: number
  contactados: number
  leidos: number
  respondieron: number
  tasa_contactabilidad: number
  medio_coordinacion?: Record<string, number>
  tendencia?: { fecha: string; contactados: number; respondieron: number }[]
}

/**
 * Keyed by the values that medio_coordinacion uses. A new means of coordination works without an
 * entry here, but then shows its raw key.
 */
const MEDIA: Record<string, [label: string, color: Colour]> = {
  whatsapp: ['💬 WhatsApp', 'green'],
  llamada: ['📞 Llamada', 'blue'],
  ambas: ['🔄 Ambas', 'purple'],
}

export function WhatsAppIncidentesTab({ data }: { data: IncidentReach }) {
  // The funnel takes talks under the key contactados, and contactados under the key entregados, so
  // in its data these names count something else than in the cards.
  const { incidentes_con_whatsapp: talks, contactados, leidos, respondieron } = data
  // A missing breakdown becomes an empty list, which shows the text for no data instead of the
  // bars. The rows keep the order in which the keys arrive.
  const media = Object.entries(data.medio_coordinacion ?? {})
  return (
    <>
      <Kpis
        cards={[
          {
            titulo: 'Total Incidentes',
            valor: data.total_incidentes,
            color: 'blue',
            leyenda: 'Incidentes creados en el periodo',
          },
          {
            titulo: 'Con WhatsApp',
            valor: talks,
            subtitulo: `${data.cobertura_whatsapp}% cobertura`,
            color: 'green',
            leyenda: 'Incidentes con conversación WA vinculada. Cobertura = Con WA / Total',
          },
          {
            titulo: 'Contactados WA',
            valor: contactados,
            color: 'cyan',
            leyenda: 'Incidentes a los que se envió al menos 1 mensaje WA',
          },
          {
            titulo: 'Respondieron',
            valor: respondieron,
            subtitulo: `${data.tasa_contactabilidad}% contactabilidad`,
            color: 'purple',
            leyenda: 'Incidentes donde el contacto respondió. Tasa = Respondieron / Contactados',
          },
        ]}
      />
      <Pair>
        <FigureCard
          title="Embudo de Incidentes con WhatsApp"
          description="De la conversación WA a la respuesta del contacto"
        >
          <StageFunnel
            stages={WHATSAPP_STAGES}
            data={{ contactados: talks, entregados: contactados, leidos, respondieron }}
            least={2}
          />
        </FigureCard>
        <FigureCard title="Medio de Coordinación" description="Cómo se coordinaron los incidentes">
          {media.length === 0 ? (
            <p className="py-4 text-center text-muted-foreground">Sin datos de coordinación</p>
          ) : (
            <RelativeBars
              format={String}
              rows={media.map(([key, value]) => {
                // An unknown key such as "correo" becomes "❓ correo" in slate, so its incidents
                // stay visible instead of dropping out of the comparison.
                const [label, color] = MEDIA[key] ?? [`❓ ${key}`, 'slate' as const]
                return { key, label, value, color }
              })}
            />
          )}
        </FigureCard>
      </Pair>
      <FigureCard
        title="Incidentes Contactados vs Respondidos por Día"
        description="Evolución de la contactabilidad de incidentes vía WhatsApp"
      >
        <DailyBarChart
          data={data.tendencia}
          xKey="fecha"
          yKeys={['contactados', 'respondieron']}
          colors={['cyan', 'green']}
          labels={['Contactados', 'Respondieron']}
        />
      </FigureCard>
    </>
  )
}
