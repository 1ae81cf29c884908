/*
 * Shows the deals of a tenant either as a sortable table with pages or as a board with a column
 * per stage. The server sends the deals and the filters that produced them; what the user picks
 * goes through one shared `list`, which the tabs, filters and table all use. Before the deals are
 * drawn they pass through two layers: the list held by the deletion hook, then the stage moves
 * that still wait for the connection. Both views draw those same rows, so they agree.
 */
import { Head, Link, router } from '@inertiajs/react'
import { Coins, Eye, Milestone, Plus, SquareKanban, Table2 } from 'lucide-react'
import { KanbanBoard } from '@/crm/board/KanbanBoard'
import { KANBAN_CONFIGS } from '@/crm/board/kanbanConfigs'
import { useStageMoves } from '@/crm/deals/useStageMoves'
import { type DealRow, dealStage, dealStages } from '@/crm/model/deals'
import { formatDay, formatMoney } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { can, tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { EditAndDelete } from '@/shell/lists/RowActions'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'
import { type Choice, RecordPicker } from '@/ui/pickers/RecordPicker'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Column keys of sortable columns are field names of the deal. Columns without a fixed width share
 * what the others leave.
 */
const COLUMNS: Column<DealRow>[] = [
  {
    key: 'titulo',
    header: 'Negocio',
    sortable: true,
    width: '26%',
    cell: deal => <TwoLines first={deal.titulo} second={deal.crm_empresa?.nombre_empresa} />,
  },
  {
    key: 'etapa',
    header: 'Etapa',
    width: '8.5rem',
    phone: 'corner',
    // The stage goes through `dealStage` instead of being read from `etapa`; the board gets its
    // stage in the same way, so a deal has the same stage in both views.
    cell: deal => <StatusBadge of={dealStages} value={dealStage(deal)} />,
  },
  {
    key: 'valor_estimado',
    header: 'Valor',
    sortable: true,
    align: 'end',
    width: '8rem',
    // Each amount is written in the currency of its own deal, so one column can mix currencies.
    cell: ({ valor_estimado, moneda }) => formatMoney(valor_estimado, moneda),
  },
  {
    key: 'crm_contacto',
    header: 'Contacto',
    className: 'truncate',
    cell: ({ crm_contacto }) => (crm_contacto ? fullName(crm_contacto) : '—'),
  },
  {
    key: 'fecha_cierre_estimada',
    header: 'Cierre',
    sortable: true,
    width: '7rem',
    cell: deal => formatDay(deal.fecha_cierre_estimada),
  },
  {
    key: 'asignado',
    header: 'Responsable',
    className: 'truncate',
    sortable: true,
    cell: ({ asignado }) => asignado?.name ?? '—',
  },
]

/**
 * The empty value stands for the table: it is drawn for whatever `vista` is not `tablero`.
 */
const VIEWS = [
  { value: '', label: 'Lista', icon: <Table2 /> },
  { value: 'tablero', label: 'Tablero', icon: <SquareKanban /> },
]
const { columns, cardConfig, statusField } = KANBAN_CONFIGS.deals

/**
 * The two shapes of `deals` are told apart by `'meta' in deals`. With `meta`, the badge shows the
 * total over all pages, say 240 where a page has 20 rows; without it, the number of deals
 * received.
 */
type CrmDealsIndexProps = {
  /** All that the filters leave for the board; the table has pages. */
  deals: { data: DealRow[] } | PaginatedData<DealRow>
  filters: Filters
  vendedores: Choice[]
  /** The company of the filter. */
  empresa?: Choice | null
}

export default function CrmDealsIndex({ deals, filters, vendedores, empresa }: CrmDealsIndexProps) {
  const user = useUser()
  useTenantEntityRealtime('CrmDeal', tenantId(user))
  // Another question begins with the first page, in its usual size.
  const { per_page: _, ...asked } = filters
  // `vendedores` and `empresa` are not named in `only`, so code that makes them depend on a filter
  // must add them here.
  const list = useServerList(route('crm.deals.index'), asked, {
    only: ['deals', 'filters'],
    looks: ['vista'],
  })
  // The type asks only for `data`, which both shapes of `deals` have. That is why the badge and
  // the pagination read `meta` from `deals` itself and not from `held`.
  const { list: held, remove } = useDeletion<DealRow, { data: DealRow[] }>(deals, {
    address: id => route('crm.deals.destroy', id),
    question: deal => `¿Eliminar el negocio ${deal.titulo}?`,
  })
  // Takes the prop as it came from the server, because the hook compares it by identity: a new
  // `deals` object drops the stages that were shown ahead of the server.
  const { shown, move } = useStageMoves(deals)
  // From here on use `rows`, not `deals.data`, or a queued move would jump back to its old stage
  // on the screen.
  const rows = held.data.map(shown)
  const pageOf = ({ id }: DealRow) => route('crm.deals.show', id)

  // The view follows `filters.vista`, which comes with `deals`, so the table or board fits the
  // data that arrived. For the board, a deal is copied only where `dealStage` differs from its
  // `etapa`; the others stay the same objects.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Negocios"
          subtitle="Oportunidades de venta"
          badge={'meta' in deals ? deals.meta.total : deals.data.length}
          tabs={{ value: list.value('vista'), onChange: vista => list.choose({ vista }), items: VIEWS }}
          actions={[
            ...neighbours(permission => can(user, permission)),
            { label: 'Nuevo Negocio', icon: <Plus />, href: route('crm.deals.create') },
          ]}
        />
      }
    >
      <Head title="Negocios" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar negocio..." />
        <SelectFilter list={list} name="etapa" all="Todas las etapas" options={dealStages.options} />
        <div className="w-56 max-phone:w-full">
          <RecordPicker
            address={route('crm.deals.buscar-empresas')}
            none="Todas las empresas"
            known={empresa}
            value={list.value('crm_empresa_id')}
            onChange={id => list.choose({ crm_empresa_id: id })}
          />
        </div>
        <SelectFilter
          list={list}
          name="asignado_a"
          all="Todos los responsables"
          options={vendedores.map(({ id, name }) => ({ value: id, label: name }))}
        />
      </ListFilters>
      {filters.vista === 'tablero' ? (
        <KanbanBoard
          label="Negocios por etapa"
          items={rows.map(deal =>
            deal.etapa === dealStage(deal) ? deal : { ...deal, etapa: dealStage(deal) },
          )}
          columns={columns}
          statusField={statusField}
          cardConfig={cardConfig}
          onStatusChange={(id, etapa) => {
            // The board reports only an id, while `move` also needs the title to name a queued
            // change. For an id that is not among the rows nothing is sent and the result is
            // undefined.
            const deal = rows.find(row => row.id === id)
            return deal && move(deal, etapa)
          }}
          onView={deal => router.visit(pageOf(deal))}
          onEdit={({ id }) => router.visit(route('crm.deals.edit', id))}
          onDelete={remove}
        />
      ) : (
        <>
          <DataTable
            label="Negocios"
            rows={rows}
            rowKey={({ id }) => id}
            columns={COLUMNS}
            sort={list.sort}
            loading={list.loading}
            hrefOf={pageOf}
            actions={deal => (
              <>
                <MenuItem icon={<Eye />} render={<Link href={route('crm.deals.show', deal.id)} />}>
                  Ver detalle
                </MenuItem>
                <EditAndDelete editHref={route('crm.deals.edit', deal.id)} onDelete={() => remove(deal)} />
              </>
            )}
            empty={
              <EmptyList
                isFiltered={list.isFiltered}
                notFound="No se encontraron negocios"
                none="No hay negocios"
                purpose="Un negocio es una venta en camino: de él nacen el presupuesto y la factura."
              />
            }
          />
          {'meta' in deals && <Pagination data={deals} />}
        </>
      )}
    </AppLayout>
  )
}

/** The lists that belong to deals, for those who keep them. */
function neighbours(may: (permission: string) => boolean): PageHeaderAction[] {
  // Each entry holds label, icon, route name and permission, in this order; the destructuring
  // below relies on the positions.
  const all = [
    ['Etapas', <Milestone key="icon" />, 'crm.etapas.index', 'ver crm etapas'],
    ['Monedas', <Coins key="icon" />, 'crm.monedas.index', 'ver crm monedas'],
  ] as const
  // Filters first, while the permission is still at hand. Someone with only `ver crm etapas` gets
  // one button, and someone with neither right gets an empty array, which leaves just the button
  // for a new deal.
  return all
    .filter(([, , , permission]) => may(permission))
    .map(([label, icon, name]) => ({ label, icon, href: route(name), variant: 'outline' }))
}
