import { COLOURS, type Colour, count } from '@/servicedesk/dashboards/figures'
import { MetricCard } from '@/ui/MetricCard'

type Kpi = {
  titulo: string
  /** A number is written as a count, a text as it comes. */
  valor: number | string | null | undefined
  color?: Colour
  subtitulo?: string
  /** What is counted. */
  leyenda?: string
}

const ROWS: Record<number, string> = {
  2: 'grid-cols-2',
  3: 'grid-cols-1 phone:grid-cols-3',
  4: 'grid-cols-2 lg:grid-cols-4',
  5: 'grid-cols-2 phone:grid-cols-3 lg:grid-cols-5',
  6: 'grid-cols-2 phone:grid-cols-3 xl:grid-cols-6',
}

/** A row of figures, all in one size. */
export const Kpis = ({ cards, perRow = cards.length }: { cards: Kpi[]; perRow?: number }) => (
  <div className={`grid gap-3 ${ROWS[perRow] ?? ROWS[4]}`}>
    {cards.map(({ titulo, valor, color = 'primary', subtitulo, leyenda }) => (
      <MetricCard
        key={titulo}
        title={titulo}
        value={typeof valor === 'string' ? valor : count(valor)}
        color={COLOURS[color]}
        description={subtitulo}
        explanation={leyenda}
        beside={cards.map(({ valor }) => valor)}
      />
    ))}
  </div>
)
