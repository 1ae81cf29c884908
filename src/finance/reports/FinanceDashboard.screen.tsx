/*
 * Draws the finance overview from page props: headline figures first, then a block of cards for
 * each currency. currenciesOf decides which blocks there are; CurrencyBlock cuts the months and
 * categories down to its currency and hands them to MonthlyBalanceRow and CategoryTotalRow.
 * Amounts are thus compared within a currency and not added across two. Choosing a period requests
 * the page again with periodo in the query, so the figures are not recomputed here.
 */
import { Head, router } from '@inertiajs/react'
import { LayoutDashboard, Plus } from 'lucide-react'
import { formatMontoDocumento } from '@/finance/model/money'
import { sum } from '@/lib/amounts'
import { dateAs } from '@/lib/dates'
import { counted, today } from '@/lib/format'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'
import { NativeSelect } from '@/ui/Field'
import { MetricCard } from '@/ui/MetricCard'
import { TrackBar } from '@/ui/TrackBar'

/**
 * Amounts by currency code. A missing key means that nothing moved in that currency, which is not
 * the same as a key holding 0: the tests for movement look at keys, not amounts.
 */
type ByCurrency = Record<string, number>
/**
 * mes is the label shown, in the form 'mayo de 2025'. It also serves as React key and is compared
 * with the current month in isRunning, so its wording matters.
 */
type Month = { mes: string; gastos_por_moneda: ByCurrency; ingresos_por_moneda: ByCurrency }
type CategoryTotal = { categoria: string; moneda: string; cantidad: number; total: number }

type FinanceDashboardProps = {
  meses: Month[]
  categorias: CategoryTotal[]
  /** What the company counts in, and these two amounts. */
  moneda: string
  por_cobrar: number
  /** What is owed in currencies whose worth nobody has said yet. */
  por_cobrar_aparte?: ByCurrency
  por_pagar: number
  por_aprobar: number
  /**
   * Number of months covered. It has to be one of the PERIODS values for the select to show it as
   * chosen.
   */
  periodo: number
}

const PERIODS = [3, 6, 12].map(value => ({ value, label: `Últimos ${value} meses` }))

/** What came in and what was spent, month by month, never one currency with another. */
export default function FinanceDashboard(props: FinanceDashboardProps) {
  const {
    meses,
    categorias,
    moneda,
    por_cobrar,
    por_cobrar_aparte = {},
    por_pagar,
    por_aprobar,
    periodo,
  } = props
  // Without this permission the empty state still appears, but without the button for a new
  // invoice.
  const mayInvoice = can(useUser(), 'gestionar facturaciones')
  // True when there are no categories, the three figures add up to 0 and no month holds an income
  // key; an empty list of months passes as well. The rest of the page is drawn under the notice
  // even then.
  const isNew =
    categorias.length === 0 &&
    por_cobrar + por_pagar + por_aprobar === 0 &&
    meses.every(({ ingresos_por_moneda }) => Object.keys(ingresos_por_moneda).length === 0)
  // Each amount keeps its own currency and goes into the description of "Por cobrar" as text,
  // since without an exchange rate it cannot be added to the figure.
  const apart = Object.entries(por_cobrar_aparte).map(([code, amount]) => formatMontoDocumento(amount, code))
  // Both are formatted ahead because each card also receives the other's text through beside.
  const [owed, due] = [por_cobrar, por_pagar].map(amount => formatMontoDocumento(amount, moneda))
  return (
    <AppLayout
      header={
        <PageHeader title="Finanzas" subtitle="Ingresos y gastos del periodo" icon={<LayoutDashboard />} />
      }
    >
      <Head title="Finanzas" />
      {isNew && (
        <div className="card">
          <EmptyState
            icon={LayoutDashboard}
            title="Todavía no hay facturas ni gastos"
            description="Cuando factures a un cliente o anotes un gasto, verás aquí cómo va cada mes."
            action={
              mayInvoice && (
                <ButtonLink href={route('finanzas.facturaciones.create')}>
                  <Plus /> Nueva Factura
                </ButtonLink>
              )
            }
          />
        </div>
      )}
      <NativeSelect
        aria-label="Periodo"
        className="w-auto self-start"
        value={periodo}
        options={PERIODS}
        onChange={event =>
          router.get(
            route('finanzas.dashboard'),
            { periodo: event.target.value },
            { preserveState: true, preserveScroll: true, replace: true },
          )
        }
      />
      <p className="text-muted-foreground">
        Cuenta las facturas aprobadas y los gastos que no se rechazaron, con IVA y por su fecha.
      </p>
      <div className="grid grid-cols-2 gap-3 phone:grid-cols-3 max-phone:*:last:col-span-2">
        <MetricCard
          title="Por cobrar"
          value={owed}
          beside={[due]}
          description={apart.length > 0 && `Más ${apart.join(', ')} sin tipo de cambio`}
          tone="info"
        />
        <MetricCard title="Por pagar" value={due} beside={[owed]} tone="warning" />
        <MetricCard title="Gastos por aprobar" value={por_aprobar} />
      </div>
      {currenciesOf(props).map(currency => (
        <CurrencyBlock key={currency} currency={currency} isHome={currency === moneda} {...props} />
      ))}
    </AppLayout>
  )
}

/** The company's own first, and those in which something moved. */
function currenciesOf({ moneda, meses, categorias }: FinanceDashboardProps): string[] {
  // Expenses come before income within each month, which settles the order in which further
  // currencies first turn up.
  const moved = meses.flatMap(month => [month.gastos_por_moneda, month.ingresos_por_moneda])
  // A Set keeps the first place of each code and drops repeats. With CLP as moneda, months moving
  // USD and CLP, and a category in EUR, the result is CLP, USD, EUR. The company's own currency is
  // there even if nothing moved in it.
  return [...new Set([moneda, ...moved.flatMap(Object.keys), ...categorias.map(category => category.moneda)])]
}

type CurrencyBlockProps = Pick<FinanceDashboardProps, 'meses' | 'categorias'> & {
  currency: string
  isHome: boolean
}

function CurrencyBlock({ currency, isHome, meses, categorias }: CurrencyBlockProps) {
  // Gives {} for a currency the month lacks, not an entry with 0; otherwise hasMoved would take
  // the month for one with movement and "Sin movimientos" would not show.
  const only = (amounts: ByCurrency): ByCurrency =>
    currency in amounts ? { [currency]: amounts[currency]! } : {}
  // The company's own currency keeps all its months, quiet ones included, while another shows just
  // those in which it moved: USD used in two months out of six gives two rows.
  const months = meses
    .map(({ mes, gastos_por_moneda, ingresos_por_moneda }) => ({
      mes,
      gastos_por_moneda: only(gastos_por_moneda),
      ingresos_por_moneda: only(ingresos_por_moneda),
    }))
    .filter(month => isHome || hasMoved(month))
  // Keeps places in the full list rather than the categories themselves, because the colour goes
  // by place. For CLP, USD, CLP the CLP block gets [0, 2] and the USD block [1], so the colour run
  // goes on across blocks instead of starting again in each.
  const places = categorias.flatMap(({ moneda }, place) => (moneda === currency ? [place] : []))
  const of = isHome ? '' : ` en ${currency}`
  return (
    <>
      <Card title={`Balance por mes${of}`} className={BESIDE}>
        {months.map(month => (
          <MonthlyBalanceRow key={month.mes} {...month} />
        ))}
      </Card>
      <Card
        title={`Gastos por categoría${of}`}
        empty={places.length === 0 && 'Sin gastos en el periodo.'}
        className="grid gap-x-8 gap-y-4 lg:grid-cols-2"
      >
        {places.map(place => (
          <CategoryTotalRow key={place} category={categorias[place]!} place={place} />
        ))}
      </Card>
    </>
  )
}

/** Months are compared with those beside them, and the page stays short. */
const BESIDE = 'grid gap-x-8 gap-y-5 phone:grid-cols-2 xl:grid-cols-3'

/**
 * Counts keys, so { USD: 0 } is a month with movement and {} is not.
 */
const hasMoved = ({ gastos_por_moneda, ingresos_por_moneda }: Month) =>
  Object.keys({ ...gastos_por_moneda, ...ingresos_por_moneda }).length > 0

/**
 * The text given to dateAs is a sample of the form, not a fixed month. Lowercasing mes lets a
 * label with a capital still match.
 */
const isRunning = (month: string) => month.toLowerCase() === dateAs('mayo de 2025', today())

function MonthlyBalanceRow({ mes, gastos_por_moneda, ingresos_por_moneda }: Month) {
  // The union of both sides, so a currency with income and no expenses still gets its bars, and
  // the other way round.
  const currencies = [...new Set([...Object.keys(gastos_por_moneda), ...Object.keys(ingresos_por_moneda)])]
  return (
    <div className="flex flex-col gap-3">
      <p className="flex items-baseline gap-2 font-semibold">
        <span className="first-letter:uppercase">{mes}</span>
        {isRunning(mes) && <span className="font-normal text-muted-foreground">hasta hoy</span>}
      </p>
      {currencies.length === 0 && <p className="text-muted-foreground">Sin movimientos</p>}
      {currencies.map(currency => {
        // A side without this currency counts as 0: income of 500 and no expenses leave a balance
        // of 500.
        const expenses = gastos_por_moneda[currency] ?? 0
        const income = ingresos_por_moneda[currency] ?? 0
        // Below zero it is drawn in the error colour; an even 0 still takes the success colour.
        const balance = sum([income, -expenses])
        // Both bars share the larger amount as their whole, so their lengths can be compared: with
        // expenses of 450 and income of 300 the first is full and the second reaches two thirds.
        // If both are 0, the bars get 1 as their whole in place of 0.
        const most = Math.max(expenses, income)
        return (
          <div key={currency} className="flex flex-col gap-1.5">
            <p className="flex items-center gap-2">
              <Badge>{currency}</Badge> Balance:{' '}
              <b className={balance >= 0 ? 'text-success-ink' : 'text-error-ink'}>
                {formatMontoDocumento(balance, currency)}
              </b>
            </p>
            <TrackBar
              label="Gastos"
              value={expenses}
              of={most || 1}
              figure={formatMontoDocumento(expenses, currency)}
              tone="error"
            />
            <TrackBar
              label="Ingresos"
              value={income}
              of={most || 1}
              figure={formatMontoDocumento(income, currency)}
              tone="success"
            />
          </div>
        )
      })}
    </div>
  )
}

const COLORS = [
  'var(--color-info)',
  '#8b5cf6',
  '#ec4899',
  'var(--color-warning)',
  '#14b8a6',
  'var(--color-primary)',
]

/**
 * place is the index in the full category list, not within the currency's block; see
 * CurrencyBlock.
 */
function CategoryTotalRow({ category, place }: { category: CategoryTotal; place: number }) {
  const { categoria, moneda, cantidad, total } = category
  // Starts over after the last colour: with six of them, place 7 takes index 1, the same as place
  // 1.
  const color = COLORS[place % COLORS.length]!
  return (
    <div className="flex flex-col gap-1.5">
      <p className="flex items-start justify-between gap-3">
        <span className="flex min-w-0 flex-wrap items-center gap-x-2">
          <span className="size-2.5 rounded-full" style={{ backgroundColor: color }} aria-hidden />
          {categoria} <Badge>{moneda}</Badge>
          <span className="text-muted-foreground text-sm">{counted(cantidad, 'gasto')}</span>
        </span>
        <b className="shrink-0 tabular-nums">{formatMontoDocumento(total, moneda)}</b>
      </p>
      {/* A line below its name: thicker, it would pass for a measure. */}
      <span className="h-0.5 w-full rounded-full" style={{ backgroundColor: color }} aria-hidden />
    </div>
  )
}
