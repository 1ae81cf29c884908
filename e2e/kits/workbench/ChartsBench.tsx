import { formatPesos } from '@/lib/format'
import { Card } from '@/ui/Card'
import { RingChart, SeriesChart } from '@/ui/Charts'

const DAYS = ['lun', 'mar', 'mié', 'jue', 'vie', 'sáb', 'dom']

export function ChartsBench() {
  const states = [
    { label: 'Abiertos', tone: 'info', values: [4, 8, 7, 3, 9, 2, 0] },
    { label: 'Cerrados', tone: 'success', values: [3, 5, 8, 6, 4, 1, 1] },
    { label: 'Vencidos', tone: 'error', values: [1, 0, 2, 0, 1, 0, 0] },
  ] as const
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
    </div>
  )
}
