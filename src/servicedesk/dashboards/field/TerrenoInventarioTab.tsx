/*
 * Shows where the terminals are, first across the whole system and then for the chosen period, and
 * ends with the latest pickups. Both sets of counts go through the same helper, which gives the
 * ring and the bar chart their labels and colours. The strip of percentages uses figures that
 * arrive ready made, and only the remainder is worked out here. The parts for which there is no
 * data are left out or fall back to an empty text.
 */
import { FigureCard } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable } from '@/servicedesk/dashboards/FigureTable'
import { serialPlace } from '@/servicedesk/dashboards/field/fieldColours'
import { count, millions } from '@/servicedesk/dashboards/figures'
import { Kpis } from '@/servicedesk/dashboards/Kpis'
import { Badge } from '@/ui/Badge'
import { RingChart } from '@/ui/RingChart'
import { SeriesChart } from '@/ui/SeriesChart'

/**
 * Every count may be missing. `total` can exceed the sum of the other three, since terminals may
 * also be in places not listed here.
 */
type Places = { total?: number; atendidas?: number; retiradas?: number; devueltas?: number }
type Pickup = {
  serie: string
  incidente: string
  comercio: string
  estado: string
  /**
   * Null, missing and the empty string all show as a dash.
   */
  retirado_por?: string | null
  valorizado?: number | null
}
/**
 * `global` ignores the period filter, while `periodo` follows it, so the two are not expected to
 * agree.
 */
type FieldInventory = {
  global?: Places & {
    valorizacion_total?: number
    porcentaje_atendidas?: number
    porcentaje_retiradas?: number
    porcentaje_devueltas?: number
  }
  periodo?: Places
  ultimos_retiros?: Pickup[]
}

/**
 * Turns the counts into chart entries in a fixed order and drops the zeros, so no empty slice or
 * bar is drawn. With 12 attended, 0 picked up and 3 returned, two entries remain. Missing counts
 * are read as 0 and dropped too.
 */
const slicesOf = ({ atendidas = 0, retiradas = 0, devueltas = 0 }: Places) =>
  [
    { ...serialPlace('atendida'), value: atendidas },
    { ...serialPlace('retirada'), value: retiradas },
    { ...serialPlace('devuelta'), value: devueltas },
  ].filter(({ value }) => value > 0)

/**
 * The most pickups the table lists. They are cut in the order they arrive, with no sorting here,
 * so the newest must come first.
 */
const SHOWN = 15

/** Where the terminals are now: all of them, and those of the period. */
export function TerrenoInventarioTab({ data }: { data: FieldInventory }) {
  // An absent section becomes an empty object, so the reads below give undefined instead of
  // throwing. The defaults do not cover null.
  const { global: all = {}, periodo: own = {}, ultimos_retiros: latest = [] } = data
  const slices = slicesOf(all)
  // The chart takes its categories, colours and values from this one array, which keeps them
  // matched by position. It can be empty while the period total is above 0, and then the chart's
  // own empty text explains that none is in these three places.
  const bars = slicesOf(own)
  // Unlike the slices, these keep their zeros, so the legend names all three places whatever the
  // figures. Parts of 20, 15 and 5 leave a remainder of 60, shown as "Otras 60.0%". A remainder
  // under 0.1 is hidden, which also swallows tiny leftovers of floating point sums. With no slices
  // the remainder is set to 0, or else an empty inventory would read as 100% elsewhere.
  const parts = [
    { name: 'Atendida', part: all.porcentaje_atendidas ?? 0, color: serialPlace('atendida').color },
    { name: 'Retirada', part: all.porcentaje_retiradas ?? 0, color: serialPlace('retirada').color },
    { name: 'Devuelta', part: all.porcentaje_devueltas ?? 0, color: serialPlace('devuelta').color },
  ]
  /** Still at their merchants, for the most part. */
  const elsewhere = slices.length > 0 ? 100 - parts.reduce((sum, { part }) => sum + part, 0) : 0
  // A segment of the strip prints its number only above 10%, as narrower ones have little room for
  // it. The line under the strip repeats all three, so no figure is lost.
  return (
    <>
      <FigureCard
        title="Estado Actual del Inventario (Global)"
        description="Estado de TODAS las series del sistema, sin filtro de período. Atendida = en poder del técnico · Retirada = en nuestra bodega · Devuelta = devuelta a QPL"
      >
        <div className="grid grid-cols-1 items-center gap-6 phone:grid-cols-2">
          <div className="flex min-w-0 flex-col gap-4">
            <Kpis
              cards={[
                { titulo: 'Atendida', valor: all.atendidas, color: 'amber', subtitulo: 'Poder del Técnico' },
                { titulo: 'Retirada', valor: all.retiradas, color: 'indigo', subtitulo: 'En Bodega' },
                { titulo: 'Devuelta', valor: all.devueltas, color: 'green', subtitulo: 'Devuelta a QPL' },
              ]}
            />
            <div className="flex flex-col gap-2 rounded-md bg-muted p-3">
              <p className="flex flex-wrap justify-between gap-x-3">
                <span>Distribución ({count(all.total)} total)</span>
                <span>Valorización: {millions(all.valorizacion_total, 2)}</span>
              </p>
              <div className="flex h-6 overflow-hidden rounded-md bg-card font-semibold text-white text-xs">
                {parts.map(({ name, part, color }) => (
                  <span
                    key={name}
                    className="flex items-center justify-center"
                    style={{ width: `${part}%`, background: color }}
                  >
                    {part > 10 && `${part}%`}
                  </span>
                ))}
              </div>
              <p className="flex justify-between gap-2 text-muted-foreground text-xs">
                {parts.map(({ name, part }) => (
                  <span key={name}>{`${name} ${part}%`}</span>
                ))}
                {elsewhere >= 0.1 && <span>{`Otras ${elsewhere.toFixed(1)}%`}</span>}
              </p>
            </div>
          </div>
          {slices.length > 0 && (
            <RingChart label="Estado del inventario" empty="Sin datos" format={count} slices={slices} />
          )}
        </div>
      </FigureCard>
      <FigureCard
        title="Inventario del Período"
        description="Series de los incidentes de terreno del período seleccionado"
      >
        <div className="flex flex-col gap-4">
          <Kpis
            cards={[
              { titulo: 'Total', valor: own.total, color: 'indigo' },
              { titulo: 'Atendida (Técnico)', valor: own.atendidas, color: 'amber' },
              { titulo: 'Retirada (Bodega)', valor: own.retiradas, color: 'blue' },
              { titulo: 'Devuelta (QPL)', valor: own.devueltas, color: 'green' },
            ]}
          />
          {(own.total ?? 0) > 0 && (
            <SeriesChart
              kind="bars"
              label="Inventario del período"
              empty="Ninguna está con un técnico, en bodega o devuelta."
              format={count}
              height={200}
              categories={bars.map(({ label }) => label)}
              colors={bars.map(({ color }) => ({ color }))}
              series={[{ label: 'Series', values: bars.map(({ value }) => value) }]}
            />
          )}
        </div>
      </FigureCard>
      {latest.length > 0 && (
        <FigureCard title="Últimos Retiros" description="Últimas series retiradas con detalle">
          <FigureTable
            label="Últimos retiros"
            rows={latest.slice(0, SHOWN)}
            empty="Sin datos"
            columns={[
              { title: 'Serie', cell: ({ serie }) => <span className="font-mono">{serie}</span> },
              { title: 'Incidente', cell: ({ incidente }) => incidente },
              { title: 'Comercio', isName: true, cell: ({ comercio }) => comercio },
              { title: 'Estado', cell: ({ estado }) => <PlaceBadge estado={estado} /> },
              { title: 'Retirado por', isName: true, cell: ({ retirado_por }) => retirado_por || '—' },
              {
                title: 'Valorizado',
                align: 'end',
                // A value of 0 is shown as a dash, just like null or a missing one.
                cell: ({ valorizado }) => (valorizado ? `$${count(valorizado)}` : '—'),
              },
            ]}
          />
        </FigureCard>
      )}
    </>
  )
}

/**
 * Keyed by the raw state in the data. Any other state finds no entry and passes an undefined tone
 * to the badge.
 */
const TONES: Record<string, 'warning' | 'primary' | 'success'> = {
  atendida: 'warning',
  retirada: 'primary',
  devuelta: 'success',
}

/**
 * Defined below the component that uses it, which works because it is only read while rendering,
 * after the whole module has run.
 */
const PlaceBadge = ({ estado }: { estado: string }) => (
  <Badge tone={TONES[estado]}>{serialPlace(estado).short}</Badge>
)
