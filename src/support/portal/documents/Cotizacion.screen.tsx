/*
 * Shows one quote to the client: its sums in the side column, then general data, lines and free
 * texts. DocumentPage gives the frame, and the figures are printed as they arrive in the props;
 * nothing is added up here. One local money function ties the amounts to the quote's currency and
 * is also handed to LinesTable, so that the summary and the lines agree.
 */
import { counted, formatPercent } from '@/lib/format'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { TextCard } from '@/shell/portal/TextCard'
import type { PortalQuote } from '@/support/portal/documents/Cotizaciones.screen'
import { DocumentPage, LinesTable, Pairs, SumLine } from '@/support/portal/documents/DocumentPage'
import { formatPortalMoney } from '@/support/portal/documents/formatPortalMoney'
import { quoteBadge } from '@/support/portal/documents/states'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'

/**
 * Amounts may come as numbers or as decimal strings, so they go through Number before being
 * compared.
 */
type Amount = number | string | null

/**
 * Builds on the row type of the list, so a field changed there changes here too.
 */
type QuoteDetail = PortalQuote & {
  dias_validez?: number | null
  creador?: string | null
  items?: {
    id: number
    descripcion: string
    cantidad: number | string
    precio_unitario: number
    /**
     * Present in each line, even if null, and its presence is what makes LinesTable draw the
     * discount column.
     */
    descuento: Amount
    valor: number
  }[]
  descripcion?: string | null
  condiciones_comerciales?: string | null
  observaciones?: string | null
  subtotal: number
  descuento_global_porcentaje?: Amount
  descuento_global_monto?: Amount
  impuesto_porcentaje?: Amount
  impuesto_monto?: Amount
}

export default function Cotizacion({ cotizacion: quote }: { cotizacion: QuoteDetail }) {
  // Fixes the currency once, so callers pass just the amount.
  const money = (amount: Amount | undefined) => formatPortalMoney(amount, quote.moneda)
  // Discount and tax appear only above zero. Number turns null into 0, undefined into NaN and
  // '0.00' into 0, and none of these is greater than 0, so the line drops out; '15.50' passes. The
  // minus before the discount is written by hand, as the stored amount is positive in that branch.
  // A validity of 0 or none gives '-' instead of a count of days.
  return (
    <DocumentPage
      headTitle={`Cotización ${quote.numero} - Portal de Clientes`}
      back={{ href: route('soporte.cliente.cotizaciones.index'), text: 'Volver a Mis Cotizaciones' }}
      number={quote.numero}
      title={quote.titulo}
      badge={quoteBadge(quote)}
      marks={quote.convertido && <Badge tone="success">Convertida a factura</Badge>}
      side={
        <Card title="Resumen" className="flex flex-col gap-2.5">
          <SumLine label="Subtotal">{money(quote.subtotal)}</SumLine>
          {Number(quote.descuento_global_monto) > 0 && (
            <SumLine
              label={`Descuento (${formatPercent(quote.descuento_global_porcentaje)})`}
              className="text-success-ink"
            >
              -{money(quote.descuento_global_monto)}
            </SumLine>
          )}
          {Number(quote.impuesto_monto) > 0 && (
            <SumLine label={`Impuesto (${formatPercent(quote.impuesto_porcentaje)})`}>
              {money(quote.impuesto_monto)}
            </SumLine>
          )}
          <hr className="border-border" />
          <SumLine label="Total" strong>
            {money(quote.total)}
          </SumLine>
        </Card>
      }
    >
      <Card title="Información General">
        <Pairs
          pairs={[
            ['Fecha Emisión', quote.fecha_emision],
            ['Fecha Vencimiento', quote.fecha_vencimiento],
            ['Validez', quote.dias_validez ? counted(quote.dias_validez, 'día') : '-'],
            ['Creado por', quote.creador],
          ]}
        />
      </Card>
      <Card title="Detalle de Items">
        <LinesTable items={quote.items} money={money} />
      </Card>
      <TextCard title="Descripción" text={quote.descripcion} />
      <TextCard title="Condiciones Comerciales" text={quote.condiciones_comerciales} />
      <TextCard title="Observaciones" text={quote.observaciones} />
    </DocumentPage>
  )
}
Cotizacion.layout = SoporteClienteLayout
