/*
 * Shows the services as a paginated, sortable table with a filter by category. The screen supplies
 * routes, wording, columns and that one extra filter, and CatalogueList does the rest. Rows,
 * categories and current filters arrive as props, so the screen keeps no state of its own.
 */
import { Wrench } from 'lucide-react'
import { CatalogueList } from '@/fieldservice/catalogue/CatalogueList'
import type { CategoryChoice } from '@/fieldservice/catalogue/ServiceForm'
import type { ServiceRecord } from '@/fieldservice/model/catalogue'
import type { PaginatedData } from '@/lib/page'
import { SelectFilter } from '@/shell/lists/ListFilters'
import type { Filters } from '@/shell/lists/useServerList'
import { type Column, TwoLines } from '@/ui/DataTable'

/**
 * The list adds the category to the plain record. It may be absent or null, and the column then
 * shows a dash.
 */
type Service = ServiceRecord & { categoria?: CategoryChoice | null }

const COLUMNS: Column<Service>[] = [
  {
    key: 'nombre',
    header: 'Servicio',
    sortable: true,
    width: '50%',
    cell: ({ nombre, descripcion }) => <TwoLines first={nombre} second={descripcion} />,
  },
  { key: 'categoria', header: 'Categoría', cell: ({ categoria }) => categoria?.nombre ?? '—' },
  { key: 'orden', header: 'Orden', sortable: true, cell: ({ orden }) => orden },
]

type ServicioListProps = {
  servicios: PaginatedData<Service>
  categorias: CategoryChoice[]
  filters: Filters
}

/**
 * CatalogueList hands its `list` to moreFilters, which ties the select to the same filters as the
 * table. The select works under the name categoria_id, with category ids as its values.
 */
export default function ServicioList({ servicios, categorias, filters }: ServicioListProps) {
  return (
    <CatalogueList
      routes="fieldservice.servicios"
      param="servicio"
      prop="servicios"
      title="Servicios"
      icon={Wrench}
      purpose="Un servicio es lo que ofreces en terreno: de él dependen los tickets, sus formularios y sus tarifas."
      words={{ one: 'servicio', many: 'servicios', create: 'Nuevo Servicio' }}
      data={servicios}
      filters={filters}
      columns={COLUMNS}
      moreFilters={list => (
        <SelectFilter
          list={list}
          name="categoria_id"
          all="Todas las categorías"
          options={categorias.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
      )}
    />
  )
}
