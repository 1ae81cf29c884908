/*
 * Lists proposals by pages, with filters and sorting that the server carries out. `useServerList`
 * holds the current filters, and the filter controls and the table all work through that one
 * `list`. The rows pass through `useDeletion` before the table draws them, and the same hook gives
 * the `remove` of the row menu. With a `deal_id` among the filters the page belongs to one deal,
 * which changes its subtitle, its back link and the link for a new proposal.
 */
import { Head, Link } from '@inertiajs/react'
import { Eye, Plus, Trash2 } from 'lucide-react'
import { type ProposalRow, proposalStates } from '@/crm/model/proposals'
import { formatDate, formatMoney } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { DaysFilter } from '@/shell/lists/DaysFilter'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'
import { type Choice, RecordPicker } from '@/ui/pickers/RecordPicker'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Stands outside the component, so the table gets the same array at each render. Title, total and
 * date of creation can be sorted by; state and client can't.
 */
const COLUMNS: Column<ProposalRow>[] = [
  {
    key: 'titulo',
    header: 'Propuesta',
    sortable: true,
    width: '30%',
    cell: offer => <TwoLines first={offer.titulo} second={offer.numero_propuesta} />,
  },
  {
    key: 'estado',
    header: 'Estado',
    width: '8.5rem',
    phone: 'corner',
    cell: ({ estado }) => <StatusBadge of={proposalStates} value={estado} />,
  },
  {
    key: 'cliente',
    header: 'Cliente',
    // A proposal may have a contact and no company. The dash then keeps the first line, and the
    // contact stays on the second.
    cell: ({ cliente, contacto }) => <TwoLines first={cliente ?? '—'} second={contacto} />,
  },
  {
    key: 'valor_total',
    header: 'Total',
    sortable: true,
    align: 'end',
    width: '9rem',
    // The currency comes from each row, since proposals of different deals can stand on one page.
    cell: ({ valor_total, moneda }) => formatMoney(valor_total, moneda),
  },
  {
    key: 'created_at',
    header: 'Creada',
    sortable: true,
    width: '7.5rem',
    cell: ({ created_at }) => formatDate(created_at),
  },
]

/**
 * `filters` holds only ids for deal, company and contact. The other props bring the names that
 * belong to them, so that the page can show them without another request.
 */
type ProposalsIndexProps = {
  propuestas: PaginatedData<ProposalRow>
  filters: Filters
  /** The deal whose proposals these are, when they are of one. */
  negocio: string | null
  /** The company and the contact of the filters. */
  cliente: Choice | null
  contacto: Choice | null
}

export default function ProposalsIndex(props: ProposalsIndexProps) {
  const { propuestas, filters, negocio, cliente, contacto } = props
  // `deal_id` stands apart under `looks`: it comes with the address, and none of the filter
  // controls below sets it.
  const list = useServerList(route('crm.propuestas.index'), filters, {
    only: ['propuestas', 'filters'],
    looks: ['deal_id'],
  })
  // The table has to draw `held`, the list that belongs to `remove`. The badge and the pagination
  // read `propuestas`, as the server sent it. The question gets the whole row, so it can name the
  // proposal by its number.
  const { list: held, remove } = useDeletion<ProposalRow, PaginatedData<ProposalRow>>(propuestas, {
    address: id => route('crm.propuestas.destroy', id),
    question: offer => `¿Eliminar la propuesta ${offer.numero_propuesta}?`,
  })
  // With '7' here, the back link leads to deal 7 and the link for a new proposal carries
  // `deal_id=7`, which the create page reads to find its way back. The back link also needs
  // `negocio`; without it the header gets null and the id isn't converted.
  const deal = filters.deal_id
  return (
    <AppLayout
      header={
        <PageHeader
          title="Propuestas"
          subtitle={negocio ?? 'Ofertas a clientes'}
          badge={propuestas.meta.total}
          backHref={negocio && route('crm.deals.show', Number(deal))}
          actions={[
            {
              label: 'Nueva Propuesta',
              icon: <Plus />,
              href: route('crm.propuestas.create', deal ? { deal_id: deal } : {}),
            },
          ]}
        />
      }
    >
      <Head title="Propuestas" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar propuesta..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={proposalStates.options} />
        <PersonFilter list={list} name="cliente" known={cliente} none="Todos los clientes" />
        <PersonFilter list={list} name="contacto" known={contacto} none="Todos los contactos" />
        <DaysFilter list={list} names={['fecha_desde', 'fecha_hasta']} label="Creada" />
      </ListFilters>
      <DataTable
        label="Propuestas"
        rows={held.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        hrefOf={({ id }) => route('crm.propuestas.show', id)}
        actions={offer => (
          <>
            <MenuItem icon={<Eye />} render={<Link href={route('crm.propuestas.show', offer.id)} />}>
              Ver propuesta
            </MenuItem>
            <MenuItem icon={<Trash2 />} destructive onClick={() => remove(offer)}>
              Eliminar
            </MenuItem>
          </>
        )}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            notFound="No se encontraron propuestas"
            none="No hay propuestas"
            purpose="Una propuesta lleva tu oferta al cliente y te dice si la aceptó."
          />
        }
      />
      <Pagination data={propuestas} />
    </AppLayout>
  )
}

/**
 * `name` does two jobs: it is the key of the filter in `list`, and it decides which records the
 * picker searches. `known` is the record behind the current id, as the filter itself has no name
 * to show.
 */
type PersonFilterProps = {
  list: ReturnType<typeof useServerList>
  name: 'cliente' | 'contacto'
  known: Choice | null
  none: string
}

/**
 * For 'cliente' the picker searches companies, for 'contacto' it searches contacts. The computed
 * key writes the choice to the matching filter: picking company 8 calls `list.choose` with
 * `cliente` set to its id. A third name would search contacts as well, because the test knows only
 * 'cliente'.
 */
const PersonFilter = ({ list, name, known, none }: PersonFilterProps) => (
  <div className="w-52 max-phone:w-full">
    <RecordPicker
      address={route(name === 'cliente' ? 'crm.deals.buscar-empresas' : 'crm.deals.buscar-contactos')}
      none={none}
      known={known}
      value={list.value(name)}
      onChange={id => list.choose({ [name]: id })}
    />
  </div>
)
