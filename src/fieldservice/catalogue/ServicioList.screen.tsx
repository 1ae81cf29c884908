import { Head } from '@inertiajs/react'
import { Plus, Wrench } from 'lucide-react'
import type { CategoryChoice } from '@/fieldservice/catalogue/ServiceForm'
import type { ServiceRecord } from '@/fieldservice/model/catalogue'
import type { PaginatedData } from '@/lib/page'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { EditAndDelete } from '@/shell/lists/RowActions'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'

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
  {
    key: 'activo',
    header: 'Estado',
    phone: 'corner',
    cell: ({ activo }) => (
      <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activo' : 'Inactivo'}</Badge>
    ),
  },
]

type ServicioListProps = {
  servicios: PaginatedData<Service>
  categorias: CategoryChoice[]
  filters: Filters
}

export default function ServicioList({ servicios, categorias, filters }: ServicioListProps) {
  const empresa = useTenantId()
  const list = useServerList(route('fieldservice.servicios.index', empresa), filters, {
    only: ['servicios', 'filters'],
  })
  const { list: held, remove } = useDeletion(servicios, {
    address: servicio => route('fieldservice.servicios.destroy', { empresa, servicio }),
    question: ({ nombre }: Service) => `¿Eliminar el servicio ${nombre}?`,
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Servicios"
          icon={<Wrench />}
          badge={servicios.meta.total}
          actions={[
            {
              label: 'Nuevo Servicio',
              icon: <Plus />,
              href: route('fieldservice.servicios.create', empresa),
            },
          ]}
        />
      }
    >
      <Head title="Servicios" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar servicio..." />
        <SelectFilter
          list={list}
          name="categoria_id"
          all="Todas las categorías"
          options={categorias.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
      </ListFilters>
      <DataTable
        label="Servicios"
        rows={held.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        actions={service => (
          <EditAndDelete
            editHref={route('fieldservice.servicios.edit', { empresa, servicio: service.id })}
            onDelete={() => void remove(service)}
          />
        )}
        empty={
          <EmptyState
            icon={Wrench}
            title={list.isFiltered ? 'No se encontraron servicios' : 'No hay servicios'}
          />
        }
      />
      <Pagination data={servicios} />
    </AppLayout>
  )
}
