/*
 * Shows the equipment types as a paginated table whose columns can all be sorted. The screen gives
 * CatalogueList its routes, wording and columns and passes the server's page and filters on
 * unchanged.
 */
import { Radar } from 'lucide-react'
import { CatalogueList } from '@/fieldservice/catalogue/CatalogueList'
import type { EquipmentTypeRecord } from '@/fieldservice/model/catalogue'
import type { PaginatedData } from '@/lib/page'
import type { Filters } from '@/shell/lists/useServerList'
import { type Column, TwoLines } from '@/ui/DataTable'

/**
 * Maker and model use `||`, so an empty text shows a dash just as null does. The order is printed
 * as it is, because there a 0 is a value and must not turn into a dash.
 */
const COLUMNS: Column<EquipmentTypeRecord>[] = [
  {
    key: 'nombre',
    header: 'Tipo de equipo',
    sortable: true,
    width: '42%',
    cell: ({ nombre, descripcion }) => <TwoLines first={nombre} second={descripcion} />,
  },
  { key: 'fabricante', header: 'Fabricante', sortable: true, cell: ({ fabricante }) => fabricante || '—' },
  { key: 'modelo', header: 'Modelo', sortable: true, cell: ({ modelo }) => modelo || '—' },
  { key: 'orden', header: 'Orden', sortable: true, cell: ({ orden }) => orden },
]

type TipoEquipoListProps = { tiposEquipo: PaginatedData<EquipmentTypeRecord>; filters: Filters }

export default function TipoEquipoList({ tiposEquipo, filters }: TipoEquipoListProps) {
  return (
    <CatalogueList
      routes="fieldservice.tipos-equipo"
      param="tiposEquipo"
      prop="tiposEquipo"
      title="Tipos de Equipo"
      icon={Radar}
      purpose="Dicen qué clases de equipos atienden tus técnicos."
      words={{ one: 'tipo de equipo', many: 'tipos de equipo', create: 'Nuevo Tipo de Equipo' }}
      data={tiposEquipo}
      filters={filters}
      columns={COLUMNS}
    />
  )
}
