/*
 * Lists companies with filters, sorting and pages, and offers the changes that the viewer may make
 * to each. The server sends the rows, `useServerList` handles how they are asked for, and
 * `useCompanyActions` lays over them the changes that still wait for a connection. Tenant 1 gets
 * filters and state changes, and the other tenants a plain list. One function decides the changes
 * for a row; the buttons at desks and the menu on phones both draw its result.
 */
import { Head, Link } from '@inertiajs/react'
import { Building2, Pencil, Plus, PowerOff, RotateCcw, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { DESTINATIONS } from '@/accounts/companies/destinations'
import { useCompanyActions } from '@/accounts/companies/useCompanyActions'
import { type Company, companyStates } from '@/accounts/model/companies'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { formatNumber } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { can, tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Avatar } from '@/ui/Avatar'
import { Button } from '@/ui/Button'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { MenuItem } from '@/ui/Menu'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The city and the user count are optional extras of this list, so cells must cope with rows that
 * lack them.
 */
export type CompanyRow = Company & { ciudad?: string | null; usuarios_count?: number }

const COLUMNS: Column<CompanyRow>[] = [
  {
    key: 'nombre_empresa',
    header: 'Empresa',
    sortable: true,
    cell: company => (
      <div className="flex min-w-0 items-center gap-3">
        <Avatar name={company.nombre_empresa} src={company.logo_empresa} className="rounded-md" />
        <TwoLines first={company.nombre_empresa} second={company.razon_social} />
      </div>
    ),
  },
  {
    key: 'ruc_empresa',
    header: 'RUT',
    className: 'whitespace-nowrap tabular-nums',
    // `||` and not `??`, so that an empty string shows the dash as well as null does.
    cell: ({ ruc_empresa, ciudad }) => (
      <TwoLines first={<span className="font-normal">{ruc_empresa || '—'}</span>} second={ciudad} />
    ),
  },
  {
    key: 'contacto',
    header: 'Contacto',
    cell: ({ email_empresa, telefono_empresa }) => (
      <TwoLines
        first={<span className="font-normal">{email_empresa || '—'}</span>}
        second={telefono_empresa}
      />
    ),
  },
  {
    key: 'usuarios_count',
    header: 'Usuarios',
    sortable: true,
    align: 'end',
    cell: ({ usuarios_count }) => formatNumber(usuarios_count),
  },
  {
    key: 'estado_empresa',
    header: 'Estado',
    sortable: true,
    phone: 'corner',
    cell: ({ estado_empresa }) => <StatusBadge of={companyStates} value={estado_empresa} />,
  },
]

type CompanyIndexProps = {
  empresas?: PaginatedData<CompanyRow>
  filters?: Filters
  puedeEliminarDefinitivo?: boolean
}

export default function CompanyIndex({
  empresas,
  filters = {},
  puedeEliminarDefinitivo = false,
}: CompanyIndexProps) {
  const viewer = useUser()
  const { isOnline } = useOnlineStatus()
  const { isMobile: isPhone } = useDeviceDetection()
  const list = useServerList(route('empresas.index'), filters, { only: ['empresas', 'filters'] })
  // The table draws `companies.list` and not `empresas`. Otherwise a queued deactivation would
  // leave its row looking active until the server answered.
  const companies = useCompanyActions(empresas, puedeEliminarDefinitivo)
  /** The other companies see only themselves here. */
  const keepsCompanies = tenantId(viewer) === 1
  const create = { label: 'Nueva Empresa', icon: <Plus />, href: route('empresas.create') }

  // Gives the changes open to this viewer for this company, in display order. It is empty for
  // tenants other than 1, whatever permissions the viewer has.
  const changesOf = (company: CompanyRow): Change[] => {
    if (!keepsCompanies) return []
    const isActive = company.estado_empresa === 'Activo'
    // One permission governs both deactivating and deleting; reactivating asks for the one to
    // edit.
    const mayRemove = can(viewer, 'eliminar empresas')
    const reactivate = {
      label: 'Reactivar',
      icon: <RotateCcw />,
      run: () => companies.confirm(company, 'reactivar'),
    }
    const deactivate = {
      label: 'Desactivar',
      icon: <PowerOff />,
      run: () => companies.confirm(company, 'desactivar'),
    }
    const remove = {
      label: 'Eliminar',
      icon: <Trash2 />,
      destructive: true,
      // Goes through `remove` and not `confirm`, because only `remove` handles the case without a
      // connection and picks the question by whether the viewer may delete for good.
      run: () => companies.remove(company),
    }
    // With both permissions an active company offers deactivate and remove. An inactive one offers
    // reactivate, and remove only if the viewer may delete for good: without that right `remove`
    // falls back to deactivating, which has nothing left to do there.
    return [
      ...(!isActive && can(viewer, 'editar empresas') ? [reactivate] : []),
      ...(isActive && mayRemove ? [deactivate] : []),
      ...(mayRemove && (isActive || puedeEliminarDefinitivo) ? [remove] : []),
    ]
  }
  // The column of buttons is added only for tenant 1, while editing in the menu depends on the
  // permission alone. The menu receives the changes only on phones, where the column is hidden, so
  // they don't appear twice.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Empresas"
          icon={<Building2 />}
          badge={<ConnectionBadge isOnline={isOnline} />}
          actions={keepsCompanies && can(viewer, 'crear empresas') ? [create] : []}
        />
      }
    >
      <Head title="Empresas" />
      {keepsCompanies && (
        <ListFilters list={list}>
          <SearchFilter list={list} placeholder="Nombre, razón social o RUT..." />
          <SelectFilter list={list} name="estado" all="Todos los estados" options={companyStates.options} />
        </ListFilters>
      )}
      <DataTable
        label="Empresas"
        rows={companies.list?.data ?? []}
        rowKey={company => company.id}
        columns={keepsCompanies ? [...COLUMNS, buttonsColumn(changesOf)] : COLUMNS}
        sort={list.sort}
        loading={list.loading}
        actions={company => (
          <CompanyMenu
            company={company}
            mayEdit={can(viewer, 'editar empresas')}
            changes={isPhone ? changesOf(company) : []}
          />
        )}
        empty={<EmptyState title={list.isFiltered ? 'No se encontraron empresas' : 'No hay empresas'} />}
      />
      <Pagination data={empresas} />
    </AppLayout>
  )
}

/**
 * `run` may return a promise or nothing. Callers discard the result with `void`, so a change has
 * to report its own outcome.
 */
type Change = { label: string; icon: ReactNode; destructive?: boolean; run: () => unknown }

/** At desks the changes stand in the row; a phone's card keeps them in its menu. */
const buttonsColumn = (changesOf: (company: CompanyRow) => Change[]): Column<CompanyRow> => ({
  key: 'acciones',
  header: 'Acciones',
  hasButtons: true,
  align: 'end',
  phone: 'none',
  // The spoken label adds the company's name, since 'Desactivar' alone would sound the same in
  // each row. Labels also serve as keys, so two changes of one company must not share a label.
  cell: company => (
    <span className="inline-flex gap-1">
      {changesOf(company).map(({ label, icon, destructive, run }) => (
        <Button
          key={label}
          variant="ghost"
          size="icon"
          aria-label={`${label} ${company.nombre_empresa}`}
          title={label}
          className={destructive ? 'text-error-ink' : undefined}
          onClick={() => void run()}
        >
          {icon}
        </Button>
      ))}
    </span>
  ),
})

type CompanyMenuProps = { company: CompanyRow; mayEdit: boolean; changes: Change[] }

/**
 * `route` is renamed to `name` while destructuring because the link has to call the global `route`
 * function, which the property would otherwise hide.
 */
function CompanyMenu({ company, mayEdit, changes }: CompanyMenuProps) {
  return (
    <>
      {mayEdit && (
        <MenuItem icon={<Pencil />} render={<Link href={route('empresas.edit', company.id)} />}>
          Editar
        </MenuItem>
      )}
      {DESTINATIONS.map(({ route: name, label, icon: Icon }) => (
        <MenuItem key={name} icon={<Icon />} render={<Link href={route(name, company.id)} />}>
          {label}
        </MenuItem>
      ))}
      {changes.map(({ label, icon, destructive, run }) => (
        <MenuItem key={label} icon={icon} destructive={destructive} onClick={() => void run()}>
          {label}
        </MenuItem>
      ))}
    </>
  )
}
