/*
 * Shows the communes in the shared catalogue list, with columns of its own and one filter by
 * region. The region's name in a row comes from the row itself, while `regiones` just supplies the
 * choices of the filter.
 */
import { CatalogueList } from '@/accounts/geography/CatalogueList'
import type { RegionChoice } from '@/accounts/geography/CityFields'
import type { PaginatedData } from '@/lib/page'
import { SelectFilter } from '@/shell/lists/ListFilters'
import type { Filters } from '@/shell/lists/useServerList'
import type { Commune, Region } from '@/shell/places/geography'
import type { Column } from '@/ui/DataTable'

/**
 * The region can be null; its cell then shows a dash.
 */
type ListedCommune = Commune & { region: Region | null }

const COLUMNS: Column<ListedCommune>[] = [
  {
    key: 'nombre',
    header: 'Comuna',
    sortable: true,
    cell: commune => <span className="font-medium">{commune.nombre}</span>,
  },
  { key: 'region', header: 'Región', sortable: true, cell: commune => commune.region?.nombre ?? '—' },
  {
    key: 'codigo',
    header: 'Código',
    sortable: true,
    // `||` gives the dash for an empty code as well as for a missing one, which `??` would leave
    // blank.
    cell: commune => <span className="tabular-nums">{commune.codigo || '—'}</span>,
  },
]

type CommuneListProps = {
  comunas: PaginatedData<ListedCommune>
  filters: Filters
  regiones: RegionChoice[]
}

/**
 * `comunas` has to keep this name, as the list is told to ask for a prop called `comunas`.
 */
export default function CommuneList({ comunas, filters, regiones }: CommuneListProps) {
  return (
    <CatalogueList
      name="comunas"
      title="Comunas"
      newLabel="Nueva Comuna"
      searchLabel="Buscar comuna..."
      emptyText="No hay comunas"
      noneFoundText="No se encontraron comunas"
      rows={comunas}
      filters={filters}
      columns={COLUMNS}
    >
      {list => (
        <SelectFilter
          list={list}
          name="region_id"
          all="Todas las regiones"
          options={regiones.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
      )}
    </CatalogueList>
  )
}
