/*
 * Shows the list's filters and keeps them in step with the chips below. The list and the proximity
 * object come from the caller, and the bar itself only remembers whether the panel is open. On
 * phones the state, technician and priority filters disappear from the row, but the panel has them
 * too. A chip takes its own filter away, while clearing goes through both the proximity object and
 * the list.
 */
import { SlidersHorizontal, X } from 'lucide-react'
import { useState } from 'react'
import { filterChips } from '@/servicedesk/incidents/filters/filterChips'
import {
  type FilterOptions,
  IncidentesFiltroPanel,
  PriorityFilter,
  StateFilter,
  TechnicianFilter,
} from '@/servicedesk/incidents/filters/IncidentesFiltroPanel'
import type { Proximidad } from '@/servicedesk/incidents/list/useProximidadIncidentes'
import { ListFilters, SearchFilter } from '@/shell/lists/ListFilters'
import type { ServerList } from '@/shell/lists/useServerList'
import { Button } from '@/ui/Button'

type FilterBarProps = { list: ServerList; options: FilterOptions; proximidad: Proximidad }

/** The filters of every day in a row, all the others behind a button, and what is in force. */
export function FilterBar({ list, options, proximidad }: FilterBarProps) {
  // Closing removes the panel from the tree, so it opens again on its first tab. The chosen
  // filters stay, as they live in the list.
  const [isOpen, setIsOpen] = useState(false)
  // Worked out again on each render from the list's values, so the chips need no state to keep in
  // step.
  const chips = filterChips(list.value, options)
  // ListFilters gets this in place of the list's own clear, through a spread copy, so that
  // clearing also resets the proximity. The filters inside still get the original list.
  const clear = () => {
    proximidad.resetProximidad()
    list.clear()
  }
  // A chip's removal is either the word 'proximidad', which goes to limpiarProximidad, or a record
  // of new values for list.choose, such as { prioridad: '' }.
  return (
    <>
      <ListFilters list={{ ...list, clear }}>
        <SearchFilter list={list} placeholder="Número, comercio o dirección" />
        <div className="contents max-phone:hidden">
          <StateFilter list={list} />
          <TechnicianFilter list={list} tecnicos={options.tecnicos} />
          <PriorityFilter list={list} />
        </div>
        <Button
          variant={isOpen ? 'secondary' : 'ghost'}
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
          className="max-phone:justify-self-start"
        >
          <SlidersHorizontal aria-hidden />
          Más filtros
        </Button>
      </ListFilters>
      {isOpen && <IncidentesFiltroPanel list={list} options={options} proximidad={proximidad} />}
      {chips.length > 0 && (
        <ul className="flex flex-wrap gap-1.5" aria-label="Filtros activos">
          {chips.map(({ key, label, removal }) => (
            <li key={key}>
              <button
                type="button"
                aria-label={`Quitar filtro ${label}`}
                onClick={() =>
                  removal === 'proximidad' ? proximidad.limpiarProximidad() : list.choose(removal)
                }
                className="flex h-6 items-center gap-1 rounded-full bg-primary-soft px-2.5 text-primary-ink text-xs hover:bg-muted max-phone:h-9"
              >
                {label}
                <X className="size-3" aria-hidden />
              </button>
            </li>
          ))}
        </ul>
      )}
    </>
  )
}
