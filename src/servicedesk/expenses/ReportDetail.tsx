/*
 * Shows one expense report in a dialog, with its facts, its evidence and the decisions that the
 * owner supplies. The report itself is the switch: null closes the dialog, and the facts are built
 * only when there is one.
 */
import type { ReactNode } from 'react'
import { formatDateTime, formatPesos } from '@/lib/format'
import { type BoardMode, PaymentBadge, Reference, TransportMark } from '@/servicedesk/expenses/reportColumns'
import { Evidence } from '@/shell/visits/expenses/Evidence'
import { type ExpenseReportRecord, reportStates, tripKinds } from '@/shell/visits/expenses/expenseReport'
import { Dialog } from '@/ui/Dialog'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

type ReportDetailProps = {
  /**
   * Stays with the owner, which has to set it to null in onClose; otherwise the dialog remains
   * open.
   */
  report: ExpenseReportRecord | null
  mode: BoardMode
  onClose: () => void
  /** What can be decided about it. */
  actions: (report: ExpenseReportRecord) => ReactNode
}

/** Everything that a supervisor needs to judge one report. */
export function ReportDetail({ report, mode, onClose, actions }: ReportDetailProps) {
  return (
    <Dialog
      open={report !== null}
      onOpenChange={onClose}
      title={report ? `Rendición #${report.id}` : ''}
      description={report?.usuario?.name}
      footer={report && actions(report)}
    >
      {report && <ReportFacts report={report} mode={mode} />}
    </Dialog>
  )
}

function ReportFacts({ report, mode }: { report: ExpenseReportRecord; mode: BoardMode }) {
  // kilometros may be a number, a numeric string or empty: Number turns null into 0 and undefined
  // into NaN, and neither is above 0, so the distance then drops to false.
  const { tipo_rendicion, tipo_otro_descripcion, evidencias, kilometros } = report
  // The order here is the order on screen. A description typed for another kind of trip wins over
  // the general label, and a missing transport counts as "otro".
  const facts: [name: string, value: ReactNode][] = [
    ['Estado', <StatusBadge key="estado" of={reportStates} value={report.estado} />],
    ['Pago', <PaymentBadge key="pago" report={report} />],
    ['Motivo del rechazo', report.motivo_rechazo],
    ['Visita', <Reference key="visita" report={report} mode={mode} />],
    ['Comercio', report.incidente?.nombre_fantasia],
    ['Fecha', formatDateTime(report.created_at)],
    ['Tipo', tipo_otro_descripcion || tripKinds.label(tipo_rendicion)],
    ['Transporte', <TransportMark key="transporte" transport={report.tipo_transporte ?? 'otro'} />],
    ['Inicio', report.direccion_inicio],
    ['Fin', report.direccion_fin],
    [
      'Distancia',
      Number(kilometros) > 0 && `${kilometros} km por ${report.uso_autopista ? 'autopista' : 'calles'}`,
    ],
    ['Peaje', report.tiene_peaje && formatPesos(report.monto_peaje)],
    ['Observaciones', report.observaciones],
    ['Valor total', <b key="total">{formatPesos(report.valor_total, '-')}</b>],
  ]
  // Empty strings, null and undefined all become false, so Facts meets a single mark for no value.
  // Elements are truthy, which is why the total remains even when its amount is missing and reads
  // "-".
  return (
    <div className="flex flex-col gap-4">
      <Facts facts={facts.map(([name, value]) => [name, value || false])} />
      {evidencias && evidencias.length > 0 && <Evidence paths={evidencias} />}
    </div>
  )
}
