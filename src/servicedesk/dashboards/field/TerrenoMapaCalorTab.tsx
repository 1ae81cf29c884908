/*
 * Lists the regions as blocks tinted by their number of cases, and opens a block to show its
 * communes. The tab owns the open state and works out the heat, and the blocks just draw what they
 * are given and report clicks. Region and commune rows share the same base figures, so one small
 * component prints the results of both. Effectiveness is judged by the same two limits at both
 * levels.
 */
import clsx from 'clsx'
import { ChevronDown, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { counted } from '@/lib/format'
import { RateBadge } from '@/servicedesk/dashboards/RateBadge'
import { EmptyState } from '@/ui/EmptyState'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

/**
 * What a region and a commune have in common. The mean hours are left out of the row when missing,
 * null or 0.
 */
type PlaceFigures = {
  total: number
  exitosos: number
  sin_exito: number
  efectividad: number
  promedio_horas?: number | null
}
type Commune = PlaceFigures & { comuna: string; coordinados: number }
type Region = PlaceFigures & { region: string; comunas?: Commune[] }

/**
 * Lower bounds in percent, both inclusive. The badge of a region and the ink of a commune both use
 * them, so a change here moves the two together.
 */
const GOOD = 70
const MIDDLING = 40

/** Where the work is: the more cases, the warmer. */
export function TerrenoMapaCalorTab({ data }: { data: { regiones?: Region[] } }) {
  const { regiones = [] } = data
  // Keyed by region name, so several can be open at once and the choice survives a reordering of
  // the data. A name with no entry counts as closed. The toggle builds on the previous state
  // through a function, so quick clicks do not overwrite one another.
  const [open, setOpen] = useState<Record<string, boolean>>({})
  // The busiest region sets the scale for the others. The 1 keeps the divisor above zero when all
  // totals are 0, and gives `Math.max` an argument when there are no regions.
  const most = Math.max(1, ...regiones.map(({ total }) => total))
  // Must stay below `useState`, since hooks have to run in the same order on every render, with or
  // without regions.
  if (regiones.length === 0) return <EmptyState title="Sin casos en el período" />
  return (
    <ul className="grid grid-cols-1 items-start gap-3 lg:grid-cols-2">
      {regiones.map(region => (
        <RegionBlock
          key={region.region}
          region={region}
          heat={region.total / most}
          isOpen={open[region.region] === true}
          onToggle={() => setOpen(now => ({ ...now, [region.region]: !now[region.region] }))}
        />
      ))}
    </ul>
  )
}

/**
 * `heat` runs from 0 to 1, as the region's cases over those of the busiest one. It becomes 4% to
 * 30% of orange mixed into the card colour: a region with half the cases of the busiest gets 4 +
 * 13 = 17%.
 */
type RegionBlockProps = { region: Region; heat: number; isOpen: boolean; onToggle: () => void }

function RegionBlock({ region: place, heat, isOpen, onToggle }: RegionBlockProps) {
  // A region without communes can still be toggled. The arrow turns, but no list appears.
  const { region, total, efectividad, promedio_horas, comunas = [] } = place
  // The capital letter matters: JSX would take a lower case name for an HTML tag.
  const Chevron = isOpen ? ChevronDown : ChevronRight
  return (
    <li
      className="card overflow-hidden"
      style={{ background: `color-mix(in srgb, #f97316 ${Math.round(4 + heat * 26)}%, var(--color-card))` }}
    >
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={onToggle}
        className="flex w-full items-center gap-3 p-3 text-left"
      >
        <Chevron className="size-4 shrink-0" aria-hidden />
        <span className="min-w-0 flex-1">
          <span className="block truncate font-semibold">{region}</span>
          <span className="flex gap-3 text-xs">
            <span>{counted(total, 'caso')}</span>
            <Results place={place} />
          </span>
        </span>
        <span className="flex shrink-0 flex-col items-end gap-0.5 font-mono">
          <RateBadge rate={efectividad} limits={[GOOD, MIDDLING]} tones={['success', 'warning', 'error']} />
          {Boolean(promedio_horas) && <span className="font-sans text-xs">{promedio_horas}h prom.</span>}
        </span>
      </button>
      {isOpen && comunas.length > 0 && (
        <ul
          {...scrollsByKeyboard}
          className="max-h-64 divide-y divide-border overflow-y-auto border-border border-t bg-card"
        >
          {comunas.map(commune => (
            <li key={commune.comuna} className="flex items-center gap-3 px-4 py-2">
              <div className="min-w-0 flex-1">
                <p className="truncate">{commune.comuna}</p>
                <p className="flex flex-wrap gap-x-3 text-muted-foreground text-xs">
                  <span>{commune.total} total</span>
                  <Results place={commune} />
                  <span>{commune.coordinados} pend.</span>
                </p>
              </div>
              <p className="shrink-0 text-right">
                <b className={clsx('tabular-nums', inkOf(commune.efectividad))}>{commune.efectividad}%</b>
                {Boolean(commune.promedio_horas) && (
                  <span className="block text-muted-foreground text-xs">{commune.promedio_horas}h</span>
                )}
              </p>
            </li>
          ))}
        </ul>
      )}
    </li>
  )
}

/**
 * The higher limit is tested first, so that each rate lands in one band only: 70 is good, 69.9 and
 * 40 are middling, 39.9 is poor.
 */
const inkOf = (rate: number) =>
  rate >= GOOD ? 'text-success-ink' : rate >= MIDDLING ? 'text-warning-ink' : 'text-error-ink'

/**
 * Returns a fragment, so that the two figures become direct children of the caller's flex row and
 * take its gap. It accepts a region or a commune, as both extend `PlaceFigures`.
 */
const Results = ({ place: { exitosos, sin_exito } }: { place: PlaceFigures }) => (
  <>
    <span className="text-success-ink">{exitosos} ✓</span>
    <span className="text-error-ink">{sin_exito} ✗</span>
  </>
)
