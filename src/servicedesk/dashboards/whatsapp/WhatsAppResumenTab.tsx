/*
 * Sums up WhatsApp traffic in one tab: eight cards, the daily trend, conversations by state,
 * outgoing messages by type and messages by origin. The server's keys are turned into labels and
 * colours on the way, through a lookup table for states, a comparison for origins and a small
 * capitalising helper. Nothing is stored or fetched here, and rates are printed as they arrive.
 * Each breakdown may be missing and then counts as empty.
 */
import { MessageCircle, Zap } from 'lucide-react'
import { FigureCard, Pair } from '@/servicedesk/dashboards/FigureCard'
import { COLOURS, type Colour, count } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { DailyBarChart } from '@/servicedesk/dashboards/whatsapp/DailyBarChart'
import { RelativeBars } from '@/servicedesk/dashboards/whatsapp/RelativeBars'
import { TrackList } from '@/ui/TrackBar'

/**
 * mensajes_por_tipo is a list, and its order decides which types are shown. The two records are
 * read with Object.entries, so their rows follow the order of their keys.
 */
type WhatsAppSummary = {
  kpis: Record<string, number>
  tendencia?: { fecha: string; enviados: number; recibidos: number }[]
  conversaciones_por_estado?: Record<string, number>
  mensajes_por_tipo?: { tipo: string; total: number }[]
  mensajes_por_origen?: Record<string, number>
}

/**
 * Labels and colours for the known conversation states. The order here has no effect on the order
 * of the bars, which comes from the data.
 */
const STATES: Record<string, [label: string, color: Colour]> = {
  abierta: ['Abiertas', 'blue'],
  en_proceso: ['En Proceso', 'amber'],
  resuelta: ['Resueltas', 'green'],
  cerrada: ['Cerradas', 'slate'],
}
/**
 * How many message types get a row. The first ones in the order received are taken, without
 * sorting, so the data has to arrive with the most important types first. The scale of the bars is
 * still the largest total of the whole list: a ninth type with 500 messages would stay hidden and
 * yet shorten the eight bars above it.
 */
const SHOWN = 8

/**
 * Raises the first letter and each letter after a space or an underscore; the separator is part of
 * the match and survives, so "flujo_manual" becomes "Flujo_Manual". The u flag is needed for
 * \p{L}, which also covers accented letters.
 */
const inCapitals = (key: string) => key.replace(/(^|[\s_])\p{L}/gu, letter => letter.toUpperCase())

export function WhatsAppResumenTab({ data }: { data: WhatsAppSummary }) {
  // Without kinds the scale of the type bars would be Math.max of nothing, which is -Infinity; the
  // 1 passed along with the totals keeps it positive, also when all totals are 0. With totals of
  // 40, 10 and 5 it is 40.
  const { kpis = {}, mensajes_por_tipo: kinds = [] } = data
  // One pair of state and number per bar; a missing record gives no pairs and so no bars.
  const states = Object.entries(data.conversaciones_por_estado ?? {})
  return (
    <>
      <Kpis
        perRow={4}
        cards={[
          {
            titulo: 'Contactados',
            valor: kpis.contactos_contactados,
            subtitulo: 'Contactos únicos alcanzados',
            color: 'blue',
            leyenda: 'Teléfonos únicos con al menos 1 mensaje enviado',
          },
          {
            titulo: 'Respondieron',
            valor: kpis.contactos_respondieron,
            subtitulo: 'Contactos que respondieron',
            color: 'green',
            leyenda: 'Teléfonos únicos que enviaron al menos 1 respuesta',
          },
          {
            titulo: 'Contactabilidad',
            valor: `${kpis.tasa_contactabilidad ?? 0}%`,
            subtitulo: 'Tasa de respuesta',
            color: 'purple',
            leyenda: '(Respondieron / Contactados) × 100',
          },
          {
            titulo: 'Tasa Lectura',
            valor: `${kpis.tasa_lectura ?? 0}%`,
            subtitulo: 'Mensajes leídos',
            color: 'cyan',
            leyenda: "(Contactos con estado 'leído' / Contactados) × 100",
          },
          {
            titulo: 'Enviados',
            valor: kpis.mensajes_enviados,
            color: 'blue',
            leyenda: 'Total de mensajes salientes en el periodo',
          },
          {
            titulo: 'Recibidos',
            valor: kpis.mensajes_recibidos,
            color: 'green',
            leyenda: 'Total de mensajes entrantes en el periodo',
          },
          {
            titulo: 'Fallidos',
            valor: kpis.mensajes_fallidos,
            subtitulo: `${kpis.tasa_fallo ?? 0}% del total`,
            color: 'red',
            leyenda: "Mensajes salientes con estado 'fallido'. Tasa = Fallidos / Enviados",
          },
          {
            titulo: 'Leídos',
            valor: kpis.contactos_leidos,
            subtitulo: 'Contactos que leyeron',
            color: 'amber',
            leyenda: "Teléfonos únicos cuyo mensaje tiene estado 'leído'",
          },
        ]}
      />
      <Pair wide>
        <FigureCard title="Tendencia Diaria" description="Mensajes enviados vs recibidos por día">
          <DailyBarChart
            data={data.tendencia}
            xKey="fecha"
            yKeys={['enviados', 'recibidos']}
            colors={['blue', 'green']}
            labels={['Enviados', 'Recibidos']}
            height={220}
          />
        </FigureCard>
        <FigureCard title="Estado Conversaciones" description="Distribución actual">
          <RelativeBars
            rows={states.map(([key, value]) => {
              // A state without an entry appears under its raw key in slate, the colour that
              // closed conversations have too, so only the label tells them apart.
              const [label, color] = STATES[key] ?? [key, 'slate' as const]
              return { key, label, value, color }
            })}
          />
        </FigureCard>
      </Pair>
      <Pair>
        <FigureCard title="Mensajes por Tipo" description="Distribución de mensajes salientes">
          <TrackList
            of={Math.max(1, ...kinds.map(({ total }) => total))}
            rows={kinds
              .slice(0, SHOWN)
              .map(({ tipo, total }) => ({ label: tipo, value: total, figure: count(total) }))}
          />
        </FigureCard>
        <FigureCard title="Origen de Mensajes" description="Manual vs Flujos automáticos">
          <ul className="flex flex-wrap justify-center gap-10 py-2">
            {Object.entries(data.mensajes_por_origen ?? {}).map(([key, total]) => {
              // Only the exact key "flujo" gets the lightning icon and purple. Any other origin,
              // including one added later, looks like a manual message but keeps its own key as
              // the caption.
              const isFlow = key === 'flujo'
              const Icon = isFlow ? Zap : MessageCircle
              return (
                <li key={key} className="flex flex-col items-center gap-1">
                  <span
                    className="flex size-14 items-center justify-center rounded-full text-white"
                    style={{ background: COLOURS[isFlow ? 'purple' : 'blue'] }}
                  >
                    <Icon className="size-6" aria-hidden />
                  </span>
                  <b className="text-xl tabular-nums">{count(total)}</b>
                  <span className="text-muted-foreground text-xs">{inCapitals(key)}</span>
                </li>
              )
            })}
          </ul>
        </FigureCard>
      </Pair>
    </>
  )
}
