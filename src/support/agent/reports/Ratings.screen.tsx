/*
 * Shows how customers rate the agents: the overall average and a chart by stars on top, a table
 * with a row per agent below. Averages and counts arrive ready in the props. The agents must come
 * ranked with the best first, because the row number is simply the place in the list and marksOf
 * takes best and worst from its two ends.
 */
import { Head } from '@inertiajs/react'
import { ChartNoAxesColumn } from 'lucide-react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { counted } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { marksOf } from '@/support/agent/reports/marks'
import { RatingDistributionBars, type StarCount } from '@/support/agent/reports/RatingDistributionBars'
import { RatingStars } from '@/support/agent/reports/RatingStars'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { SeriesChart } from '@/ui/SeriesChart'

export type AgentRatingSummary = {
  id: number
  nombre: string
  total_asignados: number
  total_cerrados: number
  total_calificados: number
  /**
   * Null for an agent without ratings, who then gets the text for unrated and neither of the two
   * badges.
   */
  promedio: number | null
  /**
   * The bars measure these totals against total_calificados, so both have to count the same
   * ratings.
   */
  distribucion: StarCount[]
}

/**
 * Colours of the big chart, one for each star. The small bars in the table have a coarser scale of
 * their own with three colours, so a change here doesn't reach them.
 */
const RATING_STAR_COLORS: Record<number, string> = {
  1: '#ef4444',
  2: '#f97316',
  3: '#eab308',
  4: '#84cc16',
  5: '#22c55e',
}

type RatingsProps = {
  agentes: AgentRatingSummary[]
  general: { promedio: number | null; total: number; distribucion: StarCount[] }
}

export default function Ratings({ agentes, general }: RatingsProps) {
  const { isMobile } = useDeviceDetection()
  // With a single rated agent worst is undefined, so nobody is marked both best and worst. With
  // none, both are undefined and match no id.
  const { best, worst } = marksOf(agentes)
  // Built during render because the cells need the ranking and its marks, and because a phone
  // leaves out the distribution column.
  const columns: Column<AgentRatingSummary>[] = [
    {
      key: 'agente',
      header: 'Agente',
      width: '26%',
      // indexOf compares objects by identity, so the table has to pass on the very objects it got
      // as rows. The first agent gets 1.
      cell: agent => (
        <span className="flex items-center gap-2">
          <span className="w-5 shrink-0 font-mono text-muted-foreground">{agentes.indexOf(agent) + 1}</span>
          <span className="flex min-w-0 flex-wrap items-center gap-x-2 gap-y-1">
            {agent.nombre}
            {agent.id === best && <Badge tone="success">Mejor</Badge>}
            {agent.id === worst && <Badge tone="error">Peor</Badge>}
          </span>
        </span>
      ),
    },
    { key: 'asignados', header: 'Asignados', cell: agent => agent.total_asignados },
    { key: 'cerrados', header: 'Cerrados', cell: agent => agent.total_cerrados },
    {
      key: 'calificados',
      header: 'Calificados',
      // A count of zero is still printed, only in a muted colour.
      cell: agent => (
        <span className={agent.total_calificados ? undefined : 'text-muted-foreground'}>
          {agent.total_calificados}
        </span>
      ),
    },
    {
      key: 'promedio',
      header: 'Promedio',
      // The choice of null matters here: with && a promedio of 0 would be printed as a stray 0
      // beside the text for unrated.
      cell: agent => (
        <span className="flex items-center gap-2">
          <RatingStars value={agent.promedio} />
          {agent.promedio ? <span className="tabular-nums">{agent.promedio.toFixed(1)}</span> : null}
        </span>
      ),
    },
    ...(isMobile
      ? []
      : [
          {
            key: 'distribucion',
            header: 'Distribución',
            // An agent without ratings has a total of 0, for which the bars show a dash.
            cell: agent => (
              <RatingDistributionBars entries={agent.distribucion} total={agent.total_calificados} />
            ),
          } satisfies Column<AgentRatingSummary>,
        ]),
  ]
  // In the chart each star is a series of its own, so that it can have its own colour and label. A
  // series holds a number only at its own place and null elsewhere: of five entries the third
  // gives null, null, its total, null, null. Stacking the series therefore never puts two stars on
  // top of each other, and each category shows one bar.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Calificaciones"
          subtitle="Cómo evalúan los clientes la atención de cada agente"
          icon={<ChartNoAxesColumn />}
        />
      }
    >
      <Head title="Calificaciones - Soporte Técnico" />
      <div className="grid gap-4 lg:grid-cols-[minmax(0,1fr)_minmax(0,2fr)]">
        <Card title="Promedio general" className="flex flex-col items-start gap-2">
          {general.promedio ? (
            <p className="font-semibold text-3xl tabular-nums">{general.promedio.toFixed(1)}</p>
          ) : null}
          <RatingStars value={general.promedio} size="lg" />
          <p className="text-muted-foreground">
            {counted(general.total, 'ticket calificado', 'tickets calificados')}
          </p>
        </Card>
        <Card title="Por estrellas">
          <SeriesChart
            kind="stacked"
            label="Calificaciones por estrellas"
            empty="Todavía ningún cliente ha calificado un ticket."
            height={180}
            categories={general.distribucion.map(({ star }) => `${star}★`)}
            series={general.distribucion.map(({ star, total }, place) => ({
              label: `${star}★`,
              color: RATING_STAR_COLORS[star],
              values: general.distribucion.map((_, at) => (at === place ? total : null)),
            }))}
          />
        </Card>
      </div>
      <DataTable
        label="Agentes"
        rows={agentes}
        rowKey={agent => agent.id}
        columns={columns}
        empty={<EmptyState title="No hay agentes" />}
      />
    </AppLayout>
  )
}
