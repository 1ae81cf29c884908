/*
 * Shows the reader's purchases as a board by stage or as a table, both drawn from the same
 * filtered array. `stageOf` gives each expense exactly one stage, and it decides both the card's
 * column and the totals over that column, so the two can't disagree. The table takes its columns
 * from the general expense list, drops their sorting and replaces the two status cells. Amounts in
 * different currencies are never added together.
 */
import { Head, Link, router } from '@inertiajs/react'
import { Building2, Calendar, Columns3, FileText, List, Plus, Repeat, ShoppingBag, Tag } from 'lucide-react'
import { EXPENSE_COLUMNS, type ExpenseRow } from '@/finance/expenses/ExpensesIndex.screen'
import { paymentStates } from '@/finance/model/expenses'
import { formatMontoDocumento } from '@/finance/model/money'
import { sum } from '@/lib/amounts'
import { dateAs } from '@/lib/dates'
import { formatDay, toDate } from '@/lib/format'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { useTabInAddress } from '@/shell/lists/useInAddress'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge, type Tone } from '@/ui/Badge'
import { StillBoard } from '@/ui/board/StillBoard'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { StatusBadge } from '@/ui/StatusBadge'
import { TabList } from '@/ui/Tabs'
import { defineVocabulary } from '@/ui/vocabulary'

type MisComprasProps = {
  /**
   * A plain array and not a page, so the totals on the board cover every row that was received.
   */
  gastos: ExpenseRow[]
  filters: Filters
  categorias: { id: number; nombre: string }[]
}

/**
 * Every id that `stageOf` returns must be listed here, because the board's columns are made from
 * this list, in this order. `completado` is normally reached through payment: it is what an
 * approved and paid expense becomes.
 */
const STAGES: { id: string; title: string; tone: Tone }[] = [
  { id: 'borrador', title: 'Borrador', tone: 'neutral' },
  { id: 'pendiente', title: 'En Aprobación', tone: 'warning' },
  { id: 'aprobado', title: 'Aprobado', tone: 'info' },
  { id: 'completado', title: 'Completado', tone: 'success' },
  { id: 'rechazado', title: 'Rechazado', tone: 'error' },
]

/** For whoever asked: what has been paid is done. */
const stageOf = ({ estado, estado_pago }: ExpenseRow) => {
  // Both waiting states share one column. Without this line `en_aprobacion` would match no stage
  // below and land in `borrador`.
  if (estado === 'en_aprobacion') return 'pendiente'
  // Payment counts only once the expense is approved: `aprobado` with `pagado` gives `completado`,
  // `aprobado` with any other payment state stays `aprobado`, and `pendiente` with `pagado` stays
  // `pendiente`.
  if (estado === 'aprobado') return estado_pago === 'pagado' ? 'completado' : 'aprobado'
  // A state without a stage falls back to the first column, so its card and its amount still show
  // up somewhere.
  return STAGES.some(({ id }) => id === estado) ? estado : 'borrador'
}

/**
 * The table tells `pendiente` and `en_aprobacion` apart where the board joins them. A paid expense
 * still reads "Aprobado" here, since payment has a column of its own.
 */
const ownStates = defineVocabulary(
  {
    borrador: { label: 'Borrador', tone: 'neutral' },
    pendiente: { label: 'Pendiente', tone: 'warning' },
    en_aprobacion: { label: 'En Aprobación', tone: 'warning' },
    aprobado: { label: 'Aprobado', tone: 'info' },
    rechazado: { label: 'Rechazado', tone: 'error' },
  },
  { label: 'Borrador', tone: 'neutral' },
)
/**
 * Swaps a payment state that the vocabulary doesn't list for `pendiente` before the badge looks it
 * up.
 */
const knownPayment = (state: string) =>
  paymentStates.options.some(({ value }) => value === state) ? state : 'pendiente'

/**
 * Derived by mapping, so a column added to the general list appears here as well, in the same
 * place.
 */
const COLUMNS: Column<ExpenseRow>[] = EXPENSE_COLUMNS.map(column => {
  // This table is given no `sort`, so its headers must not offer any. Taking the rest into a new
  // object leaves the shared definition, which the other screen still uses, with its `sortable`.
  const { sortable: _, ...plain } = column
  if (column.key === 'estado')
    return { ...plain, cell: ({ estado }) => <StatusBadge of={ownStates} value={estado} /> }
  if (column.key === 'estado_pago')
    return {
      ...plain,
      cell: ({ estado_pago }) => <StatusBadge of={paymentStates} value={knownPayment(estado_pago)} />,
    }
  return plain
})

/** One total for each currency, in the order in which they first occur. */
function totalsOf(expenses: readonly ExpenseRow[]): string[] {
  // A `Map` is walked in the order of insertion, which is what keeps the currencies in order of
  // first appearance.
  const totals = new Map<string, number>()
  // An expense without a currency counts as CLP. For 1000 CLP, 20 USD and 500 without a currency,
  // the map ends as CLP 1500 and USD 20. The first amount of a currency is summed with
  // `undefined`, as there is no running total yet.
  for (const { moneda, monto } of expenses)
    totals.set(moneda || 'CLP', sum([totals.get(moneda || 'CLP'), monto]))
  return [...totals].map(([currency, total]) => formatMontoDocumento(total, currency))
}

/**
 * The board is drawn for `tablero` and the table for anything else, so renaming that value means
 * changing the comparison below too.
 */
const VIEWS = [
  { value: 'tablero', label: 'Tablero', icon: <Columns3 /> },
  { value: 'tabla', label: 'Tabla', icon: <List /> },
]

export default function MisCompras({ gastos, filters, categorias }: MisComprasProps) {
  const { isOnline } = useOnlineStatus()
  // Only the rows and the filters are fetched again; the categories in the select stay as first
  // loaded.
  const list = useServerList(route('finanzas.gastos.mis-compras'), filters, { only: ['gastos', 'filters'] })
  const [view, setView] = useTabInAddress(VIEWS)
  // Shared by the table's links and the board's `onOpen`, so both views lead to the same page.
  const pageOf = ({ id }: ExpenseRow) => route('finanzas.gastos.show', id)
  // Adds the totals to each stage. They are worked out from `gastos` on every render, so they
  // follow the search and the category filter. A stage without expenses gets an empty list of
  // totals, not a zero.
  const columns = STAGES.map(stage => ({
    ...stage,
    aside: (
      <span className="flex flex-col items-end text-xs tabular-nums">
        {totalsOf(gastos.filter(expense => stageOf(expense) === stage.id)).map(total => (
          <span key={total}>{total}</span>
        ))}
      </span>
    ),
  }))
  return (
    <AppLayout
      header={
        <PageHeader
          title="Mis Compras"
          subtitle="Lo que pediste y en qué va"
          icon={<ShoppingBag />}
          badge={<ConnectionBadge isOnline={isOnline} online="En línea" offline="Sin conexión" />}
          actions={[{ label: 'Nueva Compra', icon: <Plus />, href: route('finanzas.gastos.create') }]}
        />
      }
    >
      <Head title="Mis Compras" />
      <TabList value={view} onChange={setView} items={VIEWS} />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar entre mis compras..." />
        <SelectFilter
          list={list}
          name="categoria_id"
          all="Todas las categorías"
          options={categorias.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
      </ListFilters>
      {view === 'tablero' ? (
        <StillBoard
          label="Mis compras por etapa"
          columns={columns}
          cards={gastos}
          columnOf={stageOf}
          nameOf={({ nombre_item }) => nombre_item || 'Sin nombre'}
          onOpen={expense => router.visit(pageOf(expense))}
          cardHeight={112}
          empty={<p className="p-4 text-center text-muted-foreground">Sin gastos</p>}
        >
          {expense => <ExpenseCard expense={expense} />}
        </StillBoard>
      ) : (
        <DataTable
          label="Mis compras"
          rows={gastos}
          rowKey={({ id }) => id}
          columns={COLUMNS}
          loading={list.loading}
          hrefOf={pageOf}
          empty={<EmptyState icon={ShoppingBag} title="Sin gastos" />}
        />
      )}
    </AppLayout>
  )
}

/**
 * Draws one card of the board. Each detail appears only when the expense has it, so cards differ
 * in how many lines they fill.
 */
function ExpenseCard({ expense }: { expense: ExpenseRow }) {
  const { categoria, proveedor, centro_costo, orden_compra, recurrente, frecuencia_recurrencia } = expense
  // Keeps the first ten characters, so `2024-05-05T00:00:00` becomes `2024-05-05` before it is
  // parsed. Without a date the optional chain passes `undefined`, and the calendar part is left
  // out if nothing comes back.
  const date = toDate(expense.fecha?.slice(0, 10))
  // The icon is printed as text before the name, so a value that starts with `fa` is dropped:
  // `fa-car` gives no icon, while an emoji is shown.
  const icon = categoria?.icono && !categoria.icono.startsWith('fa') ? categoria.icono : null
  const small = 'flex flex-wrap items-center gap-x-2.5 gap-y-1 text-muted-foreground text-xs'
  const part = 'inline-flex min-w-0 items-center gap-1 [&>svg]:size-3.5 [&>svg]:shrink-0'
  // `Number` lets an amount that arrives as text be formatted: `'1500.50'` becomes 1500.5, and a
  // null or unreadable one becomes 0.
  return (
    <div className="flex flex-col gap-1.5">
      <p className="flex items-start justify-between gap-2 font-medium">
        <Link href={route('finanzas.gastos.show', expense.id)} className="min-w-0 truncate">
          {icon && <span aria-hidden>{icon} </span>}
          {expense.nombre_item || 'Sin nombre'}
        </Link>
        <span className="shrink-0 tabular-nums">
          {formatMontoDocumento(Number(expense.monto) || 0, expense.moneda)}
        </span>
      </p>
      <p className={small}>
        {date && (
          <span className={part} title={formatDay(expense.fecha)}>
            <Calendar aria-hidden /> {dateAs('05-may', date)}
          </span>
        )}
        {categoria?.nombre && (
          <span className={part}>
            <Tag aria-hidden /> {categoria.nombre}
          </span>
        )}
        {recurrente && (
          <Badge icon={<Repeat />} tone="neutral">
            {frecuencia_recurrencia || 'Recurrente'}
          </Badge>
        )}
      </p>
      {(proveedor || orden_compra) && (
        <p className={`${small} justify-between`}>
          {proveedor && (
            <span className={part}>
              <Building2 aria-hidden /> <span className="truncate">{proveedor.nombre_display}</span>
            </span>
          )}
          {orden_compra && (
            <Badge icon={<FileText />} tone="neutral">
              {orden_compra.numero_oc}
            </Badge>
          )}
        </p>
      )}
      {centro_costo && (
        <p className="text-muted-foreground text-xs">
          [{centro_costo.codigo}] {centro_costo.nombre}
        </p>
      )}
    </div>
  )
}
