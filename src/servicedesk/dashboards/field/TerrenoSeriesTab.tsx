/*
 * Turns one payload of serial counts into six indicator cards and, below them, two side-by-side
 * cards: how the serials are spread over their states, and how many each incident has. Nothing is
 * fetched or kept in state here; all of it is worked out from the `data` prop on render. Every
 * state is drawn twice, as a share bar and as a ring slice, and both take label and colour from
 * `serialPlace`, so the two drawings agree. The two lists may be absent, and an empty one leads to
 * a "Sin datos" text while its card stays.
 */
import { FigureCard, Pair } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable } from '@/servicedesk/dashboards/FigureTable'
import { serialPlace } from '@/servicedesk/dashboards/field/fieldColours'
import { count, millions } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { ShareBar } from '@/servicedesk/dashboards/ShareBar'
import { Badge } from '@/ui/Badge'
import { RingChart } from '@/ui/RingChart'

type FieldSerials = {
  declaradas: number
  adicionales: number
  en_inventario: number
  retiradas: number
  /**
   * Must arrive as a percentage, since the card prints it unrounded with a percent sign: 37.5
   * reads "37.5% de declaradas".
   */
  porcentaje_retiradas: number
  a_retirar: number
  /**
   * Zero or less shows as a plain "$0"; above that `millions` writes it with two decimals, so
   * 1234567 reads "$1.23M".
   */
  valorizacion_retiradas: number
  /**
   * `millions` counts an absent amount as zero, so the subtitle then reads "Total: $0.00M".
   */
  valorizacion_total?: number
  /**
   * `estado` is both the React key of the bar and the lookup key for its label, so a state may
   * appear once in the list.
   */
  distribucion_estado?: { estado: string; cantidad: number }[]
  equipos_por_incidente?: { incidente: string; cantidad: number }[]
}

/** The terminals that incidents declared, and those that were brought back. */
export function TerrenoSeriesTab({ data }: { data: FieldSerials }) {
  const { en_inventario, valorizacion_retiradas: worth } = data
  // The defaults stand in for undefined alone. A list with no rows has to be left out or sent
  // empty, not as null, because `states.length` is read straight away.
  const { distribucion_estado: states = [], equipos_por_incidente: incidents = [] } = data
  return (
    <>
      <Kpis
        cards={[
          {
            titulo: 'Declaradas',
            valor: data.declaradas,
            color: 'blue',
            subtitulo: 'Serie ajustada del incidente',
            leyenda: 'Series principales declaradas en cada incidente (campo serie_ajustada)',
          },
          {
            titulo: 'Adicionales',
            valor: data.adicionales,
            color: 'purple',
            subtitulo: 'Extra al declarado',
            leyenda: 'Series retiradas que NO son la serie_ajustada del incidente',
          },
          {
            titulo: 'En Inventario',
            valor: en_inventario,
            color: 'indigo',
            subtitulo: 'Registradas en sistema',
            leyenda: 'Total de series registradas en qpl_inventario_series para casos de terreno',
          },
          {
            titulo: 'Retiradas',
            valor: data.retiradas,
            color: 'green',
            subtitulo: `${data.porcentaje_retiradas}% de declaradas`,
            leyenda: 'Series con fecha de retiro registrada',
          },
          {
            titulo: 'A Retirar',
            valor: data.a_retirar,
            color: 'amber',
            subtitulo: 'Cantidad equipos última visita',
            leyenda: 'Suma de cantidad_equipos de la última visita de cada incidente',
          },
          {
            titulo: 'Valorización',
            valor: worth > 0 ? millions(worth, 2) : '$0',
            color: 'slate',
            subtitulo: `Total: ${millions(data.valorizacion_total, 2)}`,
            leyenda: 'Valorización de series retiradas / total en inventario',
          },
        ]}
      />
      <Pair>
        <FigureCard
          title="Estado de Series en Inventario"
          description="Atendida = Poder del técnico · Retirada = Nuestra bodega · Devuelta = Devuelta a QPL"
        >
          {states.length === 0 ? (
            <p className="py-4 text-center text-muted-foreground">Sin datos</p>
          ) : (
            <div className="flex flex-col gap-4">
              {states.map(({ estado, cantidad }) => {
                // The lookup is by exact key: "retirada" gives "Retirada (Bodega)" in the
                // warehouse colour, while a state that is not listed there shows its own key in
                // the grey of `FIELD.unknown`.
                const { label, color } = serialPlace(estado)
                // The whole is the inventory count, not the sum of the states: 10 serials of 40 in
                // inventory go in as value 10 and total 40. The ring below is given the state
                // counts alone, so the two match in proportion only when the states add up to
                // `en_inventario`.
                return (
                  <ShareBar key={estado} label={label} value={cantidad} total={en_inventario} color={color} />
                )
              })}
              <RingChart
                label="Estado de las series"
                empty="Sin datos"
                format={count}
                slices={states.map(({ estado, cantidad }) => ({ ...serialPlace(estado), value: cantidad }))}
              />
            </div>
          )}
        </FigureCard>
        <FigureCard
          title="Top Incidentes por Cantidad de Series"
          description="Incidentes con mayor cantidad de equipos registrados en inventario"
        >
          <FigureTable
            label="Incidentes con más series"
            rows={incidents}
            empty="Sin datos"
            columns={[
              { title: 'Incidente', cell: ({ incidente }) => <span className="font-mono">{incidente}</span> },
              { title: 'Series', align: 'end', cell: ({ cantidad }) => <Badge>{String(cantidad)}</Badge> },
            ]}
          />
        </FigureCard>
      </Pair>
    </>
  )
}
