/*
 * Shows the search and the state filter at all times, and folds the remaining filters behind a
 * button. The chosen values live in `list`, and this component holds only whether the fold is
 * open, so folding hides the controls without clearing them.
 */
import { SlidersHorizontal } from 'lucide-react'
import { useState } from 'react'
import { capital } from '@/crm/companies/capital'
import { FOLDED_FILTERS } from '@/crm/companies/useCompanyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import type { ServerList } from '@/shell/lists/useServerList'
import { type Country, placeOptions } from '@/shell/places/geography'
import { Button } from '@/ui/Button'

type CompanyFiltersProps = {
  list: ServerList
  estados: { id: string; label: string }[]
  industrias: string[]
  tamanos: string[]
  origenes: string[]
  paises: Country[]
}

/**
 * Only the label is capitalised; the value keeps the spelling that came in, and that is what the
 * filter uses.
 */
const named = (names: string[]) => names.map(name => ({ value: name, label: capital(name) }))

export function CompanyFilters({
  list,
  estados,
  industrias,
  tamanos,
  origenes,
  paises,
}: CompanyFiltersProps) {
  // An unset filter reads as an empty string. Comparing with it, rather than testing for truth,
  // lets the '0' of "Inactivas" count as set.
  const isSet = (name: string) => list.value(name) !== ''
  // The search text is left out of the count. With `estado` and one folded filter set, the button
  // reads "Filtros (2)".
  const count = ['estado', ...FOLDED_FILTERS].filter(isSet).length
  // Evaluated once, on mount, so a list that arrives with a folded filter set starts open. After
  // that only the button changes it.
  const [isOpen, setOpen] = useState(() => FOLDED_FILTERS.some(isSet))
  return (
    <ListFilters list={list}>
      <SearchFilter list={list} placeholder="Buscar por nombre o RUT..." />
      <SelectFilter
        list={list}
        name="estado"
        all="Todos los estados"
        options={estados.map(({ id, label }) => ({ value: id, label }))}
      />
      <Button variant="outline" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <SlidersHorizontal aria-hidden />
        {count ? `Filtros (${count})` : 'Filtros'}
      </Button>
      {isOpen && (
        <>
          <SelectFilter list={list} name="industria" all="Industria" options={named(industrias)} />
          <SelectFilter list={list} name="tamaño" all="Tamaño" options={named(tamanos)} />
          <SelectFilter list={list} name="origen" all="Origen" options={named(origenes)} />
          <SelectFilter list={list} name="id_pais" all="País" options={placeOptions(paises)} />
          <SelectFilter
            list={list}
            name="habilitado"
            all="Activas e inactivas"
            options={[
              { value: '1', label: 'Activas' },
              { value: '0', label: 'Inactivas' },
            ]}
          />
        </>
      )}
    </ListFilters>
  )
}
