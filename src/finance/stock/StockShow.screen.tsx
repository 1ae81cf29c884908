/*
 * Shows the stock of one product in one warehouse: four figures on top, then its movements in the
 * order they were given. Everything comes from the two props, with no state and no requests here.
 * A movement's `estado` decides how its amount looks, so that only completed ones stand out as
 * real changes to the stock.
 */
import { Head, Link } from '@inertiajs/react'
import clsx from 'clsx'
import { Boxes } from 'lucide-react'
import { availableStock, inUnits, movementKinds, stockState, stockStates } from '@/finance/model/stock'
import type { MovementRow } from '@/finance/movements/MovimientosIndex.screen'
import { MovementState } from '@/finance/stock/MovementState'
import type { StockRow } from '@/finance/stock/StockIndex.screen'
import { product } from '@/lib/amounts'
import { formatDay, formatPesos } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { MetricCard } from '@/ui/MetricCard'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The movement's `cantidad` is signed: -5 is drawn in the error colour with its own minus, and 3
 * in the success colour with a "+" put before it. Both props are required; a product without
 * movements needs an empty array.
 */
type StockShowProps = { stock: StockRow; movimientos: (MovementRow & { cantidad: number })[] }

export default function StockShow({ stock, movimientos }: StockShowProps) {
  // `almacen` may be null; the subtitle then drops it and shows the product's code without the
  // dot.
  const { producto, almacen, cantidad, cantidad_reservada, costo_promedio } = stock
  // Ties the product's unit to every amount on the page. It expects a number, which is why the
  // stock's own fields pass through `Number` first.
  const amount = (value: number) => inUnits(value, producto.unidad_medida)
  // An unset limit, or one that is the number 0, is falsy and gets filtered out. A minimum of 5
  // without a maximum gives just the "mínimo" part, both give two parts joined by a comma, and
  // neither gives an empty description.
  const limits = [
    stock.stock_minimo && `mínimo ${amount(Number(stock.stock_minimo))}`,
    stock.stock_maximo && `máximo ${amount(Number(stock.stock_maximo))}`,
  ].filter(Boolean)
  // A completed movement shows its amount bold and coloured, without a state badge. Any other
  // state adds the badge and turns the amount grey and light, and 'cancelado' also strikes it
  // through. The `!` in `text-muted-foreground!` is needed because `clsx` only joins classes: the
  // red or green is still on the element, and the order in the attribute doesn't decide which
  // colour wins.
  return (
    <AppLayout
      header={
        <PageHeader
          title={producto.nombre}
          subtitle={[producto.codigo, almacen?.nombre].filter(Boolean).join(' · ')}
          icon={<Boxes />}
          badge={<StatusBadge of={stockStates} value={stockState(stock)} />}
          actions={[backAction(route('inventario.stock.index'))]}
        />
      }
    >
      <Head title={`Stock: ${producto.nombre}`} />
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <MetricCard title="Cantidad" value={amount(Number(cantidad))} description={limits.join(', ')} />
        <MetricCard
          title="Disponible"
          value={amount(availableStock(stock))}
          description={`${amount(Number(cantidad_reservada || 0))} reservados`}
        />
        <MetricCard title="Costo promedio" value={formatPesos(costo_promedio || 0)} />
        <MetricCard title="Valor" value={formatPesos(product(cantidad, costo_promedio))} />
      </div>
      <Card title="Movimientos en este almacén">
        {movimientos.length === 0 ? (
          <p className="text-muted-foreground">Sin movimientos.</p>
        ) : (
          <ul className="divide-y divide-border">
            {movimientos.map(movement => (
              <li
                key={movement.id}
                className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1 py-2.5"
              >
                <span className="min-w-0">
                  <Link
                    href={route('inventario.movimientos.show', movement.id)}
                    className="font-mono text-primary-ink hover:underline"
                  >
                    {movement.numero}
                  </Link>
                  <span className="block truncate text-muted-foreground text-xs">
                    {formatDay(movement.fecha)} {movement.motivo && `· ${movement.motivo}`}
                  </span>
                </span>
                <span className="flex items-center gap-3">
                  {movement.estado !== 'completado' && <MovementState estado={movement.estado} />}
                  <StatusBadge of={movementKinds} value={movement.tipo} />
                  <b
                    className={clsx(
                      movement.cantidad < 0 ? 'text-error-ink' : 'text-success-ink',
                      // Not booked yet, or taken back.
                      movement.estado !== 'completado' && 'font-normal text-muted-foreground!',
                      movement.estado === 'cancelado' && 'line-through',
                    )}
                  >
                    {movement.cantidad > 0 && '+'}
                    {amount(movement.cantidad)}
                  </b>
                </span>
              </li>
            ))}
          </ul>
        )}
      </Card>
    </AppLayout>
  )
}
