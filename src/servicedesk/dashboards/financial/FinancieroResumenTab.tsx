/*
 * Lays out the financial summary of a period: eight figure cards, then a ring of the expense parts
 * beside a chart by month, then a table of the same months. The totals, averages and margins come
 * ready in `data`; the component only formats them and works out a share and a colour for each
 * expense part. One `months` list feeds both chart and table, so both keep the same order. With no
 * months the chart card stays and is handed its empty text, while the table card is left out
 * altogether.
 */
import { counted } from '@/lib/format'
import { FigureCard, Pair } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable, Gain } from '@/servicedesk/dashboards/FigureTable'
import { count, millions, money, percent, share } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { RingChart } from '@/ui/RingChart'
import { SeriesChart } from '@/ui/SeriesChart'

/**
 * One row of the monthly table and one category of the chart. `margen` is read as sent, not
 * computed from the two amounts before it, so a payload whose figures disagree is shown as it is.
 */
type Month = {
  mes: string
  total_casos: number
  exitosos: number
  facturacion: number
  gastos: number
  margen: number
}
type FinancialSummary = {
  facturacion_total: number
  gastos_total: number
  /**
   * The sign picks the colour of the card: zero or more is green, anything below zero is red.
   */
  margen: number
  margen_pct: number
  valor_ticket_clp: number
  /**
   * By the legends on the cards, this divides by all tickets, while the next field divides by the
   * successful ones only. Expenses of 600 over 30 tickets give 20, and revenue of 900 over 20
   * successes gives 45, so the difference of the two is no margin per ticket.
   */
  costo_por_ticket: number
  ingreso_por_ticket_exitoso: number
  exitosos: number
  total_casos: number
  coordinados: number
  /**
   * The note of a slice sets `monto` against `gastos_total`, not against the sum of the parts, so
   * parts that add up to less than the total leave percentages short of 100. A missing or empty
   * `color` falls back to the palette.
   */
  distribucion_gastos?: { concepto: string; monto: number; color?: string }[]
  /**
   * Shown in the order received and at full length: nothing here sorts the months or cuts them to
   * the six that the chart's title speaks of.
   */
  evolucion_mensual?: Month[]
}

const PALETTE = ['#f59e0b', '#6366f1', '#e11d48', '#0ea5e9', '#8b5cf6']
/**
 * Wraps around when there are more slices than colours: place 4 takes the last of the five, place
 * 5 starts again with the first, and place 7 gets the third. Two slices five places apart
 * therefore share a colour unless they bring their own.
 */
export const sliceColour = (place: number) => PALETTE[place % PALETTE.length]

/** What the period earned, cost and left. */
export function FinancieroResumenTab({ data }: { data: FinancialSummary }) {
  // The defaults stand in for missing lists only; a null would pass through and break the `map`
  // calls below.
  const { distribucion_gastos: parts = [], evolucion_mensual: months = [], gastos_total } = data
  return (
    <>
      <Kpis
        perRow={4}
        cards={[
          {
            titulo: 'Facturación Total',
            valor: money(data.facturacion_total),
            color: 'green',
            subtitulo: counted(data.exitosos, 'ticket exitoso', 'tickets exitosos'),
            leyenda: 'Ingresos: exitosos × valor UF × tipo de cambio',
          },
          {
            titulo: 'Gastos Totales',
            valor: money(gastos_total),
            color: 'red',
            subtitulo: 'Rendiciones + Sueldos + Impuesto',
            leyenda: 'Rendiciones + (exitosos × sueldo) + impuesto boleta',
          },
          {
            titulo: 'Margen Neto',
            valor: money(data.margen),
            color: data.margen >= 0 ? 'green' : 'red',
            subtitulo: `Margen: ${percent(data.margen_pct)}`,
            leyenda: 'Facturación - Gastos Totales',
          },
          {
            titulo: 'Valor por Ticket',
            valor: money(data.valor_ticket_clp),
            color: 'blue',
            subtitulo: 'Promedio por ticket exitoso',
            leyenda: 'Basado en precios por zona y región',
          },
          {
            titulo: 'Tickets Exitosos',
            valor: data.exitosos,
            color: 'green',
            subtitulo: `de ${count(data.total_casos)} totales`,
          },
          {
            titulo: 'Costo por Ticket',
            valor: money(data.costo_por_ticket),
            color: 'amber',
            leyenda: 'Gastos totales ÷ Total tickets',
          },
          {
            titulo: 'Ingreso por Exitoso',
            valor: money(data.ingreso_por_ticket_exitoso),
            color: 'indigo',
            leyenda: 'Facturación ÷ Exitosos',
          },
          {
            titulo: 'En Terreno',
            valor: data.coordinados,
            color: 'slate',
            subtitulo: 'Coordinados pendientes',
          },
        ]}
      />
      <Pair>
        <FigureCard title="Distribución de Gastos" description="Composición del gasto total" isCentred>
          <RingChart
            label="Distribución de Gastos"
            empty="No hubo gastos en el período."
            format={money}
            slices={parts.map(({ concepto, monto, color }, place) => ({
              label: concepto,
              value: monto,
              color: color || sliceColour(place),
              note: `${money(monto)} (${share(monto, gastos_total)}%)`,
            }))}
          />
          <p className="mt-2 font-medium">Total: {money(gastos_total)}</p>
        </FigureCard>
        <FigureCard title="Evolución Mensual (6 meses)" description="Facturación vs Gastos vs Margen">
          <SeriesChart
            kind="bars"
            label="Evolución Mensual"
            empty="No hay visitas en estos meses."
            format={money}
            tick={millions}
            categories={months.map(({ mes }) => mes)}
            series={[
              { label: 'Facturación', color: '#10b981', values: months.map(month => month.facturacion) },
              { label: 'Gastos', color: '#f43f5e', values: months.map(({ gastos }) => gastos) },
              {
                label: 'Margen',
                // Dark on light ground, and light on dark.
                color: 'color-mix(in srgb, #4f46e5 55%, var(--color-foreground))',
                kind: 'lines',
                values: months.map(({ margen }) => margen),
              },
            ]}
          />
        </FigureCard>
      </Pair>
      {months.length > 0 && (
        <FigureCard title="Detalle Mensual">
          <FigureTable
            label="Detalle Mensual"
            rows={months}
            empty="Sin datos"
            columns={[
              {
                title: 'Mes',
                // The small line under the month repeats the counts of the next two columns, such
                // as "8 de 10", so a change to those figures has to be made in both places.
                cell: ({ mes, total_casos, exitosos }) => (
                  <>
                    {mes}
                    <span className="block text-muted-foreground text-xs phone:hidden">
                      {count(exitosos)} de {count(total_casos)}
                    </span>
                  </>
                ),
              },
              {
                title: 'Casos',
                align: 'end',
                isForDesks: true,
                cell: ({ total_casos }) => count(total_casos),
              },
              { title: 'Exitosos', align: 'end', isForDesks: true, cell: ({ exitosos }) => count(exitosos) },
              {
                title: 'Facturación',
                align: 'end',
                cell: ({ facturacion }) => <span className="text-success-ink">{money(facturacion)}</span>,
              },
              {
                title: 'Gastos',
                align: 'end',
                cell: ({ gastos }) => <span className="text-error-ink">{money(gastos)}</span>,
              },
              {
                title: 'Margen',
                align: 'end',
                // `Gain` gets the raw number besides the formatted text, because the sign can't be
                // read reliably from text that `money` has already shaped.
                cell: ({ margen }) => <Gain amount={margen}>{money(margen)}</Gain>,
              },
            ]}
          />
        </FigureCard>
      )}
    </>
  )
}
