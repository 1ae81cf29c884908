/*
 * Renders the balance sheet at a cut-off day: filters, a card for each total, a check that the
 * accounting equation holds, and a section of accounts for each kind. The totals and their
 * difference arrive ready-made and are only formatted here, while the accounts are split by their
 * type. One table drives both the cards and the sections, which keeps their order and colours
 * alike. A new day or period takes effect through ReportFilters, which requests the page again.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { Landmark, Scale, TrendingDown, TrendingUp } from 'lucide-react'
import type { LedgerAccountRecord } from '@/accounting/model/accounts'
import { type PeriodChoice, ReportFilters } from '@/accounting/reports/ReportFilters'
import { StatementSection } from '@/accounting/reports/StatementSection'
import { formatDay, formatPesos } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { MetricCard } from '@/ui/MetricCard'

/**
 * Here kind is matched against an account's tipo, and total names the key in totales; the two
 * differ in number, as in 'activo' and 'activos'. Keeping them literal with as const lets
 * TypeScript check that each total exists in totales.
 */
const SECTIONS = [
  { kind: 'activo', title: 'Activos', icon: TrendingUp, tone: 'info', total: 'activos' },
  { kind: 'pasivo', title: 'Pasivos', icon: TrendingDown, tone: 'error', total: 'pasivos' },
  { kind: 'patrimonio', title: 'Patrimonio', icon: Landmark, tone: 'primary', total: 'patrimonio' },
] as const

type BalanceGeneralProps = {
  cuentas: LedgerAccountRecord[]
  /**
   * The difference is taken as given, not worked out from the other three.
   */
  totales: Record<'activos' | 'pasivos' | 'patrimonio' | 'diferencia', number>
  /**
   * Serves both the subtitle and the first value of the date filter.
   */
  fecha: string
  periodos: PeriodChoice[]
  filters: { periodo_id?: string | null }
}

export default function BalanceGeneral({ cuentas, totales, fecha, periodos, filters }: BalanceGeneralProps) {
  // A tolerance rather than a test for zero, so that leftovers of decimal arithmetic don't count
  // as an imbalance. A difference of 0.004 or -0.004 still balances, whereas 0.01 doesn't.
  const holds = Math.abs(totales.diferencia) < 0.01
  // With a single date field, choosing a period in ReportFilters moves that field to the period's
  // last day, since a balance is taken at a moment and not over a span. Accounts whose tipo is
  // none of the three kinds appear in no section.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Balance General"
          subtitle={`Situación financiera al ${formatDay(fecha)}`}
          icon={<Scale />}
          actions={[backAction(route('contabilidad.reportes.index'))]}
        />
      }
    >
      <Head title="Balance General" />
      <ReportFilters
        address={route('contabilidad.reportes.balance-general')}
        days={{ fecha: ['Fecha de corte', fecha] }}
        periods={periodos}
        period={filters.periodo_id}
      />
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        {SECTIONS.map(({ title, tone, total }) => (
          <MetricCard key={total} title={`Total ${title}`} value={formatPesos(totales[total])} tone={tone} />
        ))}
        <article
          aria-label="Ecuación Contable"
          className={clsx(
            'card flex flex-col gap-1 p-4 max-phone:p-3',
            holds ? 'border-success' : 'border-error',
          )}
        >
          <p className="flex min-h-7 items-center text-muted-foreground">Ecuación Contable</p>
          <p className={clsx('font-semibold text-lg', holds ? 'text-success-ink' : 'text-error-ink')}>
            {holds ? '✓ Cuadra' : `Diferencia: ${formatPesos(totales.diferencia)}`}
          </p>
        </article>
      </div>
      {SECTIONS.map(({ kind, title, icon, tone }) => (
        <StatementSection
          key={kind}
          title={title}
          icon={icon}
          tone={tone}
          accounts={cuentas.filter(({ tipo }) => tipo === kind)}
          amountHeader="Saldo"
          isIndented
        />
      ))}
    </AppLayout>
  )
}
