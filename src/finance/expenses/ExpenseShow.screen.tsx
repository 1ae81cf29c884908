/*
 * Shows one expense with its facts, row tables, fiscal voucher, files, purchase order and approval
 * history. Fields defined by the category are split in two: simple values join the general facts,
 * and those with rows get a table of their own. The header offers what the flags in the props
 * allow; approving runs through useDecision, whose buttons sit in the header and whose dialog is
 * drawn at the end, and paying opens a modal held in local state. Nothing here edits the expense
 * directly.
 */
import { Head } from '@inertiajs/react'
import { ChevronLeft, ChevronRight, FileDown, FileText, Pencil, Receipt, Wallet } from 'lucide-react'
import { useState } from 'react'
import { ApprovalHistory, type DecisionRow } from '@/finance/approvals/ApprovalHistory'
import { useDecision } from '@/finance/approvals/useDecision'
import { WorthNote } from '@/finance/approvals/WorthNote'
import { documentDate } from '@/finance/documentDate'
import { DetailTable, type DynamicField, hasRows } from '@/finance/expenses/DetailTable'
import { ModalMarcarPagado, mayMarkPaid } from '@/finance/expenses/ModalMarcarPagado'
import { StoredDocuments } from '@/finance/expenses/StoredDocuments'
import { type Gasto, paymentStates, type StoredDocument } from '@/finance/model/expenses'
import { approvalStates } from '@/finance/model/invoices'
import { formatMontoDocumento } from '@/finance/model/money'
import type { OrdenCompra } from '@/finance/model/orders'
import { decidedAmount, type HomeWorth } from '@/finance/model/rates'
import { payable, VAT_RATES, voucherTotal } from '@/finance/model/voucher'
import { counted, formatNumber } from '@/lib/format'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Just the parts of an order that the side card reads.
 */
type Order = Pick<OrdenCompra, 'id' | 'numero_oc' | 'estado' | 'total' | 'moneda' | 'pdf_path'>

type ExpenseShowProps = {
  /**
   * The related records arrive as plain names next to the expense's own fields, apart from the
   * category, which is an object, and the order.
   */
  gasto: Gasto & {
    categoria?: { nombre: string } | null
    nombre_gasto?: string | null
    centro_costo?: string | null
    proveedor?: string | null
    tipo_gasto?: string | null
    cuenta_gasto?: string | null
    creador?: string | null
    /**
     * The order is accepted under either spelling; the component takes this one first and the
     * other when this is null or undefined.
     */
    orden_compra?: Order | null
    ordenCompra?: Order | null
    /** In the company's own currency, where that is another one. */
    equivale?: HomeWorth | null
  }
  camposDinamicos?: DynamicField[]
  evidencias?: StoredDocument[]
  facturasPago?: StoredDocument[]
  historial?: DecisionRow[]
  turno?: string | null
  /**
   * These three flags are decided outside and each opens its own part of the header: the decision
   * buttons, the edit link and the payment button.
   */
  canApprove: boolean
  canEdit: boolean
  canMarkPaid: boolean
  /**
   * null or undefined where there is no neighbour, and then the button is left out.
   */
  gastoAnterior?: { id: number } | null
  gastoSiguiente?: { id: number } | null
  volver: string
}

/**
 * Booleans go first, because a false has to read 'No' and not vanish. Numbers are formatted, other
 * values become text, and null, undefined or '' end up as false, the mark the facts below use for
 * having nothing to show.
 */
function shownValue(value: unknown): string | false {
  if (typeof value === 'boolean') return value ? 'Sí' : 'No'
  return (typeof value === 'number' ? formatNumber(value) : String(value ?? '')) || false
}

export default function ExpenseShow(props: ExpenseShowProps) {
  const { gasto, camposDinamicos = [], evidencias = [], facturasPago = [], historial = [] } = props
  // Called whether or not the user may approve, since a hook can't be conditional; canApprove
  // decides later whether its buttons are used. The amount passed on is the payable one, already
  // formatted in the expense's currency, which can differ from the plain `monto` shown in the
  // facts.
  const decision = useDecision({
    routes: 'finanzas.gastos',
    read: gasto,
    document: 'el gasto',
    documents: 'gastos',
    amount: decidedAmount(formatMontoDocumento(payable(gasto), gasto.moneda), gasto),
  })
  const [isPaying, setPaying] = useState(false)
  // Governs the links to the order and its PDF. The card with number, state and total is drawn
  // without it.
  const seesOrders = can(useUser(), 'ver ordenes de compra')
  const order = gasto.orden_compra ?? gasto.ordenCompra
  // An empty text falls through as well as null: '' with the name 'Combustible' gives
  // 'Combustible', and with neither the title is 'Gasto'.
  const title = gasto.nombre_item || gasto.nombre_gasto || 'Gasto'
  // Without a neighbour this returns the null or undefined it was given, which the filter in the
  // header removes. `as const` keeps 'outline' from widening to string, so that the result fits
  // PageHeaderAction.
  const to = (other: { id: number } | null | undefined, label: string, icon: React.ReactNode) =>
    other && {
      label,
      icon,
      href: route('finanzas.gastos.show', other.id),
      variant: 'outline' as const,
    }
  // The order here is the order of the buttons. Conditions leave false, null or undefined in the
  // list, and those are filtered out just before PageHeader gets it.
  const actions: (PageHeaderAction | false | null | undefined)[] = [
    backAction(props.volver),
    to(props.gastoAnterior, 'Anterior', <ChevronLeft key="before" />),
    to(props.gastoSiguiente, 'Siguiente', <ChevronRight key="next" />),
    props.canEdit && {
      label: 'Editar',
      icon: <Pencil />,
      href: route('finanzas.gastos.edit', gasto.id),
      variant: 'outline',
    },
    ...(props.canApprove ? decision.actions : []),
    props.canMarkPaid && {
      label: 'Marcar Pagado',
      icon: <Wallet />,
      // mayMarkPaid is asked at the click and not while rendering, so its answer is current. The
      // modal stays closed if it says no.
      onClick: () => mayMarkPaid() && setPaying(true),
    },
  ]
  // Both lines use the same test, once negated, so a field lands in exactly one of the two groups.
  // DetailTable still gets the complete list beside its own field.
  const plain = camposDinamicos.filter(field => !hasRows(field))
  const tables = camposDinamicos.filter(hasRows)
  // A taxed subtotal above 0 or a named voucher type is enough. Number() matters for amounts that
  // come as text: '0.00' is truthy as a string but counts as 0 here, and a missing amount gives
  // NaN, which is not above 0.
  const isVoucher = Number(gasto.subtotal_gravado) > 0 || Boolean(gasto.tipo_comprobante_fiscal)
  // For the expense's own amounts. The order's total is formatted with the order's currency, which
  // may be another.
  const money = (amount: unknown) => formatMontoDocumento(amount as number, gasto.moneda)

  // In the facts below, false stands for a line with nothing to tell. In the voucher card the
  // discount, the untaxed and exempt parts and the VAT rates are false unless above 0, while the
  // taxed net is given even at 0. A recurring expense without stored details reads as 'mensual'
  // over 12 months. The voucher's total is computed from its parts by voucherTotal and not taken
  // from `monto`.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={gasto.categoria?.nombre}
          icon={<Receipt />}
          badge={<StatusBadge of={approvalStates} value={gasto.estado} />}
          actions={actions.filter(action => action !== false && action !== null && action !== undefined)}
        />
      }
    >
      <Head title={title} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_22rem]">
        <div className="flex min-w-0 flex-col gap-4">
          <Card title="Información General">
            <Facts
              facts={[
                [
                  'Monto',
                  <b key="amount" className="text-lg tabular-nums">
                    {money(gasto.monto)}
                  </b>,
                ],
                ['Fecha', gasto.fecha ? documentDate(gasto.fecha) : false],
                ['Pago', <StatusBadge key="paid" of={paymentStates} value={gasto.estado_pago} />],
                ['Factura de pago', gasto.numero_factura_pago || false],
                ['Nombre del gasto', gasto.nombre_gasto || false],
                ['Proveedor', gasto.proveedor || false],
                ['Centro de costo', gasto.centro_costo || false],
                ['Tipo de gasto', gasto.tipo_gasto || false],
                ['Cuenta', gasto.cuenta_gasto || false],
                [
                  'Recurrente',
                  gasto.recurrente &&
                    `${gasto.frecuencia_recurrencia || 'mensual'}, ${counted(gasto.meses_recurrencia || 12, 'mes', 'meses')}`,
                ],
                ['Pedido por', gasto.creador || false],
                ...plain.map(({ nombre, etiqueta, valor }): [string, string | false] => [
                  etiqueta || nombre,
                  shownValue(valor),
                ]),
                [
                  'Observaciones',
                  gasto.observaciones ? (
                    <span key="notes" className="whitespace-pre-line">
                      {gasto.observaciones}
                    </span>
                  ) : (
                    false
                  ),
                ],
              ]}
            />
          </Card>
          <WorthNote moneda={gasto.moneda} worth={gasto.equivale} />
          {tables.map(field => (
            <DetailTable
              key={field.nombre}
              field={field}
              fields={camposDinamicos}
              category={gasto.categoria?.nombre ?? ''}
            />
          ))}
          {isVoucher && (
            <Card title="Comprobante fiscal">
              <Facts
                facts={[
                  ['Comprobante', gasto.tipo_comprobante_fiscal || false],
                  [
                    'Número',
                    [gasto.punto_venta, gasto.numero_comprobante].filter(Boolean).join('-') || false,
                  ],
                  ['Descuento', Number(gasto.descuento_monto) > 0 && money(gasto.descuento_monto)],
                  ['Neto Gravado', money(gasto.subtotal_gravado ?? 0)],
                  ['No Gravado', Number(gasto.subtotal_no_gravado) > 0 && money(gasto.subtotal_no_gravado)],
                  ['Exento', Number(gasto.subtotal_exento) > 0 && money(gasto.subtotal_exento)],
                  ...VAT_RATES.map(({ label, field }): [string, string | false] => [
                    `IVA ${label}`,
                    Number(gasto[field]) > 0 && money(gasto[field]),
                  ]),
                  ['Total', <b key="total">{money(voucherTotal(gasto.subtotal_gravado, gasto))}</b>],
                ]}
              />
            </Card>
          )}
          <StoredDocuments title="Respaldos" files={evidencias} />
          <StoredDocuments title="Factura del pago" files={facturasPago} tone="success" />
        </div>
        <div className="flex flex-col gap-4">
          {order && (
            <Card
              title={
                <span className="flex items-center gap-2">
                  <FileText className="size-4" aria-hidden /> Orden de Compra
                </span>
              }
              className="flex flex-col gap-3"
            >
              <p className="font-bold font-mono text-lg">{order.numero_oc}</p>
              <p className="text-muted-foreground">
                Estado: {order.estado.charAt(0).toUpperCase() + order.estado.slice(1)} ·{' '}
                {formatMontoDocumento(order.total, order.moneda)}
              </p>
              {order.estado === 'cancelada' && gasto.estado_pago === 'pendiente' && (
                <p className="text-warning-ink">El gasto no se paga mientras su orden esté cancelada.</p>
              )}
              {seesOrders && (
                <span className="flex flex-wrap gap-2">
                  <ButtonLink
                    variant="outline"
                    size="small"
                    href={route('finanzas.ordenes-compra.show', order.id)}
                  >
                    Ver OC
                  </ButtonLink>
                  {order.pdf_path && (
                    <a
                      className="button button-outline button-small"
                      href={route('finanzas.ordenes-compra.pdf', order.id)}
                      target="_blank"
                      rel="noopener"
                    >
                      <FileDown /> Descargar PDF
                    </a>
                  )}
                </span>
              )}
            </Card>
          )}
          <ApprovalHistory decisions={historial} turn={props.turno} />
        </div>
      </div>
      {decision.dialog}
      {isPaying && <ModalMarcarPagado gasto={gasto} onClose={() => setPaying(false)} />}
    </AppLayout>
  )
}
