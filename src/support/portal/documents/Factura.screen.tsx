/*
 * Shows one invoice to the client, with its sums, general data and lines, and offers its PDF for
 * download. DocumentPage and its parts do the layout, and the amounts are shown as delivered,
 * formatted in the invoice's currency. The download is the only action: it runs through useBusy,
 * which also drives the button's text and its disabled state, and a failure ends in a toast.
 */
import { Download } from 'lucide-react'
import { formatPercent } from '@/lib/format'
import { fetchWithRetry } from '@/lib/http'
import { saveReply } from '@/lib/saveFile'
import { useBusy } from '@/shell/forms/useBusy'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { TextCard } from '@/shell/portal/TextCard'
import { DocumentPage, LinesTable, Pairs, SumLine } from '@/support/portal/documents/DocumentPage'
import { OverdueMark, type PortalInvoice } from '@/support/portal/documents/Facturas.screen'
import { formatPortalMoney } from '@/support/portal/documents/formatPortalMoney'
import { invoiceBadge } from '@/support/portal/documents/states'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { appToast } from '@/ui/toast'

/**
 * Extends the row type of the invoice list, which is where number, state, total and tiene_pdf come
 * from.
 */
type InvoiceDetail = PortalInvoice & {
  rut?: string | null
  contacto?: string | null
  direccion?: string | null
  /**
   * There is no discount per line here, so LinesTable leaves that column out.
   */
  items: { id: number; descripcion: string; cantidad: number; precio_unitario: number; valor: number }[]
  subtotal: number
  descuento_global_monto?: number | string | null
  impuesto_porcentaje?: number | string | null
  impuesto_monto?: number | string | null
  otros_impuestos?: { nombre: string; monto: number }[]
  /** Credit and debit notes. */
  notas?: { nombre: string; monto: number }[]
  /**
   * What is still open. It may be missing or null, and then the summary does not mention it.
   */
  por_pagar?: number | null
  observaciones?: string | null
}

export default function Factura({ factura }: { factura: InvoiceDetail }) {
  const { busy, run } = useBusy()
  // Accepts undefined as well as null, so optional fields can be passed on without a check of
  // their own.
  const money = (amount: number | string | null | undefined) => formatPortalMoney(amount, factura.moneda)
  // The catch stands at the end of the chain, so it covers the request as well as saving the
  // reply, and both give the same message. As it settles the promise, the caller can drop the
  // result with void and leave no unhandled rejection from either step.
  const download = () =>
    run(() =>
      fetchWithRetry(route('soporte.cliente.facturas.pdf', factura.id))
        .then(reply => saveReply(reply))
        .catch(() => appToast.error('No se pudo descargar la factura')),
    )
  // Other taxes and notes are joined into one run of lines, with a missing list counting as empty;
  // they carry no id, hence the index as key. The open amount appears only if it adds something:
  // with a total of 100, a por_pagar of 40 is shown, while 100 would repeat the total and 0 means
  // there is nothing left to show. Discount and tax go through Number first because they may be
  // strings, so '0.00' hides its line.
  return (
    <DocumentPage
      headTitle={`Factura ${factura.numero_factura} - Portal de Clientes`}
      back={{ href: route('soporte.cliente.facturas.index'), text: 'Volver a Mis Facturas' }}
      number={factura.numero_factura}
      title={factura.tipo_comprobante}
      badge={invoiceBadge(factura)}
      marks={factura.vencida && <OverdueMark />}
      side={
        <Card title="Resumen" className="flex flex-col gap-2.5">
          <SumLine label="Subtotal">{money(factura.subtotal)}</SumLine>
          {Number(factura.descuento_global_monto) > 0 && (
            <SumLine label="Descuento" className="text-success-ink">
              -{money(factura.descuento_global_monto)}
            </SumLine>
          )}
          {Number(factura.impuesto_monto) > 0 && (
            <SumLine label={`Impuesto (${formatPercent(factura.impuesto_porcentaje)})`}>
              {money(factura.impuesto_monto)}
            </SumLine>
          )}
          {[...(factura.otros_impuestos ?? []), ...(factura.notas ?? [])].map(({ nombre, monto }, index) => (
            <SumLine key={index} label={nombre}>
              {money(monto)}
            </SumLine>
          ))}
          <hr className="border-border" />
          <SumLine label="Total" strong>
            {money(factura.total)}
          </SumLine>
          {Number(factura.por_pagar) > 0 && factura.por_pagar !== factura.total && (
            <SumLine label="Por pagar">{money(factura.por_pagar)}</SumLine>
          )}
          {factura.tiene_pdf && (
            <Button variant="outline" disabled={busy} onClick={() => void download()}>
              <Download aria-hidden />
              {busy ? 'Descargando...' : 'Descargar PDF'}
            </Button>
          )}
        </Card>
      }
    >
      <Card title="Información General">
        <Pairs
          pairs={[
            ['Fecha Emisión', factura.fecha_emision],
            ['Fecha Vencimiento', factura.fecha_vencimiento],
            ['RUT', factura.rut],
            ['Contacto', factura.contacto],
            ['Dirección', factura.direccion],
          ]}
        />
      </Card>
      <Card title="Detalle de Items">
        <LinesTable items={factura.items} money={money} />
      </Card>
      <TextCard title="Observaciones" text={factura.observaciones} />
    </DocumentPage>
  )
}
Factura.layout = SoporteClienteLayout
