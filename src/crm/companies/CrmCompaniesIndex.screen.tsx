/*
 * Shows the companies as a table or as a board, with filters, import and deletion around them. The
 * rows come from the server's page, or from a stored copy when `useCompanyCopy` returns one; they
 * then pass through `useCompanyMoves` and, for a copy, through `passing`, which filters them on
 * this side. Both views receive the same resulting rows. A present copy also brings up the warning
 * with its date and takes away the pagination, which belongs to the server's page.
 */
import { Head, Link, router } from '@inertiajs/react'
import { Building2, Columns3, Eye, List, Plus, Upload } from 'lucide-react'
import { useState } from 'react'
import { KanbanBoard } from '@/crm/board/KanbanBoard'
import { KANBAN_CONFIGS } from '@/crm/board/kanbanConfigs'
import { countryFlag, EstadoEmpresaBadge, HabilitadoBadge, TamanoEmpresaBadge } from '@/crm/companies/badges'
import { CompanyFilters } from '@/crm/companies/CompanyFilters'
import { companyBoardColumns } from '@/crm/companies/companyBoardColumns'
import { passing } from '@/crm/companies/companyCopy'
import { DeleteCompanyDialog, tellUndeletable } from '@/crm/companies/DeleteCompanyDialog'
import { ImportCompaniesDialog } from '@/crm/companies/ImportCompaniesDialog'
import { useWaitingCompanies } from '@/crm/companies/offlineQueue'
import { useCompanyCopy } from '@/crm/companies/useCompanyCopy'
import { useCompanyList } from '@/crm/companies/useCompanyList'
import { useCompanyMoves } from '@/crm/companies/useCompanyMoves'
import type { CompanyStateEntry } from '@/crm/model/catalogues'
import { type CrmCompany, companyState } from '@/crm/model/companies'
import { localRow } from '@/crm/model/localNames'
import { formatDate, formatDateTime } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useCrmEmpresasOffline } from '@/offline/hooks/collections'
import { AppLayout } from '@/shell/AppLayout'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { EmptyList } from '@/shell/lists/EmptyList'
import { useKeptLook, useKeptPlace } from '@/shell/lists/listAsLeft'
import { Pagination } from '@/shell/lists/Pagination'
import { EditAndDelete } from '@/shell/lists/RowActions'
import type { Filters } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import type { Country } from '@/shell/places/geography'
import { Alert } from '@/ui/Alert'
import { Avatar } from '@/ui/Avatar'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'

/**
 * Shared by table rows, their menu and the board, so all three lead to the same page.
 */
const pageOf = ({ id }: CrmCompany) => route('crm.empresas.show', id)

/**
 * The values are compared with `view` below: 'board' gives the board, and anything else falls
 * through to the table.
 */
const VIEWS = [
  { value: 'list', label: 'Lista', icon: <List /> },
  { value: 'board', label: 'Tablero', icon: <Columns3 /> },
]

type CrmCompaniesIndexProps = {
  empresas: PaginatedData<CrmCompany>
  filters: Filters
  /** The catalogue of states, for the names of those that the company added. */
  estados?: CompanyStateEntry[]
  /**
   * With the names from `estados`, these make the board's columns, which also serve as options of
   * the state filter.
   */
  estadosExistentes?: string[]
  origenesExistentes?: string[]
  industriasExistentes?: string[]
  tamanosExistentes?: string[]
  paises?: Country[]
}

export default function CrmCompaniesIndex(props: CrmCompaniesIndexProps) {
  // The optional lists default to empty ones, so the lookups and maps below work when a prop is
  // absent.
  const { empresas, filters, estados = [], estadosExistentes = [], paises = [] } = props
  const list = useCompanyList(filters)
  // Undefined while the server's page is in use; its presence is the switch for all the offline
  // behaviour in this component.
  const copy = useCompanyCopy(empresas, filters, list)
  // Takes the rows of the server's page, never those of the copy.
  useCrmEmpresasOffline(empresas.data.map(localRow('crm_empresas')), { isWhole: true })
  useWaitingCompanies()
  useKeptPlace()
  // Opens as a table unless another look was kept.
  const [view, setView] = useKeptLook('list')
  // The company whose deletion is being confirmed. The dialog is mounted while this is set, and
  // closing it sets it back to undefined.
  const [leaving, setLeaving] = useState<CrmCompany>()
  const [importing, setImporting] = useState(false)

  // Leads from the slug that a company holds to the name people read. A slug without an entry
  // gives undefined, which the badge receives as its label.
  const names = new Map(estados.map(({ slug, nombre }) => [slug, nombre]))
  const columns = companyBoardColumns(estadosExistentes, names)
  // The copy's rows win over the server's. `move` is what the board calls when a card changes
  // state, and `known` are the rows to show from then on, in the table as well.
  const { rows: known, move } = useCompanyMoves(copy?.data.data ?? empresas.data)
  // With a copy, the current filter values are applied here instead of by the server. The
  // filtering takes the rows that came out of `useCompanyMoves`, not the raw copy. Server rows
  // pass unchanged.
  const rows = copy ? passing(known, copy, list.value) : known
  // This calls hooks, so it has to run on every render, also while the board is showing and the
  // columns go unused.
  const shownColumns = useFittingColumns(columnsOf(names, paises))
  // A truthy answer from `refusedOffline` ends the expression, and no dialog opens. Otherwise
  // `leaving` is set, which asks for confirmation before anything is deleted.
  const remove = (company: CrmCompany) => refusedOffline(tellUndeletable) || setLeaving(company)

  // The board sorts cards by a field of the row, so a company without `estado` gets the one that
  // `companyState` gives. It is put into a copied object, leaving the row shared with the table as
  // it was.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Empresas"
          icon={<Building2 />}
          badge={empresas.meta.total}
          tabs={{ value: view, onChange: setView, items: VIEWS }}
          actions={[
            { label: 'Importar', icon: <Upload />, onClick: () => setImporting(true), variant: 'outline' },
            { label: 'Nueva Empresa', icon: <Plus />, href: route('crm.empresas.create') },
          ]}
        />
      }
    >
      <Head title="Empresas" />
      {copy && (
        <Alert tone="warning">
          Sin conexión. Estas son las empresas que se vieron por última vez, el{' '}
          {formatDateTime(copy.timestamp)}
          {copy.filters.search && `, buscando «${copy.filters.search}»`}.
        </Alert>
      )}
      <CompanyFilters
        list={list}
        estados={[...columns]}
        industrias={props.industriasExistentes ?? []}
        tamanos={props.tamanosExistentes ?? []}
        origenes={props.origenesExistentes ?? []}
        paises={paises}
      />
      {view === 'board' ? (
        <KanbanBoard
          label="Empresas por estado"
          items={rows.map(company =>
            company.estado ? company : { ...company, estado: companyState(company) },
          )}
          columns={columns}
          statusField={KANBAN_CONFIGS.empresas.statusField}
          cardConfig={KANBAN_CONFIGS.empresas.cardConfig}
          onStatusChange={move}
          onView={company => router.visit(pageOf(company))}
          onEdit={company => router.visit(route('crm.empresas.edit', company.id))}
          onDelete={remove}
        />
      ) : (
        <DataTable
          label="Empresas"
          rows={rows}
          rowKey={company => company.id}
          columns={shownColumns}
          sort={list.sort}
          loading={list.loading}
          hrefOf={pageOf}
          actions={company => (
            <>
              <MenuItem icon={<Eye />} render={<Link href={pageOf(company)} />}>
                Ver detalle
              </MenuItem>
              <EditAndDelete
                editHref={route('crm.empresas.edit', company.id)}
                onDelete={() => remove(company)}
              />
            </>
          )}
          empty={
            <EmptyList
              icon={Building2}
              isFiltered={list.isFiltered}
              notFound="No se encontraron empresas"
              none="Aún no hay empresas"
              purpose="Son tus clientes y quienes pueden llegar a serlo: crea la primera o impórtalas desde una planilla."
            />
          }
        />
      )}
      {!copy && <Pagination data={empresas} />}
      {leaving && <DeleteCompanyDialog company={leaving} onClose={() => setLeaving(undefined)} />}
      <ImportCompaniesDialog open={importing} onOpenChange={setImporting} />
    </AppLayout>
  )
}

/** Where the window has no room for every column, the name keeps its own. */
function useFittingColumns(columns: Column<CrmCompany>[]): Column<CrmCompany>[] {
  // Covers both middle widths, including the tablet range below. Under 48rem neither query
  // matches, so no column is dropped here and the `phone` settings of the columns are left to the
  // table.
  const isSmall = useMediaQuery('(48rem <= width < 80rem)')
  // Lies inside the range above, so the two lists add up. At 50rem five of the seven columns go,
  // leaving name and state; at 70rem three go, leaving size and creation date as well; from 80rem
  // all seven stay.
  const isTablet = useMediaQuery('(48rem <= width < 64rem)')
  // These must match the `key` values in `columnsOf`. A key renamed there alone would no longer be
  // found, and its column would stay visible at every width.
  const left = [
    ...(isSmall ? ['id_pais', 'origen', 'habilitado'] : []),
    ...(isTablet ? ['tamaño', 'created_at'] : []),
  ]
  return columns.filter(({ key }) => !left.includes(key))
}

/**
 * Built from the state names and countries because rows hold only a slug and a country id, which
 * the cells turn into readable text. The name column is the only one without a fixed width, so it
 * takes the room that the others leave.
 */
const columnsOf = (names: ReadonlyMap<string, string>, paises: Country[]): Column<CrmCompany>[] => [
  {
    key: 'nombre_empresa',
    header: 'Empresa',
    sortable: true,
    // The logo gives way on phones, where the name and the industry beneath it remain.
    cell: company => (
      <span className="flex items-center gap-2.5">
        <Avatar name={company.nombre_empresa} src={company.logo} className="max-phone:hidden" />
        <TwoLines first={company.nombre_empresa} second={company.industria} />
      </span>
    ),
  },
  {
    key: 'estado',
    header: 'Estado',
    sortable: true,
    width: '8.5rem',
    phone: 'corner',
    // The state goes through `companyState`, as on the board, so a company without a stored one
    // shows the same state in both views.
    cell: company => {
      const state = companyState(company)
      return <EstadoEmpresaBadge estado={state} label={names.get(state)} />
    },
  },
  {
    key: 'tamaño',
    header: 'Tamaño',
    width: '8.5rem',
    cell: ({ tamaño }) => <TamanoEmpresaBadge tamaño={tamaño} />,
  },
  {
    key: 'id_pais',
    header: 'País',
    width: '7rem',
    phone: 'none',
    // The comparison is strict, so both ids must have the same type. A company without a country,
    // or with one that is not in `paises`, shows a dash.
    cell: ({ id_pais }) => {
      const country = paises.find(({ id }) => id === id_pais)
      return country ? `${countryFlag(country.abreviatura)} ${country.nombre_pais}` : '—'
    },
  },
  { key: 'origen', header: 'Origen', width: '7rem', phone: 'none', cell: ({ origen }) => origen || '—' },
  {
    key: 'habilitado',
    header: 'Activa',
    width: '7rem',
    phone: 'none',
    cell: ({ habilitado }) => <HabilitadoBadge habilitado={habilitado} />,
  },
  {
    key: 'created_at',
    header: 'Creada',
    width: '7.5rem',
    sortable: true,
    phone: 'none',
    cell: ({ created_at }) => formatDate(created_at),
  },
]
