/*
 * Shows one account without letting it be edited: its facts, the accounts below it with their
 * balances, and its latest entries. Everything arrives as props, and the page only turns stored
 * values into labels and amounts. Parent and subaccounts link to this same page, so one can walk
 * the chart of accounts up and down. Subaccounts and entries vanish together with their headings
 * when there are none.
 */
import { Head, Link } from '@inertiajs/react'
import { BookOpen, Pencil } from 'lucide-react'
import { EntriesTable } from '@/accounting/entries/EntriesTable'
import {
  ACCOUNT_FLAGS,
  type AccountOption,
  accountClassOptions,
  accountKinds,
  accountNatureOptions,
  type LedgerAccountGroup,
  type LedgerAccountRecord,
} from '@/accounting/model/accounts'
import type { JournalEntryRecord } from '@/accounting/model/entries'
import { formatPesos } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

type CuentaContableShowProps = {
  /**
   * Its saldo may be absent, which is why it is compared with undefined: a balance of 0 is still
   * formatted and shown.
   */
  cuenta: LedgerAccountRecord
  /**
   * Null or absent for an account without a parent; the fact then gets false in place of a link.
   */
  padre?: AccountOption | null
  grupo?: LedgerAccountGroup | null
  subcuentas?: AccountOption[]
  /** The newest in which the account stands. */
  asientos?: JournalEntryRecord[]
}

export default function CuentaContableShow(props: CuentaContableShowProps) {
  // The defaults let the length checks below work when a list is left out.
  const { cuenta, padre, grupo, subcuentas = [], asientos = [] } = props
  // A value that no option knows is shown as stored instead of disappearing, and null or undefined
  // passes through unchanged.
  const labelOf = (options: readonly { value: string; label: string }[], value?: string | null) =>
    options.find(option => option.value === value)?.label ?? value
  return (
    <AppLayout
      header={
        <PageHeader
          title={`${cuenta.codigo} ${cuenta.nombre}`}
          icon={<BookOpen />}
          badge={<StatusBadge of={accountKinds} value={cuenta.tipo} />}
          actions={[
            backAction(route('contabilidad.plan-cuentas.index')),
            { label: 'Editar', icon: <Pencil />, href: route('contabilidad.plan-cuentas.edit', cuenta.id) },
          ]}
        />
      }
    >
      <Head title={`Cuenta ${cuenta.codigo}`} />
      <div className="grid items-start gap-4 lg:grid-cols-2">
        <Card title="Cuenta">
          <Facts
            facts={[
              ['Código', cuenta.codigo],
              ['Nombre', cuenta.nombre],
              ['Saldo', cuenta.saldo !== undefined && formatPesos(cuenta.saldo)],
              ['Naturaleza', labelOf(accountNatureOptions, cuenta.naturaleza)],
              ['Clase', labelOf(accountClassOptions, cuenta.clase)],
              ['Cuenta padre', padre ? <AccountLink key="parent" account={padre} /> : false],
              ['Grupo', grupo ? `${grupo.codigo} - ${grupo.nombre}` : false],
              ['Nivel', cuenta.nivel],
              ['Descripción', cuenta.descripcion || false],
              ['Configuración', flagsOf(cuenta)],
            ]}
          />
        </Card>
        {subcuentas.length > 0 && (
          <Card title="Subcuentas">
            <ul className="flex flex-col gap-2">
              {subcuentas.map(account => (
                <li key={account.id} className="flex items-baseline justify-between gap-3">
                  <AccountLink account={account} />
                  <span className="tabular-nums">{formatPesos(account.saldo)}</span>
                </li>
              ))}
            </ul>
          </Card>
        )}
      </div>
      {asientos.length > 0 && (
        <section className="flex flex-col gap-2">
          <h3 className="font-semibold">Últimos asientos</h3>
          <EntriesTable entries={asientos} />
        </section>
      )}
    </AppLayout>
  )
}

/**
 * Used for the parent and for subaccounts. There min-w-0 lets a long name shrink and wrap within
 * the flex row, so it doesn't push the balance out.
 */
const AccountLink = ({ account: { id, codigo, nombre } }: { account: AccountOption }) => (
  <Link
    href={route('contabilidad.plan-cuentas.show', id)}
    className="min-w-0 text-primary-ink hover:underline"
  >
    {codigo} - {nombre}
  </Link>
)

/**
 * Labels follow the order of ACCOUNT_FLAGS. With the first and third flags set, those two labels
 * are joined by a comma; with none set the result is an empty string.
 */
const flagsOf = (account: LedgerAccountRecord) =>
  ACCOUNT_FLAGS.filter(([name]) => account[name])
    .map(([, label]) => label)
    .join(', ')
