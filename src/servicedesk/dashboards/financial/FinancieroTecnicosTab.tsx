/*
 * Compares what technicians brought in with what they cost: three cards, a bar chart of at most
 * ten of them, and a table of the whole ranking. Everything hangs on the order of `ranking`, which
 * is used as received: its first row fills two of the cards, and the chart takes its rows from the
 * front. Rows without an `id` stay in the table, shaded and badged, but are kept out of the chart.
 * With no row to chart, the chart card is dropped, while the table remains with its empty text.
 */
import { FigureCard } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable, Gain, Rank } from '@/servicedesk/dashboards/FigureTable'
import { count, firstWord, money, thousands } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { Badge } from '@/ui/Badge'
import { SeriesChart } from '@/ui/SeriesChart'

type Technician = {
  /**
   * Missing or 0 both count as having no id, since each check on it is for truthiness.
   */
  id?: number
  nombre: string
  total: number
  exitosos: number
  sin_exito: number
  ingresos: number
  sueldos: number
  impuesto: number
  rendiciones: number
  costo_total: number
  margen: number
  /**
   * Already a percentage: 12.5 is printed as "12.5%", with no scaling or rounding.
   */
  roi: number
}
/**
 * The count is shown as sent and never checked against the length of `ranking`, so the two may
 * differ.
 */
type FinancialTechnicians = { total_tecnicos: number; ranking?: Technician[] }

/**
 * Takes the amount and formats it as money itself, unlike `green`, which takes finished text
 * because it colours both counts and amounts.
 */
const red = (amount: number) => <span className="text-error-ink">{money(amount)}</span>
const green = (text: string) => <span className="text-success-ink">{text}</span>

/** What each technician earned and cost. */
export function FinancieroTecnicosTab({ data }: { data: FinancialTechnicians }) {
  const { total_tecnicos, ranking = [] } = data
  // Undefined when the ranking is empty, which is why the cards use optional access and fall back
  // to a dash.
  const [best] = ranking
  // Filtering comes before cutting, so a row without an id doesn't use up a place: if the third of
  // twelve rows has none, the chart shows rows 1, 2 and 4 to 11.
  const charted = ranking.filter(({ id }) => id).slice(0, 10)
  return (
    <>
      <Kpis
        cards={[
          { titulo: 'Técnicos Activos', valor: total_tecnicos, color: 'indigo' },
          {
            titulo: 'Mejor Margen',
            valor: best?.nombre ?? '—',
            color: 'green',
            subtitulo: best && `Margen: ${money(best.margen)}`,
          },
          {
            titulo: 'Mayor Facturación',
            valor: best ? money(best.ingresos) : '—',
            color: 'blue',
            subtitulo: best?.nombre,
          },
        ]}
      />
      {charted.length > 0 && (
        <FigureCard title="Top 10 Técnicos: Ingresos vs Costos">
          <SeriesChart
            kind="bars"
            label="Ingresos y costos por técnico"
            empty="Sin datos de técnicos"
            format={money}
            tick={thousands}
            height={300}
            labelEvery={1}
            categories={charted.map(({ nombre }) => firstWord(nombre))}
            series={[
              { label: 'Ingresos', color: '#10b981', values: charted.map(({ ingresos }) => ingresos) },
              { label: 'Costos', color: '#f43f5e', values: charted.map(({ costo_total }) => costo_total) },
            ]}
          />
        </FigureCard>
      )}
      <FigureCard
        title="Ranking de Técnicos (P&L)"
        description="Resultado financiero por técnico: ingresos, costos y margen"
      >
        <FigureTable
          label="Ranking de Técnicos"
          rows={ranking}
          empty="Sin datos de técnicos"
          rowClass={({ id }) => (id ? undefined : 'bg-muted/60')}
          columns={[
            { title: '#', cell: (_, place) => <Rank place={place} /> },
            {
              title: 'Técnico',
              isName: true,
              // The test for the badge matches the one in `rowClass`; change both together, or
              // shading and badge will mark different rows.
              cell: ({ id, nombre }) => (
                <>
                  <span className="mr-2 font-medium">{nombre}</span>
                  {!id && <Badge>N/A</Badge>}
                </>
              ),
            },
            { title: 'Total', align: 'center', cell: ({ total }) => count(total) },
            { title: 'Exitosos', align: 'center', cell: ({ exitosos }) => green(count(exitosos)) },
            {
              title: 'Sin Éxito',
              align: 'center',
              cell: ({ sin_exito }) => <span className="text-error-ink">{count(sin_exito)}</span>,
            },
            { title: 'Ingresos', align: 'end', cell: ({ ingresos }) => green(money(ingresos)) },
            { title: 'Sueldos', align: 'end', cell: ({ sueldos }) => money(sueldos) },
            { title: 'Impuesto', align: 'end', cell: ({ impuesto }) => red(impuesto) },
            { title: 'Rendiciones', align: 'end', cell: ({ rendiciones }) => money(rendiciones) },
            { title: 'Costo Total', align: 'end', cell: ({ costo_total }) => red(costo_total) },
            {
              title: 'Margen',
              align: 'end',
              cell: ({ margen }) => <Gain amount={margen}>{money(margen)}</Gain>,
            },
            {
              title: 'ROI',
              align: 'end',
              // A return of exactly zero still gets the primary tone; only a negative one is shown
              // as an error.
              cell: ({ roi }) => <Badge tone={roi >= 0 ? 'primary' : 'error'}>{`${roi}%`}</Badge>,
            },
          ]}
        />
      </FigureCard>
    </>
  )
}
