/*
 * Presents how field visits are spread over the technicians: two summary cards, a stacked chart of
 * the first ten, and a table of the whole ranking. The three parts read the same `ranking` list in
 * the order it arrives, so the place in the table and the place in the chart agree. The average is
 * the one figure worked out here; the rest is shown as sent. Without a ranking, the chart and the
 * table each give way to "Sin datos".
 */
import { FigureCard } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable, Rank } from '@/servicedesk/dashboards/FigureTable'
import { FIELD } from '@/servicedesk/dashboards/field/fieldColours'
import { count, firstWord } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { SeriesChart } from '@/ui/SeriesChart'

type Technician = {
  id?: number
  /**
   * The chart shortens it to its first word, or "N/A" when blank, to fit ten labels on the axis;
   * the table shows it whole.
   */
  nombre: string
  total: number
  exitosos: number
  sin_exito: number
  coordinados: number
  /**
   * Already a percentage: 85 reads "85%", and a fraction such as 0.85 would read "0.85%".
   */
  efectividad: number
  promedio_horas?: number | null
}
type FieldTechnicians = { total_tecnicos: number; ranking?: Technician[] }

/** Who closed how many visits, and how. */
export function TerrenoTecnicosTab({ data }: { data: FieldTechnicians }) {
  const { total_tecnicos, ranking = [] } = data
  // Adds up the whole ranking, not just the ten on the chart, because it is divided by
  // `total_tecnicos`. Totals of 10, 7 and 5 over 3 technicians make 22 / 3, shown as 7. The
  // average holds as long as the ranking covers the same technicians as that count; a count of
  // zero shows 0 instead of dividing.
  const all = ranking.reduce((sum, { total }) => sum + total, 0)
  // Nothing is sorted here, so whoever sends the ranking decides who the first ten are. A shorter
  // list is taken whole.
  const top = ranking.slice(0, 10)
  return (
    <>
      <Kpis
        cards={[
          {
            titulo: 'Total Técnicos',
            valor: total_tecnicos,
            color: 'indigo',
            subtitulo: 'Con casos de terreno en el período',
          },
          {
            titulo: 'Promedio por Técnico',
            valor: total_tecnicos > 0 ? Math.round(all / total_tecnicos) : 0,
            color: 'blue',
            subtitulo: 'Casos promedio asignados',
          },
        ]}
      />
      <FigureCard title="Rendimiento por Técnico (Top 10)">
        {top.length === 0 ? (
          <p className="py-10 text-center text-muted-foreground">Sin datos</p>
        ) : (
          <SeriesChart
            kind="stacked"
            label="Rendimiento por técnico"
            empty="Sin datos"
            format={count}
            height={350}
            labelEvery={1}
            categories={top.map(({ nombre }) => firstWord(nombre))}
            series={[
              { label: 'Exitosos', color: FIELD.success, values: top.map(row => row.exitosos) },
              { label: 'Sin éxito', color: FIELD.failure, values: top.map(row => row.sin_exito) },
              { label: 'Coordinados', color: FIELD.pending, values: top.map(row => row.coordinados) },
            ]}
          />
        )}
      </FigureCard>
      <FigureCard title="Ranking de Técnicos">
        <FigureTable
          label="Ranking de técnicos"
          rows={ranking}
          empty="Sin datos"
          columns={[
            { title: '#', cell: (_, place) => <Rank place={place} /> },
            {
              title: 'Técnico',
              isName: true,
              cell: ({ nombre }) => <span className="font-medium">{nombre}</span>,
            },
            { title: 'Total', align: 'end', cell: ({ total }) => total },
            {
              title: 'Exitosos',
              align: 'end',
              cell: ({ exitosos }) => <span className="text-success-ink">{exitosos}</span>,
            },
            {
              title: 'Sin Éxito',
              align: 'end',
              cell: ({ sin_exito }) => <span className="text-error-ink">{sin_exito}</span>,
            },
            { title: 'Efectividad', align: 'end', cell: ({ efectividad }) => `${efectividad}%` },
            {
              title: 'Tiempo Prom.',
              align: 'end',
              // Null, absent and 0 hours all show as a dash; 2.5 shows as "2.5h".
              cell: ({ promedio_horas }) => (promedio_horas ? `${promedio_horas}h` : '—'),
            },
          ]}
        />
      </FigureCard>
    </>
  )
}
