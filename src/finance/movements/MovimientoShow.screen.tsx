import { Head, Link } from '@inertiajs/react'
import { Truck } from 'lucide-react'
import { type MovementLine, movementKinds } from '@/finance/model/stock'
import { type MovementRow, wayOf } from '@/finance/movements/MovimientosIndex.screen'
import { MovementState } from '@/finance/stock/MovementState'
import { type LineProduct, ProductLines } from '@/finance/stock/ProductLines'
import { product, sum } from '@/lib/amounts'
import { formatDateTime, formatDay, formatNumber, formatPesos } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

type Line = MovementLine & { producto: LineProduct }
type MovimientoShowProps = { movimiento: MovementRow & { items: Line[]; created_at: string } }

export default function MovimientoShow({ movimiento }: MovimientoShowProps) {
  const { numero, tipo, estado, fecha, motivo, items, creador, created_at } = movimiento
  const worth = ({ cantidad, costo_unitario }: Line) => product(cantidad, costo_unitario)
  return (
    <AppLayout
      header={
        <PageHeader
          title={numero}
          subtitle={motivo}
          icon={<Truck />}
          badge={<StatusBadge of={movementKinds} value={tipo} />}
          actions={[backAction(route('inventario.movimientos.index'))]}
        />
      }
    >
      <Head title={`Movimiento ${numero}`} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_20rem]">
        <ProductLines
          lines={items}
          columns={[
            [
              'Cantidad',
              line => `${formatNumber(line.cantidad, '0', [0, 3])} ${line.producto.unidad_medida}`,
            ],
            ['Costo', line => (line.costo_unitario ? formatPesos(line.costo_unitario) : '-')],
            ['Subtotal', line => formatPesos(worth(line))],
          ]}
          foot={`Total ${formatPesos(sum(items.map(worth)))}`}
        />
        <Card title="Datos">
          <Facts
            facts={[
              ['Estado', <MovementState key="state" estado={estado} />],
              ['Fecha', formatDay(fecha)],
              ['Almacén', wayOf(movimiento)],
              ['Registró', creador?.name ?? '-'],
              ['El', formatDateTime(created_at)],
            ]}
          />
          <Link
            href={route('inventario.stock.index')}
            className="mt-3 inline-block text-primary-ink hover:underline"
          >
            Ver el stock
          </Link>
        </Card>
      </div>
    </AppLayout>
  )
}
