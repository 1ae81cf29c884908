/*
 * Configures the shared catalogue list for service categories. It supplies the columns, the
 * feminine wording and a rule that keeps categories still in use from being deleted. That rule
 * runs before the deletion starts, and its text is what the user sees.
 */
import { FolderTree } from 'lucide-react'
import { CatalogueList } from '@/fieldservice/catalogue/CatalogueList'
import type { ServiceCategoryRecord } from '@/fieldservice/model/catalogue'
import { counted } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import type { Filters } from '@/shell/lists/useServerList'
import { type Column, TwoLines } from '@/ui/DataTable'

const COLUMNS: Column<ServiceCategoryRecord>[] = [
  {
    key: 'nombre',
    header: 'Categoría',
    sortable: true,
    width: '42%',
    // The tint appends "20" as the alpha digits of a hex colour, so `#3B82F6` gives `#3B82F620`;
    // this needs `color` in six-digit form. An icon such as "fa fa-wrench" is a class name rather
    // than a character, so a folder icon stands in for it, while an emoji is printed as it is.
    cell: ({ icono, color, nombre, descripcion }) => (
      <span className="flex items-center gap-2.5">
        <span
          aria-hidden
          className="flex size-8 shrink-0 items-center justify-center rounded-md"
          style={{ backgroundColor: `${color}20`, color }}
        >
          {icono.startsWith('fa ') ? <FolderTree className="size-4" /> : icono}
        </span>
        <TwoLines first={nombre} second={descripcion} />
      </span>
    ),
  },
  { key: 'subcategorias_count', header: 'Subcategorías', cell: row => row.subcategorias_count ?? 0 },
  { key: 'servicios_count', header: 'Servicios', cell: row => row.servicios_count ?? 0 },
  { key: 'orden', header: 'Orden', sortable: true, cell: row => row.orden },
]

/**
 * Gives the first reason that applies: subcategories, then services, then the missing connection.
 * With 2 subcategories and 3 services the message speaks of the subcategories alone. A count that
 * is absent from the record is taken as 0 and does not block.
 */
function refusalOf({ nombre, subcategorias_count = 0, servicios_count = 0 }: ServiceCategoryRecord) {
  const refusal = `No se puede eliminar la categoría "${nombre}" porque tiene`
  if (subcategorias_count > 0) return `${refusal} ${counted(subcategorias_count, 'subcategoría')}.`
  if (servicios_count > 0)
    return `${refusal} ${counted(servicios_count, 'servicio asociado', 'servicios asociados')}.`
  if (!navigator.onLine) return 'No se puede eliminar mientras esté offline. Conéctese e intente de nuevo.'
  return undefined
}

type CategoriaServicioListProps = { categorias: PaginatedData<ServiceCategoryRecord>; filters: Filters }

export default function CategoriaServicioList({ categorias, filters }: CategoriaServicioListProps) {
  return (
    <CatalogueList
      routes="fieldservice.categorias"
      param="categoria"
      prop="categorias"
      title="Categorías de Servicio"
      icon={FolderTree}
      purpose="Agrupan los servicios que ofreces, como instalaciones o mantenciones."
      words={{ one: 'categoría', many: 'categorías', create: 'Nueva Categoría', isFemale: true }}
      data={categorias}
      filters={filters}
      columns={COLUMNS}
      refuse={refusalOf}
    />
  )
}
