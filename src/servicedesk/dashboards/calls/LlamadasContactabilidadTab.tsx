/*
 * Renders the contactability figures of calls: four cards on top, then a funnel beside the
 * outcomes as bars, then a table by day. It all flows one way from the `data` prop, with no state
 * and no fetching here. Rates, averages and percentages arrive already worked out and are printed
 * as they come, while call counts in the bars and the table pass through `count` first. The lookup
 * tables at module level turn the keys in the data into Spanish labels and colours.
 */
import { Clock, Mic, Phone, PhoneIncoming } from 'lucide-react'
import { FigureCard, Pair } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable } from '@/servicedesk/dashboards/FigureTable'
import { COLOURS, type Colour, count } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { LIGHTS, RateBadge } from '@/servicedesk/dashboards/RateBadge'
import { type Stage, StageFunnel } from '@/servicedesk/dashboards/StageFunnel'
import { Badge } from '@/ui/Badge'
import { TrackBar } from '@/ui/TrackBar'

/**
 * The last three fields may be missing. The funnel and the table are then handed undefined, and
 * the outcome list renders with no items. Percentages run from 0 to 100, not from 0 to 1, since
 * `porcentaje` is drawn against 100.
 */
type Contactability = {
  destinos_intentados: number
  destinos_contactados: number
  tasa_destino_contacto: number
  intentos_promedio: number
  embudo?: Record<string, number>
  distribucion?: { disposition: string; total: number; porcentaje: number }[]
  tasa_diaria?: { fecha: string; total: number; contestadas: number; tasa: number }[]
}

/**
 * Kept outside the component so that the array and its icon elements are built once and not on
 * each render. It goes to the funnel together with `embudo`, which holds numbers under string
 * keys.
 */
const STAGES: Stage[] = [
  { key: 'realizadas', label: 'Realizadas', color: 'blue', icon: <Phone /> },
  { key: 'contestadas', label: 'Contestadas', color: 'green', icon: <PhoneIncoming /> },
  { key: 'conversacion_efectiva', label: 'Conversación >30s', color: 'amber', icon: <Clock /> },
  { key: 'con_grabacion', label: 'Con Grabación', color: 'purple', icon: <Mic /> },
]

/**
 * The lookup is exact, case and spaces included, which is why both spellings of no answer are
 * listed. They share one label and one colour.
 */
const OUTCOMES: Record<string, [label: string, color: Colour]> = {
  ANSWERED: ['Contestada', 'green'],
  BUSY: ['Ocupado', 'red'],
  'NO ANSWER': ['Sin Respuesta', 'amber'],
  NOANSWER: ['Sin Respuesta', 'amber'],
  FAILED: ['Fallida', 'slate'],
}

/** Whether a call was answered often enough, in this dashboard. */
export const CALL_LIMITS = [40, 25] as const

export function LlamadasContactabilidadTab({ data }: { data: Contactability }) {
  const { destinos_intentados: tried, destinos_contactados: reached } = data
  return (
    <>
      <Kpis
        cards={[
          {
            titulo: 'Destinos Intentados',
            valor: tried,
            color: 'blue',
            leyenda: 'Números de destino únicos a los que se intentó llamar',
          },
          {
            titulo: 'Destinos Contactados',
            valor: reached,
            color: 'green',
            leyenda: 'Números donde al menos 1 llamada fue contestada',
          },
          {
            titulo: 'Tasa Contacto Destinos',
            valor: `${data.tasa_destino_contacto}%`,
            subtitulo: `${count(reached)} de ${count(tried)}`,
            color: 'green',
            leyenda: '% de destinos únicos donde se logró contacto',
          },
          {
            titulo: 'Intentos Promedio',
            valor: data.intentos_promedio,
            subtitulo: 'Llamadas hasta contactar',
            color: 'purple',
            leyenda: 'Promedio de llamadas necesarias para lograr contacto con un destino',
          },
        ]}
      />
      <Pair>
        <FigureCard title="Embudo de Contactabilidad">
          <StageFunnel stages={STAGES} data={data.embudo} least={1} />
        </FigureCard>
        <FigureCard title="Resultado de Llamadas">
          <ul className="flex flex-col gap-4">
            {data.distribucion?.map(({ disposition, total, porcentaje }) => {
              // An outcome that is not in the table still gets a row, under its raw name and in
              // slate: 'CONGESTION' becomes ['CONGESTION', 'slate']. The `as const` keeps 'slate'
              // a literal type, so that it can still index `COLOURS`.
              const [label, color] = OUTCOMES[disposition] ?? [disposition, 'slate' as const]
              return (
                <li key={disposition}>
                  <TrackBar
                    label={label}
                    figure={
                      <span className="flex items-center gap-2">
                        {count(total)} <Badge>{`${porcentaje}%`}</Badge>
                      </span>
                    }
                    value={porcentaje}
                    of={100}
                    color={COLOURS[color]}
                  />
                </li>
              )
            })}
          </ul>
        </FigureCard>
      </Pair>
      <FigureCard title="Tasa de Contacto Diaria">
        <FigureTable
          label="Tasa de contacto diaria"
          rows={data.tasa_diaria}
          empty="Sin datos para el periodo seleccionado"
          columns={[
            { title: 'Fecha', cell: ({ fecha }) => fecha },
            { title: 'Total', align: 'end', cell: ({ total }) => count(total) },
            { title: 'Contestadas', align: 'end', cell: ({ contestadas }) => count(contestadas) },
            {
              title: 'Tasa',
              align: 'end',
              // The limits are on the percent scale, 40 and 25, so `tasa` has to be a percentage
              // too: a fraction such as 0.35 would count as less than one percent.
              cell: ({ tasa }) => <RateBadge rate={tasa} limits={CALL_LIMITS} tones={LIGHTS} />,
            },
          ]}
        />
      </FigureCard>
    </>
  )
}
