import type { RingChartProps } from '@/ui/charts/RingChart'
import type { SeriesChartProps } from '@/ui/charts/SeriesChart'
import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'

/**
 * Bars, stacked bars, lines or areas in the theme's colours:
 *
 * ```tsx
 * <Card title="Incidentes de la semana">
 *   <SeriesChart kind="stacked" label="Incidentes de la semana" empty="No hubo incidentes esta semana."
 *     categories={['lun', 'mar', 'mié']}
 *     series={[{ label: 'Abiertos', tone: 'info', values: [4, 2, 7] }, { label: 'Cerrados', tone: 'success', values: [3, 3, 5] }]} />
 * </Card>
 * ```
 *
 * Colours come from `tone`, from a record's own `color`, or by themselves. `format={formatPesos}` writes money. A series may
 * have a `kind` of its own, and be measured at the right: `{ …, kind: 'lines', axis: 'right', format: formatPesos }`. Long
 * names stand beside `lying` bars. The figures can be read as a table too.
 */
export const SeriesChart = onDemand<SeriesChartProps>(
  () => import('@/ui/charts/SeriesChart').then(({ SeriesChart }) => SeriesChart),
  () => <Loading />,
)

/** Shares of a whole: `<RingChart label="Por estado" empty="…" slices={[{ label: 'Abiertos', value: 4, tone: 'info' }]} labelled />` */
export const RingChart = onDemand<RingChartProps>(
  () => import('@/ui/charts/RingChart').then(({ RingChart }) => RingChart),
  () => <Loading />,
)
