/*
 * Shows the linked bank accounts as a grid of cards, each leading to its own page, and lets the
 * user unlink them. Filters go to the server, the returned rows pass through the deletion hook,
 * and the grid draws what that hook holds. Accounts whose last state is `error` are also named in
 * a warning above the filters. One helper gives the name used in the cards, the warning and the
 * deletion question, so an account is called the same everywhere on the page.
 */
import { Head, Link } from '@inertiajs/react'
import { Eye, Landmark, Plus, Trash2 } from 'lucide-react'
import { ConnectionState } from '@/accounting/banks/BankStateBadge'
import { type BankConnectionRecord, connectionStates } from '@/accounting/model/banks'
import { formatMoney } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Button, ButtonLink } from '@/ui/Button'

type BankConnectionsIndexProps = { conexiones: BankConnectionRecord[]; filters: Filters }

export default function BankConnectionsIndex({ conexiones, filters }: BankConnectionsIndexProps) {
  // Only these two props are fetched when a filter changes, so the names here must match the props
  // of the component.
  const list = useServerList(route('contabilidad.bancos.index'), filters, { only: ['conexiones', 'filters'] })
  // Takes the rows in an object with `data`, the shape it also gives back as `held`. The grid and
  // the choice of the empty state both read `held.data`, so they agree with each other when a row
  // goes.
  const { list: held, remove } = useDeletion(
    { data: conexiones },
    {
      address: id => route('contabilidad.bancos.destroy', id),
      // The parameter's type is written out because it tells the hook what kind of row it holds,
      // and `remove` is then called with whole accounts and not with ids.
      question: (account: BankConnectionRecord) => `¿Desvincular ${nameOf(account)}?`,
      // Says beforehand that unlinking has two outcomes, the second being an account that stays in
      // the list as inactive. The text has to be kept in step with what the destroy route does.
      description: () =>
        'Sus movimientos se borran. Si alguno está conciliado o hubo transferencias, la cuenta queda inactiva.',
      confirmText: 'Desvincular',
    },
  )
  // Read from the props and not from `held`, so the warning speaks of the rows as the server last
  // sent them. With no account in `error` the list is empty and no alert is drawn.
  const broken = conexiones.filter(({ estado }) => estado === 'error')
  // The small line under a card's name avoids saying the bank twice. With the alias 'Sueldos', the
  // bank 'Banco Uno' and the type 'Corriente' it reads 'Banco Uno · Corriente' below 'Sueldos'.
  // Without an alias the bank is already the heading, so the first part is falsy,
  // `filter(Boolean)` drops it and only 'Corriente' is left, with no stray dot.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Bancos"
          subtitle="Cuentas vinculadas de la empresa"
          icon={<Landmark />}
          actions={[
            { label: 'Vincular Cuenta', icon: <Plus />, href: route('contabilidad.bancos.conectar') },
          ]}
        />
      }
    >
      <Head title="Bancos" />
      {broken.length > 0 && (
        <Alert tone="warning">
          El banco rechazó la última conexión de {broken.map(nameOf).join(', ')}: vuelve a entrar desde su
          página.
        </Alert>
      )}
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por banco, alias o número..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={connectionStates.options} />
      </ListFilters>
      {held.data.length === 0 ? (
        <div className="card">
          <EmptyList
            icon={Landmark}
            isFiltered={list.isFiltered}
            notFound="Ninguna cuenta coincide"
            none="Todavía no hay cuentas vinculadas"
            purpose="Vincula tu banco y sus movimientos llegan solos para conciliarlos."
          />
        </div>
      ) : (
        <ul className="grid gap-4 sm:grid-cols-2 xl:grid-cols-3">
          {held.data.map(account => (
            <li key={account.id} className="card flex flex-col gap-3 p-4">
              <div className="flex items-start justify-between gap-2">
                <Link
                  href={route('contabilidad.bancos.show', account.id)}
                  className="min-w-0 hover:underline"
                >
                  <span className="block truncate font-semibold">{nameOf(account)}</span>
                  <span className="text-muted-foreground text-xs">
                    {[account.alias && account.proveedor_nombre, account.tipo_cuenta]
                      .filter(Boolean)
                      .join(' · ')}
                  </span>
                </Link>
                <ConnectionState value={account.estado} />
              </div>
              <p className="flex items-baseline justify-between gap-2">
                <span className="font-mono text-muted-foreground">{account.numero_cuenta_enmascarado}</span>
                <span className="font-semibold text-lg tabular-nums">
                  {formatMoney(account.saldo_actual, account.moneda)}
                </span>
              </p>
              <div className="flex justify-end gap-1">
                <ButtonLink
                  variant="outline"
                  size="small"
                  href={route('contabilidad.bancos.show', account.id)}
                >
                  <Eye /> Ver
                </ButtonLink>
                <Button
                  variant="ghost"
                  size="small"
                  className="text-error-ink"
                  aria-label={`Desvincular ${nameOf(account)}`}
                  onClick={() => remove(account)}
                >
                  <Trash2 />
                </Button>
              </div>
            </li>
          ))}
        </ul>
      )}
    </AppLayout>
  )
}

/**
 * `||` lets an empty alias fall back to the bank's name, as a null one does. Being a `const`, it
 * can stand below the component only because it is first called while rendering, after the whole
 * module has run; a call at module level further up would throw.
 */
const nameOf = ({ alias, proveedor_nombre }: BankConnectionRecord) => alias || proveedor_nombre
