/*
 * Shows the countries in the shared catalogue list, with name, abbreviation and dialling code as
 * columns. Rows and filters come in as props and go straight on to CatalogueList, while a hook on
 * the side deals with countries that still wait to be sent.
 */
import { CatalogueList } from '@/accounts/geography/CatalogueList'
import { useWaitingCountries } from '@/accounts/geography/useWaitingCountries'
import { positionStates } from '@/accounts/model/states'
import type { PaginatedData } from '@/lib/page'
import type { Filters } from '@/shell/lists/useServerList'
import type { Country } from '@/shell/places/geography'
import type { Column } from '@/ui/DataTable'

const COLUMNS: Column<Country>[] = [
  {
    key: 'nombre_pais',
    header: 'País',
    sortable: true,
    cell: pais => <span className="font-medium">{pais.nombre_pais}</span>,
  },
  {
    key: 'abreviatura',
    header: 'Abreviatura',
    sortable: true,
    // An empty string gets the dash too, which ?? would let through as a blank cell.
    cell: pais => pais.abreviatura || '—',
  },
  {
    key: 'codigo_telefonico',
    header: 'Código telefónico',
    cell: pais => <span className="tabular-nums">{pais.codigo_telefonico || '—'}</span>,
  },
]

export default function CountryList({
  paises,
  filters,
}: {
  paises: PaginatedData<Country>
  filters: Filters
}) {
  // Called for its effect alone: the rows passed on below are just those in paises.
  useWaitingCountries()
  return (
    <CatalogueList
      name="paises"
      title="Países"
      newLabel="Nuevo País"
      searchLabel="Buscar país..."
      emptyText="No hay países"
      noneFoundText="No se encontraron países"
      rows={paises}
      filters={filters}
      columns={COLUMNS}
      states={positionStates}
    />
  )
}
