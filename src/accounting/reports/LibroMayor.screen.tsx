import { Head, Link } from '@inertiajs/react'
import { BookOpen } from 'lucide-react'
import { useState } from 'react'
import { AccountSelect } from '@/accounting/accounts/AccountSelect'
import type { AccountOption } from '@/accounting/model/accounts'
import { shortDay } from '@/accounting/model/days'
import { formatAmount } from '@/accounting/model/money'
import type { FiscalPeriodRecord } from '@/accounting/model/periods'
import { ReportFilters } from '@/accounting/reports/ReportFilters'
import type { LinkedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { EmptyState } from '@/ui/EmptyState'
import { Field } from '@/ui/Field'

type Posting = {
  asiento_id: number
  numero: string
  fecha: string
  descripcion?: string | null
  debe: number
  haber: number
  /** After this posting. */
  saldo: number
}

type LibroMayorProps = {
  cuentas: AccountOption[]
  cuenta: AccountOption | null
  saldo_inicial: number
  saldo_final: number
  movimientos: LinkedData<Posting> | null
  fechaDesde: string
  fechaHasta: string
  periodos: Pick<FiscalPeriodRecord, 'id' | 'nombre'>[]
  filters: { periodo_id?: string | null }
}

export default function LibroMayor(props: LibroMayorProps) {
  const { cuentas, cuenta, movimientos, fechaDesde, fechaHasta, periodos, filters } = props
  const [account, setAccount] = useState<number | null>(cuenta?.id ?? null)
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
              <AccountSelect accounts={cuentas} value={account} onChange={setAccount} none="Elegir cuenta" />
            </Field>
          ),
        }}
      />
      {movimientos ? (
        <>
          <Postings {...props} rows={movimientos.data} />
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

function Postings({ rows, saldo_inicial, saldo_final }: LibroMayorProps & { rows: Posting[] }) {
  return (
    <div className="card overflow-x-auto">
      <table className="w-full min-w-2xl text-left" aria-label="Movimientos">
        <thead>
          <tr className="h-10 border-border border-b text-muted-foreground">
            <th className="px-4 font-medium">Fecha</th>
            <th className="font-medium">Asiento</th>
            <th className="font-medium">Descripción</th>
            <th className="px-4 text-right font-medium">Debe</th>
            <th className="px-4 text-right font-medium">Haber</th>
            <th className="px-4 text-right font-medium">Saldo</th>
          </tr>
        </thead>
        <tbody className="[&_td]:h-10">
          <Balance label="Saldo inicial" value={saldo_inicial} />
          {rows.map(({ asiento_id, numero, fecha, descripcion, debe, haber, saldo }, index) => (
            <tr key={index} className="border-border border-b">
              <td className="whitespace-nowrap px-4">{shortDay(fecha)}</td>
              <td>
                <Link
                  href={route('contabilidad.asientos.show', asiento_id)}
                  className="whitespace-nowrap pr-3 font-mono text-primary-ink hover:underline"
                >
                  {numero}
                </Link>
              </td>
              <td className="wrap-anywhere">{descripcion || '—'}</td>
              <td className="px-4 text-right tabular-nums">{debe ? formatAmount(debe) : ''}</td>
              <td className="px-4 text-right tabular-nums">{haber ? formatAmount(haber) : ''}</td>
              <td className="px-4 text-right tabular-nums">{formatAmount(saldo)}</td>
            </tr>
          ))}
          <Balance label="Saldo final" value={saldo_final} />
        </tbody>
      </table>
    </div>
  )
}

const Balance = ({ label, value }: { label: string; value: number }) => (
  <tr className="border-border border-b bg-muted font-semibold">
    <td className="px-4" colSpan={5}>
      {label}
    </td>
    <td className="px-4 text-right tabular-nums">{formatAmount(value)}</td>
  </tr>
)
