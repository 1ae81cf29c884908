/*
 * Shows the costs of a period: eight summary cards, expense reports by transport and by type, what
 * has been paid back, and a table of the dearest reports. Every amount comes ready in `data` and
 * is only formatted here. The two chart cards keep their place when there is no data and show a
 * sentence instead, so the pair stays balanced; the table card is dropped altogether. Ring colours
 * come from `sliceColour`, which is shared with the summary tab.
 */
import { counted } from '@/lib/format'
import { FigureCard, Pair } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable } from '@/servicedesk/dashboards/FigureTable'
import { count, money } from '@/servicedesk/dashboards/figures'
import { sliceColour } from '@/servicedesk/dashboards/financial/FinancieroResumenTab'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { Badge } from '@/ui/Badge'
import { RingChart } from '@/ui/RingChart'
import { SeriesChart } from '@/ui/SeriesChart'

/**
 * One shape for both breakdowns; `tipo` is shown as the label just as it is sent, a transport in
 * one list and a kind of report in the other.
 */
type Amounts = { tipo: string; monto: number }[]
type Report = {
  id: number
  tipo_rendicion: string
  tipo_transporte: string
  /**
   * Null where no distance goes with the report; the table treats 0 the same way.
   */
  kilometros: number | null
  monto: number
  estado: string
}
/**
 * The totals are required and the three lists are optional. No total is checked against another
 * here, so sums that must agree, such as paid and unpaid reports, have to agree before they are
 * sent.
 */
type FinancialExpenses = {
  gastos_total: number
  rendiciones_total: number
  rendiciones_cantidad: number
  sueldos_total: number
  sueldos_cantidad: number
  impuesto_total: number
  /**
   * Printed unrounded before "% retención", so it has to be a percentage and not a fraction: 14.5
   * reads "14.5% retención".
   */
  impuesto_pct: number
  rendiciones_aprobadas: number
  rendiciones_pendientes: number
  rendiciones_rechazadas: number
  rendicion_promedio: number
  rendiciones_pagadas: number
  rendiciones_no_pagadas: number
  por_transporte?: Amounts
  /**
   * A slice is coloured by its place in this list, not by its `tipo`, so a type may change colour
   * when the order changes.
   */
  por_tipo_rendicion?: Amounts
  /**
   * Expected in order of cost and already cut to ten: the card is titled "Top 10", and the table
   * shows every row it gets, in the order given.
   */
  top_rendiciones?: Report[]
}

/**
 * Takes the place of a chart that has no rows. The children are typed as a single string, so it
 * holds plain text and no markup.
 */
const Nothing = ({ children }: { children: string }) => (
  <p className="py-10 text-center text-muted-foreground">{children}</p>
)

/** What the period cost, and for what. */
export function FinancieroGastosTab({ data }: { data: FinancialExpenses }) {
  // The empty defaults lead to different results: without `transports` or `kinds` the card stays
  // and shows its sentence, while without `top` the whole table card is left out.
  const { por_transporte: transports = [], por_tipo_rendicion: kinds = [], top_rendiciones: top = [] } = data
  return (
    <>
      <Kpis
        perRow={4}
        cards={[
          { titulo: 'Gasto Total', valor: money(data.gastos_total), color: 'red' },
          {
            titulo: 'Rendiciones',
            valor: money(data.rendiciones_total),
            color: 'amber',
            subtitulo: counted(data.rendiciones_cantidad, 'rendición', 'rendiciones'),
          },
          {
            titulo: 'Sueldos Técnicos',
            valor: money(data.sueldos_total),
            color: 'indigo',
            subtitulo: counted(data.sueldos_cantidad, 'ticket exitoso', 'tickets exitosos'),
          },
          {
            titulo: 'Retención Boleta',
            valor: money(data.impuesto_total),
            color: 'red',
            subtitulo: `${data.impuesto_pct}% retención`,
          },
          { titulo: 'Rend. Aprobadas', valor: money(data.rendiciones_aprobadas), color: 'green' },
          { titulo: 'Rend. Pendientes', valor: money(data.rendiciones_pendientes), color: 'amber' },
          { titulo: 'Rend. Rechazadas', valor: money(data.rendiciones_rechazadas), color: 'red' },
          { titulo: 'Rendición Promedio', valor: money(data.rendicion_promedio), color: 'slate' },
        ]}
      />
      <Pair>
        <FigureCard title="Rendiciones por Transporte">
          {transports.length === 0 ? (
            <Nothing>Sin datos de transporte</Nothing>
          ) : (
            <SeriesChart
              kind="bars"
              lying
              label="Rendiciones por Transporte"
              empty="Sin datos de transporte"
              format={money}
              height={250}
              categories={transports.map(({ tipo }) => tipo)}
              series={[{ label: 'Monto', color: '#f59e0b', values: transports.map(({ monto }) => monto) }]}
            />
          )}
        </FigureCard>
        <FigureCard title="Rendiciones por Tipo">
          {kinds.length === 0 ? (
            <Nothing>Sin datos de tipo</Nothing>
          ) : (
            <RingChart
              label="Rendiciones por Tipo"
              empty="Sin datos de tipo"
              format={money}
              slices={kinds.map(({ tipo, monto }, place) => ({
                label: tipo,
                value: monto,
                color: sliceColour(place),
              }))}
            />
          )}
        </FigureCard>
      </Pair>
      <Kpis
        cards={[
          { titulo: 'Rendiciones Pagadas', valor: money(data.rendiciones_pagadas), color: 'green' },
          { titulo: 'Rend. Sin Pagar', valor: money(data.rendiciones_no_pagadas), color: 'amber' },
        ]}
      />
      {top.length > 0 && (
        <FigureCard title="Top 10 Rendiciones más Costosas">
          <FigureTable
            label="Rendiciones más costosas"
            rows={top}
            empty="Sin datos"
            columns={[
              { title: 'ID', cell: ({ id }) => <span className="font-mono">{id}</span> },
              { title: 'Tipo', cell: ({ tipo_rendicion }) => tipo_rendicion },
              { title: 'Transporte', cell: ({ tipo_transporte }) => tipo_transporte },
              {
                title: 'Km',
                align: 'end',
                // Null and 0 both show as a dash, so a report without distance does not read as a
                // trip of 0 km.
                cell: ({ kilometros }) => (kilometros ? count(kilometros) : '—'),
              },
              { title: 'Monto', align: 'end', cell: ({ monto }) => <b>{money(monto)}</b> },
              {
                title: 'Estado',
                // Only the exact text "aprobado" gets the accented tone. Every other state, a
                // different spelling or capital letter included, stays neutral and is shown as
                // sent.
                cell: ({ estado }) => (
                  <Badge tone={estado === 'aprobado' ? 'primary' : 'neutral'}>{estado}</Badge>
                ),
              },
            ]}
          />
        </FigureCard>
      )}
    </>
  )
}
