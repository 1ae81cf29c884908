/*
 * Draws one region of a coverage picker as a header with two separate buttons, one that opens the
 * communes and one that takes or clears the region as a whole. Nothing is stored here: the
 * selection, the search text and the open state come from the parent, and clicks go back to it
 * through the callbacks. The count, the pressed look and the ticks are worked out from the
 * selection during rendering, so they change once the parent passes a new one.
 */
import clsx from 'clsx'
import { Check, ChevronRight } from 'lucide-react'
import { useId } from 'react'
import { type CoverageRegion, chosenIn, holds, isWhole } from '@/accounts/coverage/selection'
import { counted } from '@/lib/format'
import { Button } from '@/ui/Button'
import { Checkbox } from '@/ui/Checkbox'

type RegionRowProps = {
  region: CoverageRegion
  selection: number[]
  /**
   * Sets matching communes in bold and hides none. An empty text marks nothing; that needs its own
   * check below, because `holds` finds an empty text in any name.
   */
  search: string
  isExpanded: boolean
  onExpand: () => void
  onToggleRegion: () => void
  onToggleCommune: (id: number) => void
}

/** A region with how much of it is covered; opened, it shows its communes. */
export function RegionRow({
  region,
  selection,
  search,
  isExpanded,
  onExpand,
  onToggleRegion,
  onToggleCommune,
}: RegionRowProps) {
  // Links the header button to the list it opens, with an id that differs from row to row.
  const communesId = useId()
  // With 2 of 3 communes chosen this is false, so the button still offers to select the region. It
  // is false for a region without communes too.
  const whole = isWhole(region, selection)
  return (
    <section>
      <div className="flex items-center gap-2 py-1.5 pr-3 pl-1.5 max-phone:flex-wrap">
        <button
          type="button"
          onClick={onExpand}
          aria-expanded={isExpanded}
          aria-controls={communesId}
          className="flex min-h-control min-w-0 flex-1 items-center gap-2 rounded-sm px-2 text-left hover:bg-muted max-phone:basis-full"
        >
          <ChevronRight
            className={clsx(
              'size-4 shrink-0 text-muted-foreground transition-transform',
              isExpanded && 'rotate-90',
            )}
            aria-hidden
          />
          <span className="min-w-0">
            <span className="font-medium">
              {region.numero_romano} - {region.nombre}
            </span>{' '}
            <span className="whitespace-nowrap text-muted-foreground tabular-nums">
              ({chosenIn(region, selection)}/{counted(region.comunas.length, 'comuna')})
            </span>
          </span>
        </button>
        <Button
          variant={whole ? 'secondary' : 'outline'}
          aria-pressed={whole}
          onClick={onToggleRegion}
          className={clsx('w-40 max-phone:ml-8', whole && 'bg-primary-soft text-primary-ink')}
        >
          {whole ? (
            <>
              <Check /> Seleccionada
            </>
          ) : (
            'Seleccionar región'
          )}
        </Button>
      </div>
      {isExpanded && (
        <ul
          id={communesId}
          aria-label={region.nombre}
          className="grid gap-x-2 gap-y-0.5 px-4 pt-1 pb-3 phone:grid-cols-2 lg:grid-cols-3 xl:grid-cols-4"
        >
          {region.comunas.map(({ id, nombre }) => (
            <li key={id}>
              <Commune
                name={nombre}
                isFound={search !== '' && holds(nombre, search)}
                isChosen={selection.includes(id)}
                onToggle={() => onToggleCommune(id)}
              />
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}

type CommuneProps = { name: string; isFound: boolean; isChosen: boolean; onToggle: () => void }

function Commune({ name, isFound, isChosen, onToggle }: CommuneProps) {
  // Joins the label to the checkbox, so that a click on the name toggles it as well.
  const id = useId()
  return (
    <label
      htmlFor={id}
      className={clsx('choice', isChosen && 'bg-primary-soft text-primary-ink', isFound && 'font-semibold')}
    >
      <Checkbox id={id} checked={isChosen} onCheckedChange={onToggle} />
      <span className="truncate">{name}</span>
    </label>
  )
}
