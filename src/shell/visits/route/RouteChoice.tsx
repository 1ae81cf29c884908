/*
 * Lets the user tick the visits for a route and pick how to travel. Both choices belong to the
 * parent, which receives a new set or mode and passes it back as a prop. With no visits, only the
 * list gives way to the empty notice; the travel modes stay.
 */
import { MapPin, MapPinOff } from 'lucide-react'
import type { RouteMode } from '@/shell/places/optimisedRoute'
import { ChoiceBar } from '@/shell/visits/ChoiceBar'
import { hasPlace, type PlannedVisit, type StopNames } from '@/shell/visits/route/calculateRoute'
import { Checkbox } from '@/ui/Checkbox'
import { EmptyState } from '@/ui/EmptyState'

const MODES: { value: RouteMode; label: string }[] = [
  { value: 'driving', label: 'En auto' },
  { value: 'walking', label: 'A pie' },
  { value: 'bicycling', label: 'En bicicleta' },
]

type RouteChoiceProps<Visit extends PlannedVisit> = {
  /** "Incidentes" */
  label: string
  /** Stands in place of the list. */
  empty: string
  visits: Visit[]
  /**
   * Called for each visit on each render, so it should be cheap and free of side effects.
   */
  namesOf: (visit: Visit) => StopNames
  /**
   * Ids of visits. Ids that are not in the list survive a toggle.
   */
  chosen: ReadonlySet<number>
  onChoose: (chosen: ReadonlySet<number>) => void
  mode: RouteMode
  onMode: (mode: RouteMode) => void
  disabled: boolean
}

/** Where the technician will go today, and how. */
export function RouteChoice<Visit extends PlannedVisit>({
  label,
  empty,
  visits,
  namesOf,
  chosen,
  onChoose,
  mode,
  onMode,
  disabled,
}: RouteChoiceProps<Visit>) {
  // Works on a copy, because the set belongs to the parent and a new one is needed for React to
  // see a change. delete tells whether the id was there: from 3 and 5, toggling 5 leaves 3, while
  // toggling 8 gives 3, 5 and 8.
  const toggle = (id: number) => {
    const next = new Set(chosen)
    if (!next.delete(id)) next.add(id)
    onChoose(next)
  }
  // Disabling the fieldset reaches the form controls inside it, so they need no disabled prop of
  // their own.
  return (
    <fieldset disabled={disabled} className="flex max-w-3xl flex-col gap-4">
      <ChoiceBar label="Cómo viajas" value={mode} options={MODES} onChange={onMode} />
      {visits.length === 0 ? (
        <div className="card">
          <EmptyState title={empty} />
        </div>
      ) : (
        <ul aria-label={label} className="card divide-y divide-border">
          {visits.map(visit => (
            <li key={visit.id}>
              {/* biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside */}
              <label className="flex cursor-pointer gap-3 px-4 py-3">
                <Checkbox
                  className="mt-0.5 max-phone:size-5"
                  checked={chosen.has(visit.id)}
                  onCheckedChange={() => toggle(visit.id)}
                />
                <Place visit={visit} {...namesOf(visit)} />
              </label>
            </li>
          ))}
        </ul>
      )}
    </fieldset>
  )
}

/**
 * The text beside a checkbox. A visit for which hasPlace fails gets a warning but can still be
 * ticked. One that passes without a written address shows its coordinates instead.
 */
function Place({ visit, name, number }: StopNames & { visit: PlannedVisit }) {
  const { direccion_completa, latitud, longitud } = visit
  return (
    <span className="min-w-0 flex-1">
      <span className="flex items-baseline justify-between gap-3">
        <span className="wrap-anywhere line-clamp-2 font-medium">{name || 'Sin nombre'}</span>
        <span className="shrink-0 text-muted-foreground text-xs tabular-nums">{number}</span>
      </span>
      {hasPlace(visit) ? (
        <span className="flex gap-1.5 text-muted-foreground">
          <MapPin className="mt-0.5 size-4 shrink-0" aria-hidden />
          <span className="wrap-anywhere line-clamp-2">
            {direccion_completa || `${latitud}, ${longitud}`}
          </span>
        </span>
      ) : (
        <span className="flex gap-1.5 text-warning-ink">
          <MapPinOff className="mt-0.5 size-4 shrink-0" aria-hidden />
          Sin dirección
        </span>
      )}
    </span>
  )
}
