/*
 * Draws the inventory's start page from a single optional prop: eight metric cards, then the
 * latest movements and the low-stock rows side by side. Nothing is fetched or kept in state here,
 * and each figure has a fallback, so the page also renders when no figures come at all. With
 * exactly zero warehouses, an invitation to create the first one stands above the cards. The lists
 * only link onwards: a movement opens its own page, and the low-stock card opens the stock list
 * already filtered by `estado_stock: 'bajo'`.
 */
import { Head, Link } from '@inertiajs/react'
import {
  Boxes,
  CircleDollarSign,
  ClipboardCheck,
  Clock,
  Package,
  PackageX,
  Plus,
  TriangleAlert,
  Truck,
  Warehouse,
} from 'lucide-react'
import { inUnits, movementKinds } from '@/finance/model/stock'
import type { MovementRow } from '@/finance/movements/MovimientosIndex.screen'
import { MovementState } from '@/finance/stock/MovementState'
import type { StockRow } from '@/finance/stock/StockIndex.screen'
import { useMovementActions } from '@/finance/stock/stockRights'
import { round } from '@/lib/amounts'
import { counted, formatPesos } from '@/lib/format'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'
import { MetricCard } from '@/ui/MetricCard'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Every figure is optional, and a missing one is not treated quite like zero. The cards show 0 for
 * both, but the invitation to create a warehouse needs a real 0.
 */
type Figures = {
  total_productos?: number
  /**
   * Compared with `=== 0` before the fallback is applied: 0 shows the invitation and a card with
   * 0, while undefined shows the card with 0 and no invitation. Putting `?? 0` ahead of that
   * comparison would invite users to create a first warehouse whenever the figure is merely
   * absent.
   */
  total_almacenes?: number
  /**
   * Shown as it comes and not counted from `stock_bajo`. With 12 here and five rows there, the
   * card says 12 and the list below has five entries.
   */
  productos_stock_bajo?: number
  productos_sin_stock?: number
  /**
   * The one figure that is money, so it goes through `formatPesos` after its fallback; the other
   * cards show their numbers as they are.
   */
  valorizacion_total?: number
  movimientos_hoy?: number
  movimientos_pendientes?: number
  ajustes_pendientes?: number
  /**
   * Drawn in the order given, without sorting or cutting, so both have to be settled before the
   * rows get here. A row without `items_count` counts as 0 products, and one without `creador`
   * leaves the place after the dot empty.
   */
  ultimos_movimientos?: MovementRow[]
  /**
   * Also drawn as given: no row is checked against its minimum here. A null `stock_minimo` reads
   * "Mín: 0", and a row without a warehouse keeps an empty second line.
   */
  stock_bajo?: StockRow[]
}

/**
 * The default `{}` steps in only when the prop is undefined. A null would get past it and fail at
 * the destructuring below, so absent figures must be left out and not sent as null.
 */
export default function InventoryDashboard({ estadisticas: now = {} }: { estadisticas?: Figures }) {
  // Empty arrays stand in for lists that are undefined, because the markup reads `.length` and
  // calls `.map` without checking. An empty list then shows its sentence instead of a `ul`.
  const { ultimos_movimientos = [], stock_bajo = [] } = now
  // Decides only whether the invitation has its "Nuevo Almacén" button; without the right, the
  // text still appears. The buttons in the page header come from `useMovementActions` and don't
  // depend on this value.
  const mayWrite = can(useUser(), 'gestionar inventario')
  // `useMovementActions()` is a hook called inside the markup. It runs on each render because the
  // header is always built; moving it behind a condition would break React's rule that hooks run
  // in the same order every time.
  return (
    <AppLayout header={<PageHeader title="Inventario" icon={<Boxes />} actions={useMovementActions()} />}>
      <Head title="Dashboard Inventario" />
      {now.total_almacenes === 0 && (
        <div className="card">
          <EmptyState
            icon={Warehouse}
            title="Tu inventario comienza con un almacén"
            description="Después registra lo que entra: aquí verás cuánto hay, cuánto vale y qué falta."
            action={
              mayWrite && (
                <ButtonLink href={route('inventario.almacenes.create')}>
                  <Plus /> Nuevo Almacén
                </ButtonLink>
              )
            }
          />
        </div>
      )}
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <MetricCard
          title="Productos en Stock"
          value={now.total_productos ?? 0}
          tone="info"
          icon={<Package />}
        />
        <MetricCard
          title="Almacenes Activos"
          value={now.total_almacenes ?? 0}
          tone="success"
          icon={<Warehouse />}
        />
        <MetricCard
          title="Stock Bajo"
          value={now.productos_stock_bajo ?? 0}
          tone="warning"
          icon={<TriangleAlert />}
        />
        <MetricCard title="Sin Stock" value={now.productos_sin_stock ?? 0} tone="error" icon={<PackageX />} />
        <MetricCard
          title="Valorización Total"
          value={formatPesos(now.valorizacion_total ?? 0)}
          tone="primary"
          icon={<CircleDollarSign />}
        />
        <MetricCard title="Movimientos Hoy" value={now.movimientos_hoy ?? 0} tone="info" icon={<Truck />} />
        <MetricCard
          title="Movimientos Pendientes"
          value={now.movimientos_pendientes ?? 0}
          tone="warning"
          icon={<Clock />}
        />
        <MetricCard
          title="Ajustes Pendientes"
          value={now.ajustes_pendientes ?? 0}
          color="#ec4899"
          icon={<ClipboardCheck />}
        />
      </div>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Card
          title="Últimos Movimientos"
          action={
            <ButtonLink variant="ghost" size="small" href={route('inventario.movimientos.index')}>
              Ver todos
            </ButtonLink>
          }
        >
          {ultimos_movimientos.length === 0 ? (
            <p className="text-muted-foreground">No hay movimientos registrados aún</p>
          ) : (
            <ul className="divide-y divide-border">
              {ultimos_movimientos.map(({ id, numero, tipo, estado, items_count, creador }) => (
                <li key={id}>
                  <Link
                    href={route('inventario.movimientos.show', id)}
                    className="flex items-center justify-between gap-3 py-2.5 hover:underline"
                  >
                    <span className="min-w-0">
                      <b className="block">{numero}</b>
                      <span className="text-muted-foreground text-xs">
                        {counted(items_count ?? 0, 'producto')} · {creador?.name}
                      </span>
                    </span>
                    <span className="flex flex-wrap justify-end gap-1.5">
                      <StatusBadge of={movementKinds} value={tipo} />
                      <MovementState estado={estado} />
                    </span>
                  </Link>
                </li>
              ))}
            </ul>
          )}
        </Card>
        <Card
          title={
            <span className="flex items-center gap-2">
              <TriangleAlert className="size-4 text-warning-ink" aria-hidden /> Alertas de Stock Bajo
            </span>
          }
          action={
            <ButtonLink
              variant="ghost"
              size="small"
              href={route('inventario.stock.index', { estado_stock: 'bajo' })}
            >
              Ver todos
            </ButtonLink>
          }
        >
          {stock_bajo.length === 0 ? (
            <p className="text-muted-foreground">No hay productos con stock bajo</p>
          ) : (
            <ul className="flex flex-col gap-2">
              {stock_bajo.map(({ id, cantidad, stock_minimo, producto, almacen }) => (
                <li
                  key={id}
                  className="flex items-center justify-between gap-3 rounded-md border border-warning-ink/40 bg-warning-soft p-3"
                >
                  <span className="min-w-0">
                    <span className="block phone:truncate">
                      {producto.codigo} - {producto.nombre}
                    </span>
                    <span className="text-muted-foreground text-xs">{almacen?.nombre}</span>
                  </span>
                  <span className="shrink-0 text-right">
                    <b className="block text-error-ink">{inUnits(round(cantidad), producto.unidad_medida)}</b>
                    <span className="text-muted-foreground text-xs">Mín: {round(stock_minimo ?? 0)}</span>
                  </span>
                </li>
              ))}
            </ul>
          )}
        </Card>
      </div>
    </AppLayout>
  )
}
