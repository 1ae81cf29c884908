/*
 * Shows one stock movement: its lines with subtotals and total, its facts, and the actions to
 * annul or correct it. Everything shown comes from the `movimiento` prop; the only state is
 * whether the dialog for annulling is open. `canCorrect` brings 'Anular', which opens that dialog,
 * and for the kinds in `WRITTEN` also 'Corregir', which leads to the edit page. The warehouses are
 * worded by `wayOf` from the list of movements, so both screens name them alike.
 */
import { Head, Link } from '@inertiajs/react'
import { Ban, Pencil, Truck } from 'lucide-react'
import { useState } from 'react'
import { inUnits, type MovementLine, movementKinds } from '@/finance/model/stock'
import { type MovementRow, wayOf } from '@/finance/movements/MovimientosIndex.screen'
import { MovementState } from '@/finance/stock/MovementState'
import { type LineProduct, ProductLines } from '@/finance/stock/ProductLines'
import { TakeBackDialog } from '@/finance/stock/TakeBackDialog'
import { product, sum } from '@/lib/amounts'
import { formatDateTime, formatDay, formatPesos } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The product has to come along with each line, because the quantity is shown in its unit of
 * measure.
 */
type Line = MovementLine & { producto: LineProduct }
type MovimientoShowProps = {
  movimiento: MovementRow & {
    items: Line[]
    created_at: string
    /**
     * Read as the moment of annulling or correcting, and shown only beside a `corrector`; without
     * one that fact is `false`.
     */
    updated_at: string
    corrector?: { name: string } | null
  }
  /**
   * Left out it counts as false, and the header keeps only the way back.
   */
  canCorrect?: boolean
}

/** Those that people write themselves. */
const WRITTEN = ['entrada', 'salida', 'transferencia']

export default function MovimientoShow({ movimiento, canCorrect = false }: MovimientoShowProps) {
  // `ajuste_id` picks the link under the facts: with it 'Ver el conteo' leads to that count,
  // without it 'Ver el stock' leads to the stock. `estado` picks the word before the corrector's
  // name: 'Anuló' for 'cancelado', otherwise 'Corrigió'.
  const { id, numero, tipo, estado, fecha, motivo, items, creador, corrector, ajuste_id } = movimiento
  const [isTakingBack, setTakingBack] = useState(false)
  // Serves each row's subtotal and, summed, the foot, so the two can't be reckoned in different
  // ways: 3 at 1500 and 2 at 250 give 4500 and 500, and a total of 5000.
  const worth = ({ cantidad, costo_unitario }: Line) => product(cantidad, costo_unitario)
  return (
    <AppLayout
      header={
        <PageHeader
          title={numero}
          subtitle={motivo}
          icon={<Truck />}
          badge={<StatusBadge of={movementKinds} value={tipo} />}
          actions={[
            backAction(route('inventario.movimientos.index')),
            ...(canCorrect
              ? [
                  {
                    label: 'Anular',
                    icon: <Ban />,
                    variant: 'outline' as const,
                    // Nothing is annulled by this click. It opens `TakeBackDialog`, which holds
                    // the address for doing so.
                    onClick: () => setTakingBack(true),
                  },
                ]
              : []),
            ...(canCorrect && WRITTEN.includes(tipo)
              ? [{ label: 'Corregir', icon: <Pencil />, href: route('inventario.movimientos.edit', id) }]
              : []),
          ]}
        />
      }
    >
      <Head title={`Movimiento ${numero}`} />
      {movimiento.motivo_anulacion && <Alert tone="error">Anulado: {movimiento.motivo_anulacion}</Alert>}
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_20rem]">
        <ProductLines
          lines={items}
          columns={[
            ['Cantidad', line => inUnits(line.cantidad, line.producto.unidad_medida)],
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
              ['El', formatDateTime(movimiento.created_at)],
              [
                estado === 'cancelado' ? 'Anuló' : 'Corrigió',
                corrector ? `${corrector.name}, ${formatDateTime(movimiento.updated_at)}` : false,
              ],
            ]}
          />
          <Link
            href={ajuste_id ? route('inventario.ajustes.show', ajuste_id) : route('inventario.stock.index')}
            className="mt-3 inline-block text-primary-ink hover:underline"
          >
            {ajuste_id ? 'Ver el conteo' : 'Ver el stock'}
          </Link>
        </Card>
      </div>
      <TakeBackDialog
        open={isTakingBack}
        onClose={() => setTakingBack(false)}
        number={numero}
        address={route('inventario.movimientos.anular', id)}
      />
    </AppLayout>
  )
}
