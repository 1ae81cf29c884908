/*
 * Renders the general ledger of one account: its postings over a span of days between an opening
 * and a closing balance. The account being picked lives in local state and joins the query of
 * ReportFilters, so choosing one changes nothing in the report until the form is submitted. The
 * account in the subtitle and the postings come from the server and show what was last asked for.
 * Until there are postings to show, the page invites the user to pick an account.
 */
import { Head } from '@inertiajs/react'
import { BookOpen } from 'lucide-react'
import { useState } from 'react'
import { AccountSelect } from '@/accounting/accounts/AccountSelect'
import { EntryNumber } from '@/accounting/entries/EntryNumber'
import type { AccountOption } from '@/accounting/model/accounts'
import { shortDay } from '@/accounting/model/days'
import { formatAmount } from '@/accounting/model/money'
import { type PeriodChoice, ReportFilters } from '@/accounting/reports/ReportFilters'
import type { LinkedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { Field } from '@/ui/Field'

export type Posting = {
  /** Missing where a year begins, and with it the account at 0. */
  asiento_id?: number
  numero?: string
  fecha: string
  descripcion?: string | null
  debe: number
  haber: number
  /** After this posting. */
  saldo: number
}

type LibroMayorProps = {
  cuentas: AccountOption[]
  /**
   * The account the report is about, or null before one is chosen; the picker may already show
   * another.
   */
  cuenta: AccountOption | null
  /**
   * Both balances come from the server and are shown as they are, rather than added up from the
   * rows, which may be just one page of the postings.
   */
  saldo_inicial: number
  saldo_final: number
  /**
   * Null means that no ledger was asked for, which differs from a ledger with no rows: the first
   * shows the invitation, the second an empty table between the two balances.
   */
  movimientos: LinkedData<Posting> | null
  fechaDesde: string
  fechaHasta: string
  periodos: PeriodChoice[]
  filters: { periodo_id?: string | null }
}

export default function LibroMayor(props: LibroMayorProps) {
  const { cuentas, cuenta, movimientos, fechaDesde, fechaHasta, periodos, filters } = props
  // The prop gives only the first value. ReportFilters keeps the page's state across its request,
  // so the picked account stays selected when the new report arrives.
  const [account, setAccount] = useState<number | null>(cuenta?.id ?? null)
  // An unpicked account goes into the query as an empty cuenta_id, because String(null) would send
  // the text 'null'. Rows are keyed by their position in the page, which is unique even where two
  // postings look the same; indexOf compares by object identity, so it must be given the very
  // objects of movimientos.data.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Libro Mayor"
          subtitle={cuenta ? `${cuenta.codigo} - ${cuenta.nombre}` : 'Los movimientos de una cuenta'}
          icon={<BookOpen />}
          actions={[backAction(route('contabilidad.reportes.index'))]}
        />
      }
    >
      <Head title="Libro Mayor" />
      <ReportFilters
        address={route('contabilidad.reportes.libro-mayor')}
        days={{ fecha_desde: ['Desde', fechaDesde], fecha_hasta: ['Hasta', fechaHasta] }}
        periods={periodos}
        period={filters.periodo_id}
        more={{
          query: { cuenta_id: String(account ?? '') },
          fields: (
            <Field label="Cuenta" className="min-w-72 flex-1 max-phone:min-w-full">
              <AccountSelect accounts={cuentas} value={account} onChange={setAccount} />
            </Field>
          ),
        }}
      />
      {movimientos ? (
        <>
          <Balance label="Saldo inicial" value={props.saldo_inicial} />
          <DataTable
            label="Movimientos"
            rows={movimientos.data}
            // Two lines of one entry may leave the same balance.
            rowKey={row => movimientos.data.indexOf(row)}
            columns={COLUMNS}
            empty={<EmptyState icon={BookOpen} title="Sin movimientos en esos días" />}
          />
          <Balance label="Saldo final" value={props.saldo_final} />
          <LinkPager data={movimientos} />
        </>
      ) : (
        <div className="card">
          <EmptyState icon={BookOpen} title="Elige una cuenta y genera su libro" />
        </div>
      )}
    </AppLayout>
  )
}

/**
 * Declared after the component that uses it, which works because the component reads it only when
 * rendering, once the module has been evaluated.
 */
const COLUMNS: Column<Posting>[] = [
  { key: 'fecha', header: 'Fecha', width: '7rem', phone: 'line', cell: ({ fecha }) => shortDay(fecha) },
  {
    key: 'asiento',
    header: 'Asiento',
    width: '7.5rem',
    phone: 'title',
    // A posting without an entry leaves the cell blank, since React renders nothing for undefined.
    // The default number satisfies EntryNumber when an entry comes without one.
    cell: ({ asiento_id, numero = '' }) => asiento_id && <EntryNumber entry={{ id: asiento_id, numero }} />,
  },
  { key: 'descripcion', header: 'Descripción', cell: ({ descripcion }) => descripcion || '—' },
  {
    key: 'debe',
    header: 'Debe',
    width: '9rem',
    align: 'end',
    // A zero amount yields false, which renders as an empty cell, so a row with a debit of 500 and
    // a credit of 0 shows a figure on one side only.
    cell: ({ debe }) => debe > 0 && formatAmount(debe),
  },
  {
    key: 'haber',
    header: 'Haber',
    width: '9rem',
    align: 'end',
    cell: ({ haber }) => haber > 0 && formatAmount(haber),
  },
  {
    key: 'saldo',
    header: 'Saldo',
    width: '10rem',
    align: 'end',
    // Always printed, even at 0 or below, unlike the debit and the credit.
    cell: ({ saldo }) => <span className="tabular-nums">{formatAmount(saldo)}</span>,
  },
]

/**
 * Used above and below the table, so that both balances look alike and use the same number format
 * as the rows.
 */
const Balance = ({ label, value }: { label: string; value: number }) => (
  <p className="card flex items-center justify-between gap-3 px-4 py-2.5 font-semibold">
    {label}
    <span className="tabular-nums">{formatAmount(value)}</span>
  </p>
)
