/*
 * Lists the ledger accounts as an indented table with search, a filter by kind, deletion and
 * import. Rows pass through three stages: the `cuentas` prop goes into the deletion hook, what
 * that hook holds goes into the growing list, and the table draws what comes out. Filters go to
 * the server and bring back fresh props, which enter the same chain at its start. The import
 * dialog sits beside the table and shares nothing with it but the open flag and the reload of
 * `cuentas`.
 */
import { Head, Link } from '@inertiajs/react'
import clsx from 'clsx'
import { BookOpen, Download, Eye, FileUp, Plus } from 'lucide-react'
import { type CSSProperties, useState } from 'react'
import { ImportAccountsDialog } from '@/accounting/accounts/ImportAccountsDialog'
import { accountKinds, type LedgerAccountRecord } from '@/accounting/model/accounts'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { EditAndDelete } from '@/shell/lists/RowActions'
import { useDeletion } from '@/shell/lists/useDeletion'
import { useGrowingRows } from '@/shell/lists/useGrowingRows'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Kept outside the component because no cell needs its state, so the array stays the same object
 * from one render to the next. `phone` tells the table what part a column plays on a narrow
 * screen.
 */
const COLUMNS: Column<LedgerAccountRecord>[] = [
  {
    key: 'codigo',
    header: 'Código',
    width: '10rem',
    phone: 'line',
    cell: ({ codigo }) => <span className="font-mono text-muted-foreground text-xs">{codigo}</span>,
  },
  {
    key: 'nombre',
    header: 'Cuenta',
    phone: 'title',
    // The tree is flat data, and depth is shown by padding alone. `nivel` 1 gives depth 0 and no
    // indent; `nivel` 3 gives depth 2, which is 2rem, or 0.75rem on phones. `Math.max` keeps a
    // `nivel` of 0 from giving a negative depth, which would make the padding invalid. Accounts
    // that take no movements stand in bold, as headings over the others.
    cell: ({ nombre, nivel, permite_movimientos, activo }) => (
      <span
        className={clsx(
          'block pl-[calc(var(--depth)*1rem)] max-phone:pl-[calc(var(--depth)*0.375rem)]',
          !permite_movimientos && 'font-semibold',
        )}
        style={{ '--depth': Math.max(0, nivel - 1) } as CSSProperties}
      >
        {nombre}
        {!activo && <Badge className="ml-2">Inactiva</Badge>}
      </span>
    ),
  },
  {
    key: 'tipo',
    header: 'Tipo',
    width: '8rem',
    phone: 'corner',
    cell: ({ tipo }) => <StatusBadge of={accountKinds} value={tipo} />,
  },
]

type PlanCuentasIndexProps = { cuentas: LedgerAccountRecord[]; filters: Filters }

export default function PlanCuentasIndex({ cuentas, filters }: PlanCuentasIndexProps) {
  // `filters` is asked for along with the rows, so that the filter values and the list they
  // produced arrive in the same reply.
  const list = useServerList(route('contabilidad.plan-cuentas.index'), filters, {
    only: ['cuentas', 'filters'],
  })
  // From here on the rows are read from `held`, not from `cuentas`, so that the table follows what
  // the deletion hook does to the list. The badge in the header still counts `cuentas`, the rows
  // as the server sent them.
  const { list: held, remove } = useDeletion(
    { data: cuentas },
    {
      address: id => route('contabilidad.plan-cuentas.destroy', id),
      question: ({ codigo, nombre }: LedgerAccountRecord) => `¿Eliminar la cuenta ${codigo} ${nombre}?`,
    },
  )
  // Must come after the deletion hook, since it takes that hook's rows. `end` has to be drawn
  // below the table, as it belongs to the end of the rows shown so far.
  const { shown, end } = useGrowingRows(held.data)
  const [isImporting, setImporting] = useState(false)
  return (
    <AppLayout
      header={
        <PageHeader
          title="Plan de Cuentas"
          subtitle="Cuentas de la empresa y sus niveles"
          icon={<BookOpen />}
          badge={cuentas.length}
          actions={[
            {
              label: 'Descargar plantilla',
              icon: <Download />,
              href: route('contabilidad.plan-cuentas.plantilla'),
              variant: 'outline',
              external: true,
            },
            { label: 'Importar', icon: <FileUp />, onClick: () => setImporting(true), variant: 'outline' },
            { label: 'Nueva Cuenta', icon: <Plus />, href: route('contabilidad.plan-cuentas.create') },
          ]}
        />
      }
    >
      <Head title="Plan de Cuentas" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por código o nombre..." />
        <SelectFilter list={list} name="tipo" all="Todos los tipos" options={accountKinds.options} />
      </ListFilters>
      <DataTable
        label="Plan de cuentas"
        rows={shown}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        actions={account => (
          <>
            <MenuItem
              icon={<Eye />}
              render={<Link href={route('contabilidad.plan-cuentas.show', account.id)} />}
            >
              Ver detalle
            </MenuItem>
            <EditAndDelete
              editHref={route('contabilidad.plan-cuentas.edit', account.id)}
              onDelete={() => remove(account)}
            />
          </>
        )}
        empty={
          <EmptyList
            icon={BookOpen}
            isFiltered={list.isFiltered}
            notFound="Ninguna cuenta coincide"
            none="Todavía no hay cuentas"
            purpose="En el plan de cuentas se anota todo lo que tu empresa tiene, debe, gana y gasta."
          />
        }
      />
      {end}
      <ImportAccountsDialog open={isImporting} onClose={() => setImporting(false)} />
    </AppLayout>
  )
}
