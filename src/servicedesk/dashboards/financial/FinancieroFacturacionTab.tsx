/*
 * Breaks the revenue down by zone, by category and by day, beneath three summary cards. Shares,
 * totals and running sums arrive ready in `data`; only the margin of each zone is worked out here.
 * Each section depends on its own list and disappears when that list is absent or empty, so the
 * summary cards may stand alone. The zone list feeds both the tiles and the bars below them, in
 * the same order.
 */
import clsx from 'clsx'
import { counted, formatDay } from '@/lib/format'
import { FigureCard } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable } from '@/servicedesk/dashboards/FigureTable'
import { axisDay, count, millions, money, share, thousands } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { Badge } from '@/ui/Badge'
import { SeriesChart } from '@/ui/SeriesChart'

type ZoneRevenue = {
  /**
   * Also the React key of the tile, so a zone may appear once. The values with a heading of their
   * own are the keys of `ZONES`; "sin_zona" gets a dashed border.
   */
  zona: string
  /**
   * Names the zone on the chart axis. The tile does not read it and takes its heading from
   * `ZONES`, so a change of wording has to be made in both places.
   */
  label: string
  porcentaje: number
  facturacion: number
  cantidad: number
  /**
   * What the technicians get for this zone; taken from `facturacion` to give the margin, so both
   * have to be in the same currency.
   */
  pago_tecnico: number
}
type FinancialRevenue = {
  facturacion_total: number
  valor_ticket_clp: number
  valor_uf_clp: number
  exitosos: number
  por_zona?: ZoneRevenue[]
  /**
   * `categoria` serves as the React key and must not repeat. `porcentaje` is printed as sent, with
   * a percent sign after it.
   */
  por_categoria?: { categoria: string; porcentaje: number; facturacion: number; exitosos: number }[]
  /**
   * One row per point of the chart. `fecha` is expected as "2025-01-15", which the axis shows as
   * "15/1"; text that does not split into a month and a day is shown unchanged. `acumulado` has to
   * be the running sum already, since nothing is added up here.
   */
  facturacion_acumulada?: { fecha: string; diario: number; acumulado: number }[]
  /**
   * Feeds the daily table, apart from the list above: either may be sent without the other, and
   * the rows are shown in the order they come.
   */
  facturacion_diaria?: { fecha: string; exitosos: number; facturacion: number }[]
}

/**
 * Heading and text colour by zone key, with a second shade for the dark theme. The class names are
 * written out in full because Tailwind finds classes by scanning the source text and would miss
 * names put together at run time.
 */
const ZONES: Record<string, { label: string; ink: string }> = {
  cercana: { label: 'Zona Cercana', ink: 'text-emerald-700 dark:text-emerald-400' },
  lejana: { label: 'Zona Lejana', ink: 'text-indigo-600 dark:text-indigo-400' },
  extrema: { label: 'Zona Extrema', ink: 'text-amber-700 dark:text-amber-400' },
}
/**
 * Serves "sin_zona" and also any key that `ZONES` does not know, so a new zone reads "Sin Zona" on
 * its tile until it is added there.
 */
const NO_ZONE = { label: 'Sin Zona', ink: 'text-slate-500 dark:text-slate-400' }

/**
 * Shared by the zone and the category lists so that their grids line up: one column, two from the
 * `phone` breakpoint and four from `xl`.
 */
const TILES = 'grid grid-cols-1 gap-3 phone:grid-cols-2 xl:grid-cols-4'
const TILE = 'flex flex-col gap-1 rounded-md border border-border p-3'

/**
 * Draws one zone as a list item, so it belongs inside the `ul` of the tab. The margin line is left
 * out when nothing was earned, since a share of zero revenue says nothing.
 */
function ZoneTile({ zone }: { zone: ZoneRevenue }) {
  const { zona, porcentaje, facturacion, cantidad, pago_tecnico } = zone
  const { label, ink } = ZONES[zona] ?? NO_ZONE
  // With 200000 earned and 150000 paid, the margin is 50000 and `share` gives "25", so the line
  // reads "Margen: $50.000 (25%)". Paying more than was earned gives a negative amount and a
  // negative share: 100000 against 120000 makes -20%.
  const margin = facturacion - pago_tecnico
  return (
    <li className={clsx(TILE, zona === 'sin_zona' && 'border-dashed')}>
      <p className="flex items-center justify-between gap-2 font-medium">
        {label} <Badge>{`${porcentaje}%`}</Badge>
      </p>
      <p className={clsx('font-semibold text-xl tabular-nums', ink)}>{money(facturacion)}</p>
      <p className="text-muted-foreground text-xs">{counted(cantidad, 'ticket')}</p>
      <p className="flex justify-between gap-2 border-border border-t pt-2">
        <span className="text-muted-foreground">Pago técnico</span> {money(pago_tecnico)}
      </p>
      {facturacion > 0 && (
        <p className="text-muted-foreground text-xs">
          Margen: {money(margin)} ({share(margin, facturacion, { decimals: 0 })}%)
        </p>
      )}
    </li>
  )
}

/** Where and when the money was earned. */
export function FinancieroFacturacionTab({ data }: { data: FinancialRevenue }) {
  // Absent lists become empty ones, and the length checks below then leave out the whole card,
  // title included.
  const { por_zona: zones = [], por_categoria: categories = [] } = data
  // `growing` is drawn on two scales: daily amounts as bars with ticks in thousands, the running
  // sum as a line on the right axis in millions. On one scale the sum would soon flatten the bars.
  // `millions` is handed over as it is, so a second argument from the chart would be taken as its
  // number of decimals.
  const { facturacion_acumulada: growing = [], facturacion_diaria: daily = [] } = data
  return (
    <>
      <Kpis
        cards={[
          {
            titulo: 'Facturación Total',
            valor: money(data.facturacion_total),
            color: 'green',
            subtitulo: counted(data.exitosos, 'ticket exitoso', 'tickets exitosos'),
          },
          {
            titulo: 'Valor por Ticket',
            valor: money(data.valor_ticket_clp),
            color: 'blue',
            subtitulo: 'Promedio por exitoso',
          },
          {
            titulo: 'Valor UF',
            valor: money(data.valor_uf_clp),
            color: 'indigo',
            subtitulo: 'Tipo de cambio CLP',
          },
        ]}
      />
      {zones.length > 0 && (
        <FigureCard
          title="Facturación por Zona Geográfica"
          description="Ingresos del cliente y pago al técnico desglosado por zona"
        >
          <ul className={`mb-4 ${TILES}`}>
            {zones.map(zone => (
              <ZoneTile key={zone.zona} zone={zone} />
            ))}
          </ul>
          <SeriesChart
            kind="bars"
            label="Facturación por zona"
            empty="Sin facturación"
            format={money}
            tick={thousands}
            height={200}
            categories={zones.map(({ label }) => label)}
            series={[
              {
                label: 'Facturación (cliente)',
                color: '#10b981',
                values: zones.map(({ facturacion }) => facturacion),
              },
              {
                label: 'Pago Técnico',
                color: '#6366f1',
                values: zones.map(({ pago_tecnico }) => pago_tecnico),
              },
            ]}
          />
        </FigureCard>
      )}
      {categories.length > 0 && (
        <FigureCard title="Facturación por Categoría">
          <ul className={TILES}>
            {categories.map(({ categoria, porcentaje, facturacion, exitosos }) => (
              <li key={categoria} className={TILE}>
                <p className="flex items-center justify-between gap-2 font-medium">
                  <span className="min-w-0 truncate">{categoria}</span> <Badge>{`${porcentaje}%`}</Badge>
                </p>
                <p className="font-semibold text-success-ink text-xl tabular-nums">{money(facturacion)}</p>
                <p className="text-muted-foreground text-xs">
                  {counted(exitosos, 'ticket exitoso', 'tickets exitosos')}
                </p>
              </li>
            ))}
          </ul>
        </FigureCard>
      )}
      {growing.length > 0 && (
        <FigureCard title="Facturación Acumulada" description="Evolución diaria de facturación y acumulado">
          <SeriesChart
            kind="bars"
            label="Facturación acumulada"
            empty="Sin facturación en el período."
            format={money}
            tick={thousands}
            height={280}
            categories={growing.map(({ fecha }) => axisDay(fecha))}
            series={[
              {
                label: 'Facturación Diaria',
                color: 'color-mix(in srgb, #10b981 65%, transparent)',
                values: growing.map(({ diario }) => diario),
              },
              {
                label: 'Acumulado',
                color: '#4f46e5',
                kind: 'lines',
                axis: 'right',
                format: millions,
                values: growing.map(({ acumulado }) => acumulado),
              },
            ]}
          />
        </FigureCard>
      )}
      {daily.length > 0 && (
        <FigureCard title="Detalle Diario">
          <FigureTable
            label="Detalle Diario"
            rows={daily}
            empty="Sin datos"
            isTall
            columns={[
              { title: 'Fecha', cell: ({ fecha }) => formatDay(fecha) },
              { title: 'Exitosos', align: 'end', cell: ({ exitosos }) => count(exitosos) },
              {
                title: 'Facturación',
                align: 'end',
                cell: ({ facturacion }) => <span className="text-success-ink">{money(facturacion)}</span>,
              },
            ]}
          />
        </FigureCard>
      )}
    </>
  )
}
