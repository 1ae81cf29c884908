/*
 * Shows one stored budget or proforma with its lines, texts, totals, dates and approval history,
 * and offers what can be done with it. The permission, the converted state and the two flags from
 * the props decide which actions appear. Duplicating, deleting and converting all go through the
 * same `run`, whose `busy` disables their buttons, while approval has its own hook that supplies
 * both the actions and the dialog. Amounts are formatted in the document's currency, and `kind`
 * supplies the routes, words, states and icons.
 */
import { Head, Link } from '@inertiajs/react'
import { ArrowRight, Copy, FileText, Pencil, Trash2 } from 'lucide-react'
import { ApprovalHistory, type DecisionRow } from '@/finance/approvals/ApprovalHistory'
import { useDecision } from '@/finance/approvals/useDecision'
import { type CommercialDocument, type DocumentKind, isConverted } from '@/finance/budgets/documentKinds'
import { NextStep } from '@/finance/budgets/NextStep'
import { budgetApprovals } from '@/finance/model/budgets'
import { budgetLineNet, storedTerms } from '@/finance/model/budgetTotals'
import { formatMontoDocumento } from '@/finance/model/money'
import { inUnits } from '@/finance/model/stock'
import { counted, formatDateTime, formatDay, formatPercent } from '@/lib/format'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { SideScroll } from '@/ui/SideScroll'
import { StatusBadge } from '@/ui/StatusBadge'

export type DocumentShowProps = {
  documento: CommercialDocument
  /**
   * A missing history counts as an empty one.
   */
  historial?: DecisionRow[]
  /**
   * Decides only whether the decision buttons are added to the header; the dialog element of the
   * hook is rendered either way.
   */
  canApprove: boolean
  /** An approved proforma becomes an invoice. */
  canConvert?: boolean
}

export function DocumentShow({ kind, ...props }: DocumentShowProps & { kind: DocumentKind }) {
  const { documento: doc, historial = [], canApprove, canConvert } = props
  // One pair for all writes on this page, so that while a duplicate is being made, neither delete
  // nor convert can be clicked.
  const { busy, run } = useBusy()
  // The wording is passed in with its article, because "proforma" and "presupuesto" differ in
  // gender, and the plural is formed by adding an s.
  const decision = useDecision({
    routes: kind.routes,
    read: doc,
    document: kind.name === 'proforma' ? 'la proforma' : 'el presupuesto',
    documents: `${kind.name}s`,
  })
  // Builds the address of an action on this document from the kind's route prefix, so `at('edit')`
  // is the edit route with this id.
  const at = (name: string) => route(`${kind.routes}.${name}`, doc.id)
  // Needed for edit, duplicate and delete; without it the page still shows the document.
  const mayWrite = can(useUser(), 'gestionar presupuestos')
  // A converted document can no longer be edited or deleted here, and the next step is not offered
  // for it either.
  const isOpen = mayWrite && !isConverted(doc)
  // Asks first and sends nothing unless the answer is yes. The question stands outside `run`, so
  // the page does not count as busy while the dialog waits.
  const remove = async () => {
    const isSure = await ask({
      title: `¿Eliminar ${kind.name}?`,
      description: `Esta acción no se puede deshacer. ${kind.name === 'proforma' ? 'La proforma será eliminada' : 'El presupuesto será eliminado'} permanentemente.`,
      variant: 'destructive',
    })
    if (isSure) await run(() => write('DELETE', at('destroy')))
  }
  // Conditions leave `false` or undefined in the list, the latter when `canConvert` is not given.
  // These gaps are filtered out when the list reaches `PageHeader`, and the order here is the
  // order of the buttons.
  const actions: (PageHeaderAction | false | undefined)[] = [
    backAction(route(`${kind.routes}.index`)),
    isOpen && { label: 'Editar', icon: <Pencil />, href: at('edit'), variant: 'outline' },
    mayWrite && {
      label: 'Duplicar',
      icon: <Copy />,
      variant: 'outline',
      disabled: busy,
      // Depends on `mayWrite` and not on `isOpen`, so a converted document can still serve as the
      // pattern for a new one.
      onClick: () => void run(() => write('POST', at('duplicar'))),
    },
    isOpen && {
      label: 'Eliminar',
      icon: <Trash2 />,
      variant: 'outline',
      disabled: busy,
      // `void` marks the promise as deliberately not awaited, since a click handler has no use for
      // it.
      onClick: () => void remove(),
    },
    ...(canApprove ? decision.actions : []),
    canConvert && {
      label: 'Convertir en Factura',
      icon: <ArrowRight />,
      disabled: busy,
      // Offered on `canConvert` alone, independent of `canApprove`.
      onClick: () => void run(() => write('POST', at('convertir'))),
    },
  ]
  // Gives the subtotal, discount and tax for the totals card, while the total itself is read from
  // `doc.total`. The discount goes through `Number` before it is compared and negated, and its row
  // is left out unless it is above zero.
  const terms = storedTerms(doc)
  // Accepts null and undefined, so optional amounts can be passed without a check at each place.
  const money = (amount: number | null | undefined) => formatMontoDocumento(amount, doc.moneda)
  // The capital letter matters: JSX would take a lower-case name for an HTML tag. A state without
  // an icon of its own gets the plain document icon.
  const Icon = kind.icons[doc.estado] ?? FileText
  // Supplies tone and label of the badge, except that 'convertida' is spelled out as "Convertida a
  // Factura".
  const state = kind.states.term(doc.estado)
  // Empty, null or missing texts draw no card. The titles double as React keys, so they have to
  // differ from each other.
  const notes: [string, string | null | undefined][] = [
    ['Descripción', doc.descripcion],
    ['Condiciones comerciales', doc.condiciones_comerciales],
    ['Observaciones', doc.observaciones],
  ]

  // `NextStep` needs three things at once: the kind is a budget, the document is open to this
  // user, and it is approved. Lines are keyed by id, with the position as a fallback for a line
  // without one. A line discount of 0 or none shows "-", and a fact without a deal or invoice is
  // passed as `false` instead of a link.
  return (
    <AppLayout
      header={
        <PageHeader
          title={doc.numero}
          subtitle={doc.titulo}
          icon={<FileText />}
          badge={
            <span className="flex flex-wrap gap-1.5">
              <Badge tone={state.tone} icon={<Icon />}>
                {doc.estado === 'convertida' ? 'Convertida a Factura' : state.label}
              </Badge>
              <StatusBadge of={budgetApprovals} value={doc.estado_aprobacion} />
            </span>
          }
          actions={actions.filter(action => action !== false && action !== undefined)}
        />
      }
    >
      <Head title={`${kind.title} ${doc.numero}`} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_22rem]">
        <div className="flex min-w-0 flex-col gap-4">
          <Card title="Ítems">
            <SideScroll>
              <table className="w-full [&_td]:py-2 [&_td]:pr-4 [&_th]:pr-4 [&_th]:pb-2 [&_th]:text-left">
                <thead className="border-border border-b text-muted-foreground text-sm">
                  <tr>
                    <th>Detalle</th>
                    <th>Cantidad</th>
                    <th className="max-phone:hidden">Precio</th>
                    <th className="max-phone:hidden">Desc.</th>
                    <th>Neto</th>
                  </tr>
                </thead>
                <tbody className="divide-y divide-border tabular-nums">
                  {doc.items.map((line, index) => (
                    <tr key={line.id ?? index}>
                      <td className="phone:min-w-48">
                        {line.codigo && <code className="mr-1.5 text-xs">{line.codigo}</code>}
                        {line.descripcion}
                        {line.notas && (
                          <span className="block text-muted-foreground text-xs">{line.notas}</span>
                        )}
                      </td>
                      <td className="whitespace-nowrap">{inUnits(line.cantidad, line.unidad_medida)}</td>
                      <td className="whitespace-nowrap max-phone:hidden">{money(line.precio_unitario)}</td>
                      <td className="max-phone:hidden">
                        {Number(line.descuento_porcentaje) > 0
                          ? formatPercent(line.descuento_porcentaje)
                          : '-'}
                      </td>
                      <td className="whitespace-nowrap">{money(budgetLineNet(line))}</td>
                    </tr>
                  ))}
                </tbody>
              </table>
            </SideScroll>
          </Card>
          {notes.map(
            ([title, text]) =>
              text && (
                <Card key={title} title={title}>
                  <p className="whitespace-pre-line">{text}</p>
                </Card>
              ),
          )}
        </div>
        <div className="flex flex-col gap-4">
          {kind.name === 'presupuesto' && isOpen && doc.estado_aprobacion === 'aprobado' && (
            <NextStep budget={doc} />
          )}
          <Card title="Totales">
            <Facts
              facts={[
                ['Subtotal', money(terms.subtotal)],
                [
                  `Descuento ${formatPercent(doc.descuento_global_porcentaje)}`,
                  Number(terms.descuento_global_monto) > 0 && money(-Number(terms.descuento_global_monto)),
                ],
                [`Impuestos (${formatPercent(terms.impuesto_porcentaje)})`, money(terms.impuesto_monto)],
                [
                  'Total',
                  <b key="total" className="text-lg text-primary-ink tabular-nums">
                    {money(doc.total)}
                  </b>,
                ],
              ]}
            />
          </Card>
          <Card title="Datos">
            <Facts
              facts={[
                ['Empresa', doc.crm_empresa?.nombre_empresa ?? '-'],
                [
                  'Negocio',
                  doc.deal ? (
                    <Link
                      key="deal"
                      href={route('crm.deals.show', doc.deal.id)}
                      className="text-primary-ink hover:underline"
                    >
                      {doc.deal.titulo}
                    </Link>
                  ) : (
                    false
                  ),
                ],
                ['Emisión', formatDay(doc.fecha_emision, '-')],
                ['Validez', doc.dias_validez ? counted(doc.dias_validez, 'día') : '-'],
                ['Vence', formatDay(doc.fecha_vencimiento, '-')],
                ['Creado', formatDateTime(doc.created_at, '-')],
                [
                  'Factura',
                  doc.factura_id ? (
                    <Link
                      key="invoice"
                      href={route('finanzas.facturaciones.show', doc.factura_id)}
                      className="text-primary-ink hover:underline"
                    >
                      Ver factura
                    </Link>
                  ) : (
                    false
                  ),
                ],
              ]}
            />
          </Card>
          <ApprovalHistory decisions={historial} />
        </div>
      </div>
      {decision.dialog}
    </AppLayout>
  )
}
