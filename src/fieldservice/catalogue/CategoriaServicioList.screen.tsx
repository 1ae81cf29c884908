import { Head } from '@inertiajs/react'
import { FolderTree, Plus } from 'lucide-react'
import type { ServiceCategoryRecord } from '@/fieldservice/model/catalogue'
import type { PaginatedData } from '@/lib/page'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { EditAndDelete } from '@/shell/lists/RowActions'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { appToast } from '@/ui/toast'

const COLUMNS: Column<ServiceCategoryRecord>[] = [
  {
    key: 'nombre',
    header: 'Categoría',
    sortable: true,
    width: '45%',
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
  {
    key: 'activo',
    header: 'Estado',
    phone: 'corner',
    cell: ({ activo }) => (
      <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activa' : 'Inactiva'}</Badge>
    ),
  },
]

type CategoriaServicioListProps = { categorias: PaginatedData<ServiceCategoryRecord>; filters: Filters }

export default function CategoriaServicioList({ categorias, filters }: CategoriaServicioListProps) {
  const empresa = useTenantId()
  const list = useServerList(route('fieldservice.categorias.index', empresa), filters, {
    only: ['categorias', 'filters'],
  })
  const { list: held, remove } = useDeletion(categorias, {
    address: (categoria: number) => route('fieldservice.categorias.destroy', { empresa, categoria }),
    question: ({ nombre }: ServiceCategoryRecord) => `¿Eliminar la categoría ${nombre}?`,
  })
  const removeEmpty = (category: ServiceCategoryRecord) => {
    const { nombre, subcategorias_count = 0, servicios_count = 0 } = category
    const refusal = `No se puede eliminar la categoría "${nombre}" porque tiene`
    if (subcategorias_count > 0) return appToast.error(`${refusal} ${subcategorias_count} subcategorías.`)
    if (servicios_count > 0) return appToast.error(`${refusal} ${servicios_count} servicios asociados.`)
    if (!navigator.onLine)
      return appToast.error('No se puede eliminar mientras esté offline. Conéctese e intente de nuevo.')
    return remove(category)
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Categorías de Servicio"
          icon={<FolderTree />}
          badge={categorias.meta.total}
          actions={[
            {
              label: 'Nueva Categoría',
              icon: <Plus />,
              href: route('fieldservice.categorias.create', empresa),
            },
          ]}
        />
      }
    >
      <Head title="Categorías de Servicio" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar categoría..." />
      </ListFilters>
      <DataTable
        label="Categorías de Servicio"
        rows={held.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        actions={category => (
          <EditAndDelete
            editHref={route('fieldservice.categorias.edit', { empresa, categoria: category.id })}
            onDelete={() => void removeEmpty(category)}
          />
        )}
        empty={
          <EmptyState
            icon={FolderTree}
            title={list.isFiltered ? 'No se encontraron categorías' : 'No hay categorías'}
          />
        }
      />
      <Pagination data={categorias} />
    </AppLayout>
  )
}
