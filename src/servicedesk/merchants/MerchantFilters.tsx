/*
 * Draws the filters above a list of merchants. The list holds the chosen values and is the only
 * state: each filter reads from it and writes back through it. Region and commune depend on each
 * other, as the region narrows the communes on offer, and choosing a region clears the commune,
 * which might not lie in the new one.
 */
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import type { ServerList } from '@/shell/lists/useServerList'

/** A region with its communes that have merchants. */
export type Place = { region: string; comunas: string[] }

const asOptions = (names: string[]) => names.map(name => ({ value: name, label: name }))

type MerchantFiltersProps = { list: ServerList; places: Place[]; categories: string[] }

export function MerchantFilters({ list, places, categories }: MerchantFiltersProps) {
  const region = list.value('region')
  // With no region chosen, every place counts, so the communes of all regions are offered.
  const near = places.filter(place => !region || place.region === region)
  // The set drops a commune named under more than one place, which would otherwise give two
  // options with the same value. Sorting by Spanish rules puts "Ñuñoa" after "Navidad", not behind
  // "Z".
  const communes = [...new Set(near.flatMap(({ comunas }) => comunas))].sort((a, b) =>
    a.localeCompare(b, 'es'),
  )
  return (
    <ListFilters list={list}>
      <SearchFilter list={list} placeholder="Código, nombre, RUT o dirección" />
      <SelectFilter
        list={list}
        name="region"
        all="Región"
        options={asOptions(places.map(place => place.region))}
        onChoose={region => list.choose({ region, comuna: '' })}
      />
      <SelectFilter list={list} name="comuna" all="Comuna" options={asOptions(communes)} />
      <SelectFilter list={list} name="categoria" all="Categoría" options={asOptions(categories)} />
      <PresenceFilter list={list} of="incidentes" all="Incidentes" />
      <PresenceFilter list={list} of="contactos" all="Contactos" />
    </ListFilters>
  )
}

type PresenceFilterProps = { list: ServerList; of: 'incidentes' | 'contactos'; all: string }

/** Merchants that have some, or none: the address holds a flag for each. */
function PresenceFilter({ list, of, all }: PresenceFilterProps) {
  // Turns two flags into one choice: `con_contactos` set gives "con", neither set gives "". Should
  // both be set, "con" wins, being looked at first. Choosing writes both flags each time, so the
  // one not chosen is emptied.
  const chosen = ['con', 'sin'].find(way => list.value(`${way}_${of}`)) ?? ''
  return (
    <SelectFilter
      list={{ ...list, value: () => chosen }}
      name={of}
      all={all}
      options={[
        { value: 'con', label: `Con ${of}` },
        { value: 'sin', label: `Sin ${of}` },
      ]}
      onChoose={way =>
        list.choose({ [`con_${of}`]: way === 'con' ? '1' : '', [`sin_${of}`]: way === 'sin' ? '1' : '' })
      }
    />
  )
}
