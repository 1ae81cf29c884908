/*
 * Lays out one card for each way the charts are used: stacked, lines, bars upright and lying, two
 * axes, and rings with and without labels. All figures are fixed, so the same picture comes back
 * on each load. Nothing here keeps state; the data goes straight into the props, with
 * `formatPesos` for the amounts.
 */
import { formatPesos } from '@/lib/format'
import { Card } from '@/ui/Card'
import { RingChart } from '@/ui/RingChart'
import { SeriesChart } from '@/ui/SeriesChart'

/**
 * Series that use these categories need seven values, one for each day in this order.
 */
const DAYS = ['lun', 'mar', 'mié', 'jue', 'vie', 'sáb', 'dom']

/**
 * The data holds the edge cases on purpose. "Ventas" has a `null` on Wednesday next to a real 0 on
 * Sunday, the technicians have nothing but zeros together with a sentence for `empty`, and the
 * transports have a name too long for a narrow axis. There `tick` shortens 410000 to "$410K" while
 * `format` gives the full amount. The note in "Costos" is written by hand: 3.2 of 13.9 million is
 * 23.0%, so it must be changed along with the slices.
 */
export function ChartsBench() {
  // `as const` keeps each tone as its literal type; without it they would widen to plain strings.
  const states = [
    { label: 'Abiertos', tone: 'info', values: [4, 8, 7, 3, 9, 2, 0] },
    { label: 'Cerrados', tone: 'success', values: [3, 5, 8, 6, 4, 1, 1] },
    { label: 'Vencidos', tone: 'error', values: [1, 0, 2, 0, 1, 0, 0] },
  ] as const
  // The same `as const` makes the values read-only, and a read-only tuple can't be passed where a
  // mutable array is expected, hence the copies.
  const series = states.map(state => ({ ...state, values: [...state.values] }))
  return (
    <div className="grid gap-4 md:grid-cols-2">
      <Card title="Incidentes">
        <SeriesChart kind="stacked" label="Incidentes" empty="" categories={DAYS} series={series} />
      </Card>
      <Card title="Ventas">
        <SeriesChart
          kind="lines"
          label="Ventas"
          empty=""
          categories={DAYS}
          format={value => formatPesos(value)}
          series={[
            { label: 'Este mes', values: [1_200_000, 900_000, null, 1_500_000, 1_100_000, 300_000, 0] },
            { label: 'Mes anterior', values: [800_000, 950_000, 1_000_000, 700_000, 1_300_000, 200_000, 0] },
          ]}
        />
      </Card>
      <Card title="Por estado">
        <RingChart
          label="Por estado"
          empty=""
          slices={[
            { label: 'Abiertos', value: 33 },
            { label: 'Cerrados', value: 28 },
            { label: 'En espera', value: 12 },
            { label: 'Vencidos', value: 4 },
          ]}
        />
      </Card>
      <Card title="Visitas por técnico">
        <SeriesChart
          kind="bars"
          label="Visitas por técnico"
          empty="Nadie hizo visitas esta semana."
          categories={['Ana', 'Luis']}
          series={[{ label: 'Visitas', values: [0, 0] }]}
        />
      </Card>
      <Card title="Mensajes y costo">
        <SeriesChart
          kind="bars"
          label="Mensajes y costo"
          empty=""
          categories={DAYS}
          series={[
            { label: 'Mensajes', tone: 'info', values: [120, 340, 290, 410, 380, 60, 20] },
            {
              label: 'Costo',
              tone: 'warning',
              kind: 'lines',
              axis: 'right',
              // Belongs to this series alone, so messages stay plain numbers. The costs reach
              // 40200 and the messages 410, about a hundred times less, which is why the costs
              // have the right axis: on a shared one the message bars would hardly show.
              format: value => formatPesos(value),
              values: [12_000, 31_000, 27_500, 40_200, 36_000, null, 1_900],
            },
          ]}
        />
      </Card>
      <Card title="Rendiciones por transporte">
        <SeriesChart
          kind="bars"
          lying
          label="Rendiciones por transporte"
          empty=""
          categories={['Vehículo propio', 'Bus interurbano de larga distancia', 'Taxi', 'Metro']}
          format={value => formatPesos(value)}
          tick={value => `$${value / 1000}K`}
          colors={[{ tone: 'info' }, { color: '#eab308' }, { tone: 'success' }, { tone: 'error' }]}
          series={[{ label: 'Monto', values: [410_000, 220_500, 96_000, 12_300] }]}
        />
      </Card>
      <Card title="Costos">
        <RingChart
          labelled
          label="Costos"
          empty=""
          format={value => formatPesos(value)}
          slices={[
            { label: 'RRHH', value: 9_600_000, color: '#3B82F6' },
            { label: 'Infraestructura', value: 3_200_000, color: '#8B5CF6', note: '$3.200.000 (23,0%)' },
            { label: 'Implementación', value: 700_000, color: '#F59E0B' },
            { label: 'Otros', value: 400_000, tone: 'neutral' },
          ]}
        />
      </Card>
    </div>
  )
}
