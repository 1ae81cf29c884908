import { Head } from '@inertiajs/react'
import { Plus, Radar } from 'lucide-react'
import type { EquipmentTypeRecord } from '@/fieldservice/model/catalogue'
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

const COLUMNS: Column<EquipmentTypeRecord>[] = [
  {
    key: 'nombre',
    header: 'Tipo de equipo',
    sortable: true,
    width: '45%',
    cell: ({ nombre, descripcion }) => <TwoLines first={nombre} second={descripcion} />,
  },
  { key: 'fabricante', header: 'Fabricante', sortable: true, cell: ({ fabricante }) => fabricante || '—' },
  { key: 'modelo', header: 'Modelo', sortable: true, cell: ({ modelo }) => modelo || '—' },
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

type TipoEquipoListProps = { tiposEquipo: PaginatedData<EquipmentTypeRecord>; filters: Filters }

export default function TipoEquipoList({ tiposEquipo: types, filters }: TipoEquipoListProps) {
  const empresa = useTenantId()
  const list = useServerList(route('fieldservice.tipos-equipo.index', empresa), filters, {
    only: ['tiposEquipo', 'filters'],
  })
  const { list: held, remove } = useDeletion(types, {
    address: tiposEquipo => route('fieldservice.tipos-equipo.destroy', { empresa, tiposEquipo }),
    question: ({ nombre }: EquipmentTypeRecord) => `¿Eliminar el tipo de equipo ${nombre}?`,
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Tipos de Equipo"
          icon={<Radar />}
          badge={types.meta.total}
          actions={[
            {
              label: 'Nuevo Tipo de Equipo',
              icon: <Plus />,
              href: route('fieldservice.tipos-equipo.create', empresa),
            },
          ]}
        />
      }
    >
      <Head title="Tipos de Equipo" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar tipo de equipo..." />
      </ListFilters>
      <DataTable
        label="Tipos de Equipo"
        rows={held.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        actions={type => (
          <EditAndDelete
            editHref={route('fieldservice.tipos-equipo.edit', { empresa, tiposEquipo: type.id })}
            onDelete={() => void remove(type)}
          />
        )}
        empty={
          <EmptyState
            icon={Radar}
            title={list.isFiltered ? 'No se encontraron tipos de equipo' : 'No hay tipos de equipo'}
          />
        }
      />
      <Pagination data={types} />
    </AppLayout>
  )
}
