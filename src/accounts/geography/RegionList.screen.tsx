/*
 * Lists regions in the shared catalogue list, with their country, code and number, and a dash
 * where one of these is missing. The country filter is passed as a child function, so that it can
 * work on the list state that CatalogueList hands to it. Its options come from paises and it
 * filters by id_pais.
 */
import { CatalogueList } from '@/accounts/geography/CatalogueList'
import type { CountryChoice } from '@/accounts/geography/RegionFields'
import type { PaginatedData } from '@/lib/page'
import { SelectFilter } from '@/shell/lists/ListFilters'
import type { Filters } from '@/shell/lists/useServerList'
import type { Country, Region } from '@/shell/places/geography'
import { type Column, TwoLines } from '@/ui/DataTable'

/**
 * The country comes along with its region and may be null, which is why its cell reads the name
 * through ?. before falling back to the dash.
 */
type ListedRegion = Region & { pais: Country | null }

const COLUMNS: Column<ListedRegion>[] = [
  {
    key: 'nombre',
    header: 'Región',
    sortable: true,
    cell: region => <TwoLines first={region.nombre} second={region.tipo_nombre} />,
  },
  { key: 'pais', header: 'País', sortable: true, cell: region => region.pais?.nombre_pais ?? '—' },
  { key: 'codigo', header: 'Código', sortable: true, cell: region => region.codigo || '—' },
  { key: 'numero_romano', header: 'Número', cell: region => region.numero_romano || '—' },
]

type RegionListProps = {
  regiones: PaginatedData<ListedRegion>
  filters: Filters
  /**
   * The choices of the filter, separate from the countries attached to the rows.
   */
  paises: CountryChoice[]
}

export default function RegionList({ regiones, filters, paises }: RegionListProps) {
  return (
    <CatalogueList
      name="regiones"
      title="Regiones"
      newLabel="Nueva Región"
      searchLabel="Buscar región..."
      emptyText="No hay regiones"
      noneFoundText="No se encontraron regiones"
      rows={regiones}
      filters={filters}
      columns={COLUMNS}
    >
      {list => (
        <SelectFilter
          list={list}
          name="id_pais"
          all="Todos los países"
          options={paises.map(({ id, nombre_pais }) => ({ value: id, label: nombre_pais }))}
        />
      )}
    </CatalogueList>
  )
}
