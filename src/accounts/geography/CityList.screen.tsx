/*
 * Shows the cities in the shared catalogue list, with columns of its own and two linked filters.
 * The chosen country narrows the regions on offer, and choosing another one resets the region in
 * the same step. Rows bring their own region and country along for display, while `paises` and
 * `regiones` serve as the choices of the filters.
 */
import { CatalogueList } from '@/accounts/geography/CatalogueList'
import type { CityChoices } from '@/accounts/geography/CityForm'
import type { PaginatedData } from '@/lib/page'
import { SelectFilter } from '@/shell/lists/ListFilters'
import type { Filters } from '@/shell/lists/useServerList'
import type { City, Country, Region } from '@/shell/places/geography'
import type { Column } from '@/ui/DataTable'

/**
 * Either relation can be null; its cell then shows a dash.
 */
type ListedCity = City & { region: Region | null; pais: Country | null }

/**
 * Depends on no props, so it stands outside the component and stays the same array from render to
 * render. The state column is missing here because `CatalogueList` appends it.
 */
const COLUMNS: Column<ListedCity>[] = [
  {
    key: 'nombre_ciudad',
    header: 'Ciudad',
    sortable: true,
    cell: city => <span className="font-medium">{city.nombre_ciudad}</span>,
  },
  { key: 'region', header: 'Región', sortable: true, cell: city => city.region?.nombre ?? '—' },
  { key: 'pais', header: 'País', sortable: true, cell: city => city.pais?.nombre_pais ?? '—' },
]

type CityListProps = CityChoices & { ciudades: PaginatedData<ListedCity>; filters: Filters }

export default function CityList({ ciudades, filters, paises, regiones }: CityListProps) {
  return (
    <CatalogueList
      name="ciudades"
      title="Ciudades"
      newLabel="Nueva Ciudad"
      searchLabel="Buscar ciudad..."
      emptyText="No hay ciudades"
      noneFoundText="No se encontraron ciudades"
      rows={ciudades}
      filters={filters}
      columns={COLUMNS}
    >
      {list => {
        const country = list.value('id_pais')
        // The filter's value is text, so the id is turned into text as well: a region with
        // `id_pais` 3 matches '3'. With no country chosen, all regions are offered.
        const offered = regiones.filter(region => !country || String(region.id_pais) === country)
        return (
          <>
            <SelectFilter
              list={list}
              name="id_pais"
              all="Todos los países"
              options={paises.map(({ id, nombre_pais }) => ({ value: id, label: nombre_pais }))}
              // A region belongs to the country it was chosen in.
              onChoose={id_pais => list.choose({ id_pais, id_region: '' })}
            />
            <SelectFilter
              list={list}
              name="id_region"
              all="Todas las regiones"
              options={offered.map(({ id, nombre }) => ({ value: id, label: nombre }))}
            />
          </>
        )
      }}
    </CatalogueList>
  )
}
