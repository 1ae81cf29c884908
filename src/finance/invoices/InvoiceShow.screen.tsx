/*
 * Draws one invoice for reading: its lines and totals, client and document facts, payments, notes
 * and approval history. The props feed every card, and the permission flags among them decide
 * which actions and links appear. Nothing is edited in place: actions either lead to another route
 * or open a dialog. One piece of state names the open dialog, and approving has its own, which
 * `useDecision` supplies together with its buttons.
 */
import { Head, Link } from '@inertiajs/react'
import { FileMinus, FilePlus, FileText, Pencil, Undo2, Wallet } from 'lucide-react'
import { useState } from 'react'
import { ApprovalHistory, type DecisionRow } from '@/finance/approvals/ApprovalHistory'
import { useDecision } from '@/finance/approvals/useDecision'
import { WorthNote } from '@/finance/approvals/WorthNote'
import { documentDate } from '@/finance/documentDate'
import type { InvoiceRow } from '@/finance/invoices/InvoicesIndex.screen'
import { ModalRetenciones } from '@/finance/invoices/ModalRetenciones'
import { ModalRevertirPago } from '@/finance/invoices/ModalRevertirPago'
import { ModalTributos } from '@/finance/invoices/ModalTributos'
import { TaxDocumentCard } from '@/finance/invoices/TaxDocumentCard'
import { dueDay, instalmentsPaid } from '@/finance/model/dueDay'
import { approvalStates, collectionStates, type NotaCreditoDebito } from '@/finance/model/invoices'
import { lineNet, otherTaxes } from '@/finance/model/invoiceTotals'
import { formatMonto } from '@/finance/model/money'
import { decidedAmount } from '@/finance/model/rates'
import { inUnits } from '@/finance/model/stock'
import { formatNumber, formatPercent } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { CustomValue } from '@/shell/customFields/CustomValue'
import { backAction, PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Button, ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { OutsideLink } from '@/ui/OutsideLink'
import { SideScroll } from '@/ui/SideScroll'
import { StatusBadge } from '@/ui/StatusBadge'

type InvoiceShowProps = {
  /**
   * Feeds nearly every card and dialog. Amounts on it come in two currencies: the lines and totals
   * are shown in `moneda`, the payments and what is left to pay in `moneda_cobro`.
   */
  facturacion: InvoiceRow
  /**
   * Each note carries its own currency, and its total is shown in that one, not in the invoice's.
   */
  notas: (Pick<NotaCreditoDebito, 'id' | 'numero_documento' | 'total' | 'moneda'> & { tipo_label: string })[]
  /** What the country's own fields hold. */
  camposPropios?: { etiqueta: string; tipo: string; valor: string }[]
  historial: DecisionRow[]
  turno?: string | null
  archivo_url?: string | null
  monedas: { codigo: string; simbolo: string }[]
  /**
   * Gates the approval buttons in the header. The dialog that goes with them is placed in the page
   * whatever this says.
   */
  canApprove: boolean
  /**
   * Governs three places: the edit link, the Argentine taxes button, and the advice on where to
   * write a missing RUT.
   */
  canEdit: boolean
  /**
   * Opens two ways into the same modal: the payment button in the header and the withholdings
   * button on the payments card.
   */
  canMarkPaid: boolean
  /**
   * Decides the header button. The hint below the payments reads `canRevert` on the invoice
   * instead, so the two have to agree for the hint to point at a button that is there.
   */
  canRevert: boolean
  canCreateNotaCredito: boolean
  canCreateNotaDebito: boolean
  /**
   * Reaches the page through the tax document card, so it has no effect while `feSoportado` is
   * false.
   */
  canEmitirFE: boolean
  /**
   * Turns on both the tax document card and the warning about a missing RUT. The warning also
   * needs an invoice without `fe_folio`, so it goes away once there is one.
   */
  feSoportado: boolean
  feProveedor?: string | null
  tiposTributo?: Record<string, string>
  /**
   * Compared with 'AR' exactly, capitals included, to offer the button for perceptions and other
   * taxes.
   */
  paisAbreviatura?: string | null
}

export default function InvoiceShow(props: InvoiceShowProps) {
  // `props` stays whole because the notes card takes all of it by spreading.
  const { facturacion: invoice, notas, historial } = props
  // Gives back `actions` for the header and `dialog` for the end of the page. Both must be drawn,
  // or the buttons would have no dialog to show. The amount goes in already written with its
  // currency, with the invoice beside it for `decidedAmount` to work on.
  const decision = useDecision({
    routes: 'finanzas.facturaciones',
    read: invoice,
    document: 'la factura',
    documents: 'facturas',
    amount: decidedAmount(formatMonto(invoice.total, invoice.moneda), invoice),
  })
  // One value for four dialogs, so no two of them can be open at once. 'pay' and 'retentions'
  // share `ModalRetenciones`, which tells them apart by route: 'pay' gives
  // `finanzas.facturaciones.registrar-pago`, 'retentions' gives
  // `finanzas.facturaciones.registrar-retenciones`. Its `key` is the dialog's name, so going from
  // one to the other starts a fresh modal with nothing left of what was typed.
  const [dialog, setDialog] = useState<'pay' | 'retentions' | 'revert' | 'taxes' | null>(null)
  // An action that is not allowed leaves `false` in its place, and the header filters those out.
  // The filter drops exactly `false`, so each flag must be a real boolean: an `undefined` would
  // get through as an action. The order here is the order handed to the header.
  const actions: (PageHeaderAction | false)[] = [
    backAction(route('finanzas.facturaciones.index')),
    props.canEdit && {
      label: 'Editar',
      icon: <Pencil />,
      href: route('finanzas.facturaciones.edit', invoice.id),
      variant: 'outline',
    },
    ...(props.canApprove ? decision.actions : []),
    props.canMarkPaid && { label: 'Registrar Pago', icon: <Wallet />, onClick: () => setDialog('pay') },
    props.canRevert && {
      label: 'Revertir Pago',
      icon: <Undo2 />,
      onClick: () => setDialog('revert'),
      variant: 'outline',
    },
  ]
  // Serves all the dialogs. The payment modal is unmounted by it and loses its state, whereas the
  // revert and taxes modals stay mounted and just receive `show` as false.
  const close = () => setDialog(null)
  // The RUT warning picks its advice in order: an invoice tied to a company links to that company,
  // otherwise an editable one says to write it here, otherwise the payment has to be reverted
  // first. The address skips its empty parts, so a street and a city without a `comuna` read
  // "street, city" with no stray comma. The next instalment needs money still pending and more
  // than one instalment: with a count of 1 the row is dropped, and likewise when `pendiente` is 0.
  return (
    <AppLayout
      header={
        <PageHeader
          title={`Factura ${invoice.numero_factura}`}
          subtitle={invoice.cliente || invoice.contacto}
          icon={<FileText />}
          badge={
            <span className="flex flex-wrap gap-1.5">
              <StatusBadge of={approvalStates} value={invoice.estado_aprobacion} />
              <StatusBadge of={collectionStates} value={invoice.estado_cobro} />
            </span>
          }
          actions={actions.filter(action => action !== false)}
        />
      }
    >
      <Head title={`Factura ${invoice.numero_factura}`} />
      <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-[minmax(0,1fr)_24rem]">
        <div className="flex min-w-0 flex-col gap-4">
          {props.feSoportado && !invoice.rut && !invoice.fe_folio && (
            <Alert tone="warning">
              Falta el RUT del cliente, y sin él la factura no se puede emitir.{' '}
              {invoice.crm_empresa_id ? (
                <>
                  Escríbelo en{' '}
                  <Link
                    href={route('crm.empresas.show', invoice.crm_empresa_id)}
                    className="font-medium underline"
                  >
                    {invoice.cliente}
                  </Link>
                  : la factura lo toma de ahí.
                </>
              ) : props.canEdit ? (
                'Escríbelo en la factura.'
              ) : (
                'Para escribirlo hay que revertir el pago.'
              )}
            </Alert>
          )}
          <Lines invoice={invoice} />
          <WorthNote moneda={invoice.moneda} worth={invoice.equivale} />
          {props.feSoportado && (
            <TaxDocumentCard invoice={invoice} provider={props.feProveedor} canIssue={props.canEmitirFE} />
          )}
          {(notas.length > 0 || props.canCreateNotaCredito || props.canCreateNotaDebito) && (
            <Notes {...props} />
          )}
        </div>
        <div className="flex flex-col gap-4">
          <Card title="Cliente">
            <Facts
              facts={[
                ['Empresa', invoice.cliente || false],
                ['RUT', invoice.rut],
                ['Giro', invoice.giro || false],
                ['Contacto', invoice.contacto || false],
                ['Correo', invoice.email || false],
                ['Dirección', [invoice.direccion, invoice.comuna, invoice.ciudad].filter(Boolean).join(', ')],
              ]}
            />
          </Card>
          <Card title="Documento">
            <Facts
              facts={[
                ['Emisión', documentDate(invoice.fecha_emision)],
                ['Vencimiento', documentDate(invoice.fecha_vencimiento)],
                ['Condición', TERMS[invoice.tipo_compra] ?? invoice.tipo_compra],
                ['Cuotas', invoice.numero_cuotas || false],
                [
                  'Próxima cuota',
                  invoice.pendiente > 0 &&
                    instalmentsPaid(invoice).count > 1 &&
                    documentDate(dueDay(invoice)),
                ],
                ['Tipo de cambio', invoice.tipo_cambio ? formatNumber(invoice.tipo_cambio) : false],
                ...(props.camposPropios ?? []).map(
                  ({ etiqueta, tipo, valor }) =>
                    [etiqueta, <CustomValue key={etiqueta} tipo={tipo} value={valor} />] as const,
                ),
                ['Observaciones', invoice.observaciones || false],
                [
                  'Enlace',
                  invoice.link_documento ? (
                    <OutsideLink key="link" address={invoice.link_documento} />
                  ) : (
                    false
                  ),
                ],
                [
                  'Archivo',
                  props.archivo_url ? (
                    <a
                      key="file"
                      href={props.archivo_url}
                      target="_blank"
                      rel="noreferrer"
                      className="text-primary-ink hover:underline"
                    >
                      Ver PDF
                    </a>
                  ) : (
                    false
                  ),
                ],
              ]}
            />
            {props.paisAbreviatura === 'AR' && props.canEdit && (
              <Button variant="outline" className="mt-3" onClick={() => setDialog('taxes')}>
                Percepciones / Tributos
              </Button>
            )}
          </Card>
          <Payments
            invoice={invoice}
            onRetentions={props.canMarkPaid ? () => setDialog('retentions') : undefined}
          />
          <ApprovalHistory decisions={historial} turn={props.turno} />
        </div>
      </div>
      {decision.dialog}
      {(dialog === 'pay' || dialog === 'retentions') && (
        <ModalRetenciones
          key={dialog}
          factura={invoice}
          ruta={`finanzas.facturaciones.registrar-${dialog === 'pay' ? 'pago' : 'retenciones'}`}
          soloRetenciones={dialog === 'retentions'}
          monedas={props.monedas}
          onClose={close}
        />
      )}
      <ModalRevertirPago show={dialog === 'revert'} facturacion={invoice} onClose={close} />
      <ModalTributos
        show={dialog === 'taxes'}
        facturacion={invoice}
        tiposTributo={props.tiposTributo}
        onClose={close}
      />
    </AppLayout>
  )
}

/**
 * Codes missing here are shown as they come, through the `??` where this is read. It can stand
 * below the component because it is read while rendering, after the module has loaded.
 */
const TERMS: Record<string, string> = { contado: 'Contado', credito: 'Crédito', cuotas: 'Cuotas' }

/**
 * The net of each line is worked out here with `lineNet`, but the totals below are the amounts
 * stored on the invoice, not a sum of the rows. A change to the line formula therefore leaves the
 * footer as it was.
 */
function Lines({ invoice }: { invoice: InvoiceRow }) {
  const money = (amount: number) => formatMonto(amount, invoice.moneda)
  // The total must stay last, since the styling makes the last row larger and bold. The footer
  // drops the discount when it comes to zero, and `Number` lets a text such as "0.00" count as
  // zero too. Other rows stay even at zero. The rate falls back to 19 only when it is null or
  // undefined, so an exempt invoice with 0 keeps its 0 in the label. That fallback touches the
  // label alone, as the amount beside it is the stored one.
  const totals = [
    ['Subtotal', invoice.subtotal],
    ['Descuento', invoice.descuento_global_monto],
    [`Impuesto (${formatPercent(invoice.impuesto_porcentaje ?? 19)})`, invoice.impuesto_monto],
    ...otherTaxes(invoice).map(({ nombre, monto }) => [nombre, monto] as const),
    ['Total', invoice.total],
  ] as const
  // Each footer row spans two columns for its label, then an empty cell, then the amount, which
  // matches the four columns of the head. The empty cell sits under the price and hides on phones
  // together with that column, so the amounts stay aligned under the net. Rows can use their index
  // as key because this table is not reordered or edited.
  return (
    <SideScroll className="card">
      <table className="w-full text-left" aria-label="Líneas de la factura">
        <thead>
          <tr className="h-10 border-border border-b text-muted-foreground">
            <th className="px-4 font-medium max-phone:px-3">Descripción</th>
            <th className="px-2 text-right font-medium">Cantidad</th>
            <th className="px-2 text-right font-medium max-phone:hidden">Precio</th>
            <th className="px-4 text-right font-medium max-phone:px-3">Neto</th>
          </tr>
        </thead>
        <tbody>
          {invoice.items.map((line, index) => (
            <tr key={index} className="border-border border-b align-top">
              <td className="wrap-anywhere px-4 py-2.5 max-phone:px-3">
                {line.descripcion || '—'}
                {line.codigo && <span className="block text-muted-foreground text-xs">{line.codigo}</span>}
              </td>
              <td className="whitespace-nowrap px-2 py-2.5 text-right tabular-nums">
                {inUnits(line.cantidad, line.unidad_medida, 10)}
              </td>
              <td className="px-2 py-2.5 text-right tabular-nums max-phone:hidden">
                {money(line.precio_unitario)}
              </td>
              <td className="px-4 py-2.5 text-right tabular-nums max-phone:px-3">{money(lineNet(line))}</td>
            </tr>
          ))}
        </tbody>
        <tfoot>
          {totals
            .filter(([label, amount]) => label !== 'Descuento' || Number(amount) !== 0)
            .map(([label, amount], index) => (
              <tr key={index} className="last:font-semibold last:text-lg [&_td]:py-1.5">
                <td colSpan={2} className="px-4 text-right text-muted-foreground max-phone:px-3">
                  {label}
                </td>
                <td className="max-phone:hidden" />
                <td className="px-4 text-right tabular-nums max-phone:px-3">{money(amount)}</td>
              </tr>
            ))}
        </tfoot>
      </table>
    </SideScroll>
  )
}

/** Whole numbers bare, others with the decimals that they have. */
function Payments({ invoice, onRetentions }: { invoice: InvoiceRow; onRetentions?: () => void }) {
  // The defaults cover lists that are left out. A null would pass through them and fail at `map`.
  // Withholding keys are an `r` plus the index, so `r1` cannot be mistaken for a payment whose id
  // is 1.
  const { pagos = [], retenciones = [] } = invoice
  // Everything on this card is money collected or owed, so it is written in `moneda_cobro` and may
  // differ from the currency of the lines. A credit in the client's favour of zero or null gives
  // `false` in place of an amount.
  const local = (amount: number | null) => formatMonto(amount, invoice.moneda_cobro)
  return (
    <Card
      title="Cobro"
      action={
        onRetentions && (
          <Button variant="ghost" size="small" onClick={onRetentions}>
            Retenciones
          </Button>
        )
      }
    >
      <Facts
        facts={[
          ['Por cobrar', <b key="left">{local(invoice.pendiente)}</b>],
          ['A favor del cliente', invoice.a_favor ? <b key="back">{local(invoice.a_favor)}</b> : false],
          ...pagos.map(
            ({ id, fecha_pago, monto_pagado }) =>
              [documentDate(fecha_pago), <span key={id}>{local(monto_pagado)}</span>] as const,
          ),
          ...retenciones.map(
            ({ nombre, monto }, index) => [nombre, <span key={`r${index}`}>{local(monto)}</span>] as const,
          ),
        ]}
      />
      {invoice.canRevert && !invoice.fe_folio && (
        <p className="mt-3 text-muted-foreground text-xs">Para editar la factura, revierte antes su pago.</p>
      )}
    </Card>
  )
}

/**
 * Drawn when there are notes to list or when at least one kind may be created, so the text for an
 * empty list is seen just by those who can add one.
 */
function Notes({ facturacion, notas, canCreateNotaCredito, canCreateNotaDebito }: InvoiceShowProps) {
  // `tipo` is 'credito' or 'debito' and travels with the invoice's id, so one creation route
  // serves both kinds.
  const create = (tipo: string) =>
    route('finanzas.facturaciones.notas.create', { facturacion: facturacion.id, tipo })
  // When neither button is allowed, their wrapper has no child nodes, and `empty:hidden` removes
  // it so that the card's gap leaves no blank strip. Any text or element put there permanently
  // would stop that.
  return (
    <Card title="Notas" className="flex flex-col gap-3">
      {notas.length === 0 ? (
        <p className="text-muted-foreground">Esta factura no tiene notas.</p>
      ) : (
        <ul className="flex flex-col gap-2">
          {notas.map(({ id, tipo_label, numero_documento, total, moneda }) => (
            <li key={id} className="flex justify-between gap-3">
              <Link
                href={route('finanzas.notas-credito-debito.show', id)}
                className="text-primary-ink hover:underline"
              >
                {tipo_label} {numero_documento}
              </Link>
              <span className="tabular-nums">{formatMonto(total, moneda)}</span>
            </li>
          ))}
        </ul>
      )}
      <div className="flex flex-wrap gap-2 empty:hidden">
        {canCreateNotaCredito && (
          <ButtonLink variant="outline" size="small" href={create('credito')}>
            <FileMinus /> Nota de Crédito
          </ButtonLink>
        )}
        {canCreateNotaDebito && (
          <ButtonLink variant="outline" size="small" href={create('debito')}>
            <FilePlus /> Nota de Débito
          </ButtonLink>
        )}
      </div>
    </Card>
  )
}
