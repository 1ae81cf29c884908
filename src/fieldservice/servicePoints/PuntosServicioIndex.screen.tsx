/*
 * Lists the service points of a tenant with a search, a filter by client, a pager and actions on
 * each row. The rows come from the server with the filters in force; the filter fields work
 * through `list`, which asks the server again. `useDeletion` takes the rows received and hands
 * back the list to draw, which both the table and the pager read.
 */
import { Head } from '@inertiajs/react'
import { Plus, Store } from 'lucide-react'
import { type Site, siteAddress } from '@/fieldservice/model/sites'
import type { LinkedData } from '@/lib/page'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { EditAndDelete } from '@/shell/lists/RowActions'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'

type PuntosServicioIndexProps = {
  puntos: LinkedData<Site>
  clientes: { id: number; nombre: string }[]
  filters: Filters
}

/**
 * Kept outside the component because no cell needs the tenant or any state, so the same array
 * serves every render.
 */
const COLUMNS: Column<Site>[] = [
  {
    key: 'nombre',
    header: 'Punto',
    phone: 'title',
    cell: ({ nombre, codigo_referencia }) => <TwoLines first={nombre} second={codigo_referencia} />,
  },
  { key: 'cliente', header: 'Cliente', cell: ({ cliente }) => cliente?.nombre ?? '—' },
  { key: 'direccion', header: 'Dirección', width: '34%', cell: site => siteAddress(site) ?? '—' },
  {
    key: 'contacto',
    header: 'Contacto',
    className: 'truncate',
    // The main contact wins, then the first active one, then a dash. With Ana first and Luis
    // marked as principal it shows Luis; with nobody marked, Ana; an empty or missing list gives
    // "—".
    cell: ({ contactos_activos: people = [] }) =>
      (people.find(({ es_principal }) => es_principal) ?? people[0])?.nombre_completo ?? '—',
  },
  {
    key: 'activo',
    header: 'Estado',
    width: '7rem',
    phone: 'corner',
    cell: ({ activo }) => (
      <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activo' : 'Inactivo'}</Badge>
    ),
  },
]

export default function PuntosServicioIndex({ puntos, clientes, filters }: PuntosServicioIndexProps) {
  const empresa = useTenantId()
  // For routes about one row. The index and the form for a new site need just the tenant and call
  // `route` directly.
  const at = (name: string, id: number) =>
    route(`fieldservice.puntos-servicio.${name}`, { empresa, puntosServicio: id })
  // A change of filter asks again for the rows and the filters alone. `clientes` isn't among them,
  // so a prop that must follow the filters has to be added here.
  const list = useServerList(route('fieldservice.puntos-servicio.index', empresa), filters, {
    only: ['puntos', 'filters'],
  })
  // Draw `shown`, not `puntos`: it is the list that belongs to `remove`. The row's name goes into
  // the question and its id into the address.
  const { list: shown, remove } = useDeletion(puntos, {
    address: id => at('destroy', id),
    question: ({ nombre }: Site) => `¿Eliminar ${nombre}?`,
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Puntos de Servicio"
          subtitle="Los locales donde se trabaja"
          icon={<Store />}
          actions={[
            {
              label: 'Nuevo Punto',
              icon: <Plus />,
              href: route('fieldservice.puntos-servicio.create', empresa),
            },
          ]}
        />
      }
    >
      <Head title="Puntos de Servicio" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre, código o dirección..." />
        <SelectFilter
          list={list}
          name="cliente_id"
          all="Todos los clientes"
          options={clientes.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
      </ListFilters>
      <DataTable
        label="Puntos de servicio"
        rows={shown.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        hrefOf={({ id }) => at('show', id)}
        actions={site => <EditAndDelete editHref={at('edit', site.id)} onDelete={() => remove(site)} />}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            notFound="Ningún punto coincide"
            icon={Store}
            none="No hay puntos de servicio"
            purpose="Son los locales de tus clientes, adonde va el técnico."
          />
        }
      />
      <LinkPager data={shown} />
    </AppLayout>
  )
}
