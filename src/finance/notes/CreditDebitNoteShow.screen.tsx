/*
 * Shows one credit or debit note with its amounts and a link to its invoice, and lets a permitted
 * user delete it or issue it electronically. Both actions take the same path: a question first,
 * then a request inside `run`, whose `busy` disables both buttons. The page holds no copy of the
 * note, so what it shows comes from the props alone. A note without an electronic state gets the
 * badge for 'pendiente'.
 */
import { Head, Link } from '@inertiajs/react'
import { FileMinus, Landmark, Trash2 } from 'lucide-react'
import { documentDate } from '@/finance/documentDate'
import { type NotaCreditoDebito, taxDocumentStates } from '@/finance/model/invoices'
import { formatMonto } from '@/finance/model/money'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

type CreditDebitNoteShowProps = {
  nota: NotaCreditoDebito & { tipo_label: string }
  factura: { id: number; numero_factura: string }
  feProveedor?: string | null
  /**
   * These two flags only decide which buttons appear. They are independent, so a note may offer
   * both, one or neither.
   */
  canDelete: boolean
  canEmitir: boolean
}

export default function CreditDebitNoteShow({
  nota,
  factura,
  feProveedor,
  canDelete,
  canEmitir,
}: CreditDebitNoteShowProps) {
  const { busy, run } = useBusy()
  // Every `tipo` but 'credito' counts as debit, here and in the route name below, so a third kind
  // would need a change in both places.
  const kind = nota.tipo === 'credito' ? 'nota de crédito' : 'nota de débito'
  // The question comes before `run`, so the buttons aren't busy while it is open, and a refusal
  // sends nothing.
  const remove = async () => {
    const yes = await ask({
      title: `¿Eliminar ${nota.tipo_label}?`,
      description: `Esta acción eliminará permanentemente la ${nota.tipo_label.toLowerCase()} ${nota.numero_documento}. Esta acción no se puede deshacer.`,
      confirmText: 'Eliminar',
      variant: 'destructive',
    })
    if (yes) await run(() => write('DELETE', route('finanzas.notas-credito-debito.destroy', nota.id)))
  }
  const issue = async () => {
    const yes = await ask({
      title: `¿Emitir ${kind} electrónica?`,
      description: `Se enviará la ${kind} al organismo fiscal (${feProveedor || 'SII/AFIP'}). Esta acción no se puede deshacer.`,
      confirmText: 'Emitir',
    })
    // Credit and debit notes are issued at separate routes: 'credito' leads to `emitir-credito`,
    // anything else to `emitir-debito`.
    const name = nota.tipo === 'credito' ? 'emitir-credito' : 'emitir-debito'
    if (yes)
      await run(() => write('POST', route(`finanzas.notas-credito-debito.electronica.${name}`, nota.id)))
  }
  // Amounts are in the note's own currency; the invoice passed along carries none.
  const money = (amount: number) => formatMonto(amount, nota.moneda)
  return (
    <AppLayout
      header={
        <PageHeader
          title={`${nota.tipo_label} ${nota.numero_documento}`}
          icon={<FileMinus />}
          badge={<StatusBadge of={taxDocumentStates} value={nota.fe_estado || 'pendiente'} />}
          actions={[
            backAction(route('finanzas.facturaciones.show', factura.id)),
            ...(canDelete
              ? [
                  {
                    label: 'Eliminar',
                    icon: <Trash2 />,
                    onClick: () => void remove(),
                    variant: 'destructive' as const,
                    disabled: busy,
                  },
                ]
              : []),
            ...(canEmitir
              ? [{ label: 'Emitir', icon: <Landmark />, onClick: () => void issue(), disabled: busy }]
              : []),
          ]}
        />
      }
    >
      <Head title={`${nota.tipo_label} ${nota.numero_documento}`} />
      <Card title="Datos">
        <Facts
          facts={[
            [
              'Factura',
              <Link
                key="invoice"
                href={route('finanzas.facturaciones.show', factura.id)}
                className="text-primary-ink hover:underline"
              >
                {factura.numero_factura}
              </Link>,
            ],
            ['Fecha', documentDate(nota.fecha_emision)],
            ['Motivo', nota.motivo],
            ['Subtotal', money(nota.subtotal)],
            ['Impuesto', money(nota.impuesto_monto)],
            ['Total', <b key="total">{money(nota.total)}</b>],
            ['Folio', nota.fe_folio || false],
          ]}
        />
      </Card>
    </AppLayout>
  )
}
