/*
 * Shows a purchase order with its supplier, amounts, linked expense and stock entries, and offers
 * what the user may do with it. Changing the state and making the PDF again are writes that share
 * one `busy`, so neither can be started from here while the other runs. Taking goods into stock
 * and viewing the expense only lead to other pages. The order is read straight from the props and
 * never copied into state, so a new state shows once the server's answer brings new props.
 */
import { Head, Link } from '@inertiajs/react'
import clsx from 'clsx'
import { Download, PackagePlus, RefreshCw, ShoppingCart } from 'lucide-react'
import { documentDate } from '@/finance/documentDate'
import { formatMontoDocumento } from '@/finance/model/money'
import { orderStates } from '@/finance/model/orders'
import type { PurchaseOrder } from '@/finance/orders/PurchaseOrdersIndex.screen'
import { useMayWriteStock } from '@/finance/stock/stockRights'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { Button, ButtonLink, buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { NativeSelect } from '@/ui/Field'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Takes dates with or without a time: '2024-05-03T14:20:00Z' is cut to '2024-05-03' before it is
 * formatted, so no time zone can move the day here. Null, undefined and an empty string give '-'.
 */
const day = (value?: string | null) => (value ? documentDate(value.slice(0, 10)) : '-')

/**
 * The way out is called 'Volver' because a button 'Cancelar' beside 'Cancelar la orden' could be
 * taken for either answer. `as const` keeps the variant a literal type, which would otherwise
 * widen to string in an object built apart from the call to `ask`.
 */
const cancelling = ({ numero_oc, proveedor_nombre }: PurchaseOrder) => ({
  title: `¿Cancelar la orden ${numero_oc}?`,
  description: `${proveedor_nombre || 'El proveedor'} no recibe aviso: cuéntale que ya no la esperas.`,
  confirmText: 'Cancelar la orden',
  cancelText: 'Volver',
  variant: 'destructive' as const,
})

export default function PurchaseOrderShow({ ordenCompra: order }: { ordenCompra: PurchaseOrder }) {
  const { busy, run } = useBusy()
  // Two separate rights: this one opens the choice of state and the new PDF, the next one the
  // entry into stock. A user may have one without the other.
  const mayWrite = can(useUser(), 'gestionar gastos')
  const mayStock = useMayWriteStock()
  // For the order's own amounts. The linked expense is written in its own currency, which may be
  // another.
  const money = (amount: number) => formatMontoDocumento(amount, order.moneda)
  // The default covers an order that comes without `ingresos`, since the page reads its length and
  // maps over it. It applies to undefined, not to null. With no entries the stock button says
  // 'Ingresar al stock', with one or more 'Ingresar lo que falta'.
  const { gasto, proveedor_relacion, ingresos = [] } = order
  // `estado` is the raw value of the chosen option. The select is given `order.estado` as its
  // value, so there is no local choice to take back when the question is declined or the write
  // fails.
  const choose = async (estado: string) => {
    // Only cancelling asks first; for any other state `ask` isn't even called. This stands outside
    // `run`, so nothing is busy while the question is open.
    if (estado === 'cancelada' && !(await ask(cancelling(order)))) return
    // The select stands near the bottom of the page, and without `preserveScroll` Inertia would
    // jump to the top after the change. The title carries the order's number and the raw state, as
    // in 'Orden 15: cancelada', so that it can be understood away from this page.
    await run(() =>
      write(
        'PATCH',
        route('finanzas.ordenes-compra.cambiar-estado', order.id),
        { estado },
        { preserveScroll: true, queuedAs: { title: `Orden ${order.numero_oc}: ${estado}` } },
      ),
    )
  }
  // Facts that don't apply are passed as false: a tax of 0, no expected delivery, no notes. The
  // email has three cases: false without a linked supplier, '-' for a supplier without an address,
  // otherwise the address. The PDF link is a plain anchor because an Inertia `Link` expects a page
  // in return, not a file, and it appears only once the order has a `pdf_path`.
  return (
    <AppLayout
      header={
        <PageHeader
          title={`Orden de Compra ${order.numero_oc}`}
          subtitle={`Emitida el ${day(order.fecha_emision)}`}
          icon={<ShoppingCart />}
          badge={<StatusBadge of={orderStates} value={order.estado} />}
          actions={[backAction(route('finanzas.ordenes-compra.index'))]}
        />
      }
    >
      <Head title={`OC ${order.numero_oc}`} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Card title="Proveedor">
          <Facts
            facts={[
              ['Nombre', order.proveedor_nombre],
              ['RUT', order.proveedor_rut],
              ['Email', proveedor_relacion ? proveedor_relacion.email || '-' : false],
            ]}
          />
        </Card>
        <Card title="Montos">
          <Facts
            facts={[
              ['Subtotal', money(order.subtotal)],
              ['Impuesto', order.impuesto > 0 && money(order.impuesto)],
              [
                'Total',
                <b key="total" className="text-lg text-primary-ink">
                  {money(order.total)}
                </b>,
              ],
            ]}
          />
        </Card>
        {gasto && (
          <Card title="Gasto Asociado" className="flex flex-wrap items-center justify-between gap-3">
            <div>
              <p className="font-medium">
                #{gasto.id} - {gasto.nombre_item}
              </p>
              <p className="text-muted-foreground">
                {gasto.categoria && `${gasto.categoria.nombre} · `}
                {formatMontoDocumento(gasto.monto, gasto.moneda)}
              </p>
            </div>
            <ButtonLink variant="outline" href={route('finanzas.gastos.show', gasto.id)}>
              Ver Gasto
            </ButtonLink>
          </Card>
        )}
        <Card title="Información Adicional">
          <Facts
            facts={[
              ['Entrega esperada', order.fecha_entrega_esperada ? day(order.fecha_entrega_esperada) : false],
              ['Creado por', order.creador?.name],
              ['Creado', day(order.created_at)],
              [
                'Observaciones',
                order.observaciones ? (
                  <span key="notes" className="whitespace-pre-line">
                    {order.observaciones}
                  </span>
                ) : (
                  false
                ),
              ],
            ]}
          />
        </Card>
      </div>
      <div className="card flex flex-wrap items-center gap-3 p-4">
        {mayWrite && (
          <div className="flex items-center gap-2">
            Cambiar estado:
            <NativeSelect
              writesAtOnce
              aria-label="Cambiar estado"
              className="w-40"
              value={order.estado}
              disabled={busy}
              options={orderStates.options}
              onChange={event => void choose(event.target.value)}
            />
          </div>
        )}
        {order.por_ingresar && mayStock && (
          <ButtonLink
            variant="outline"
            href={route('inventario.movimientos.create', { tipo: 'entrada', orden: order.id })}
          >
            <PackagePlus /> {ingresos.length > 0 ? 'Ingresar lo que falta' : 'Ingresar al stock'}
          </ButtonLink>
        )}
        {ingresos.map(({ id, numero }) => (
          <Link
            key={id}
            href={route('inventario.movimientos.show', id)}
            className="text-primary-ink hover:underline"
          >
            Ingresó al stock con {numero}
          </Link>
        ))}
        <span className="ml-auto flex flex-wrap gap-2">
          {mayWrite && (
            <Button
              variant="outline"
              disabled={busy}
              onClick={() =>
                void run(() =>
                  write(
                    'POST',
                    route('finanzas.ordenes-compra.regenerar-pdf', order.id),
                    {},
                    { preserveScroll: true },
                  ),
                )
              }
            >
              <RefreshCw className={clsx(busy && 'animate-spin')} /> Regenerar PDF
            </Button>
          )}
          {order.pdf_path && (
            <a href={route('finanzas.ordenes-compra.pdf', order.id)} className={buttonClass({})}>
              <Download /> Descargar PDF
            </a>
          )}
        </span>
      </div>
      {gasto && (
        <p className="text-muted-foreground text-xs">
          El pago se registra en el{' '}
          <Link href={route('finanzas.gastos.show', gasto.id)} className="underline">
            gasto
          </Link>
          .
        </p>
      )}
    </AppLayout>
  )
}
