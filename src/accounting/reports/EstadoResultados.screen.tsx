/*
 * Renders the income statement for a span of days, from revenue through costs to gross profit, and
 * on through operating expenses to net profit. The five totals come computed from the server and
 * appear in the cards at the top, with both profits repeated between and after the sections. The
 * accounts come as one list, which is divided by type for the three sections. The sign of each
 * profit decides its colour, and the same decision is used in both places where it is shown.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { CircleMinus, DollarSign, MoveDownRight, TrendingUp } from 'lucide-react'
import type { LedgerAccountRecord } from '@/accounting/model/accounts'
import { type PeriodChoice, ReportFilters } from '@/accounting/reports/ReportFilters'
import { StatementSection } from '@/accounting/reports/StatementSection'
import { formatDay, formatPesos } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { MetricCard } from '@/ui/MetricCard'

/**
 * Nothing here checks that these agree with one another or with the accounts listed; gross profit,
 * say, isn't recalculated from revenue and costs.
 */
type Totals = Record<'ingresos' | 'costos' | 'utilidad_bruta' | 'gastos' | 'utilidad_neta', number>
type EstadoResultadosProps = {
  cuentas: LedgerAccountRecord[]
  totales: Totals
  /**
   * Both ends of the span feed the subtitle and the first values of the date filters.
   */
  fechaDesde: string
  fechaHasta: string
  periodos: PeriodChoice[]
  /**
   * A chosen period comes back here, so the filter can start with it selected.
   */
  filters: { periodo_id?: string | null }
}

export default function EstadoResultados(props: EstadoResultadosProps) {
  const { cuentas, totales, fechaDesde, fechaHasta, periodos, filters } = props
  // Compares tipo with the singular form, such as 'ingreso', whereas the totals use plural keys.
  // An account of another type ends up in no section, and a type without accounts gives an empty
  // list, with its section still rendered.
  const of = (kind: string) => cuentas.filter(({ tipo }) => tipo === kind)
  // Zero counts as fine: 0 gives 'info', and only a negative figure such as -1 gives 'error'. The
  // row under the costs derives its text colour from this same value.
  const grossTone = totales.utilidad_bruta >= 0 ? 'info' : 'error'
  // Breaking even is shown as a profit, so a net result of 0 is green.
  const isProfit = totales.utilidad_neta >= 0
  // The order of the keys in days matters to ReportFilters: choosing a period puts its first day
  // into the first key and its last day into the last. For a period of March 2025 fecha_desde
  // becomes 2025-03-01 and fecha_hasta 2025-03-31; swapping the keys would swap the days. The
  // sections follow the order of the calculation, each profit standing right after the last figure
  // it depends on.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Estado de Resultados"
          subtitle={`Del ${formatDay(fechaDesde)} al ${formatDay(fechaHasta)}`}
          icon={<TrendingUp />}
          actions={[backAction(route('contabilidad.reportes.index'))]}
        />
      }
    >
      <Head title="Estado de Resultados" />
      <ReportFilters
        address={route('contabilidad.reportes.estado-resultados')}
        days={{ fecha_desde: ['Desde', fechaDesde], fecha_hasta: ['Hasta', fechaHasta] }}
        periods={periodos}
        period={filters.periodo_id}
      />
      <p className="text-muted-foreground">
        Cuenta los asientos publicados de estos días; lo que aún no se contabiliza está en Finanzas.
      </p>
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-5">
        <MetricCard title="Ingresos" value={formatPesos(totales.ingresos)} tone="success" />
        <MetricCard title="Costos" value={formatPesos(totales.costos)} tone="warning" />
        <MetricCard title="Utilidad Bruta" value={formatPesos(totales.utilidad_bruta)} tone={grossTone} />
        <MetricCard title="Gastos" value={formatPesos(totales.gastos)} tone="error" />
        <div className="max-lg:col-span-2">
          <MetricCard
            title="Utilidad Neta"
            value={formatPesos(totales.utilidad_neta)}
            tone={isProfit ? 'success' : 'error'}
          />
        </div>
      </div>
      <StatementSection
        title="Ingresos"
        icon={DollarSign}
        tone="success"
        accounts={of('ingreso')}
        amountHeader="Monto"
      />
      <StatementSection
        title="Costos de Venta"
        icon={MoveDownRight}
        tone="warning"
        accounts={of('costo')}
        amountHeader="Monto"
      />
      <p className="card flex items-center justify-between gap-3 border-info px-4 py-3 font-semibold">
        Utilidad Bruta (Ingresos - Costos)
        <span className={clsx('tabular-nums', grossTone === 'info' ? 'text-info-ink' : 'text-error-ink')}>
          {formatPesos(totales.utilidad_bruta)}
        </span>
      </p>
      <StatementSection
        title="Gastos Operacionales"
        icon={CircleMinus}
        tone="error"
        accounts={of('gasto')}
        amountHeader="Monto"
      />
      <p
        className={clsx(
          'card flex items-center justify-between gap-3 px-4 py-3 font-semibold',
          isProfit
            ? 'border-success bg-success-soft text-success-ink'
            : 'border-error bg-error-soft text-error-ink',
        )}
      >
        Utilidad Neta del Período
        <span className="text-xl tabular-nums">{formatPesos(totales.utilidad_neta)}</span>
      </p>
    </AppLayout>
  )
}
