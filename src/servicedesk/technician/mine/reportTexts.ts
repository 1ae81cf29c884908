/*
 * Turns an expense report into words: its standing, its reference and place, the texts a search
 * looks through and the cells of a CSV row. These are plain functions without state, shared by
 * cards and export so that both name a report alike.
 */
import type { Cell } from '@/lib/csv'
import { formatFechaHora } from '@/servicedesk/model/incidenteFormatters'
import { type ExpenseReportRecord, transportLabel, tripKinds } from '@/shell/visits/expenses/expenseReport'

type Report = ExpenseReportRecord

/** Where a report stands. The money counts more than the decision. */
export type Standing = 'pagado' | 'pendiente' | 'aprobado' | 'rechazado'

/**
 * Searching a constant pair narrows the stored text to a Standing without a cast. Whatever is
 * neither word, such as 'otra', becomes 'pendiente'.
 */
export function standingOf({ estado, pagado }: Pick<Report, 'estado' | 'pagado'>): Standing {
  if (pagado) return 'pagado'
  const decision = (['aprobado', 'rechazado'] as const).find(word => word === estado)
  return decision ?? 'pendiente'
}

export const STANDINGS: Record<Standing, string> = {
  pendiente: 'Pendiente',
  aprobado: 'Aprobado',
  pagado: 'Pagado',
  rechazado: 'Rechazado',
}

/** The acquirer's number of the incident, or the field-service ticket's. */
export const referenceOf = ({ incidente, field_service_ticket: ticket }: Report): string =>
  incidente?.ticket_qpl_interno || (ticket ? `FS-${ticket.id}` : '')

/**
 * `||` and not `??`, so that an empty name also gives way to the service's.
 */
export const placeOf = ({ incidente, field_service_ticket }: Report): string =>
  incidente?.nombre_fantasia || field_service_ticket?.servicio?.nombre || ''

/**
 * The kind is searched by its label, the word that the cards show, not by its stored code.
 */
export const searchedOf = ({ incidente, field_service_ticket, tipo_rendicion }: Report) => [
  incidente?.ticket_qpl_interno,
  incidente?.nombre_fantasia,
  field_service_ticket?.servicio?.nombre,
  tripKinds.label(tipo_rendicion),
]

/**
 * Must keep the order and number of the cells in reportCells; no type ties the two together.
 */
export const REPORT_HEADING = [
  'Fecha',
  'Tipo Rendición',
  'Transporte',
  'Ticket',
  'Comercio/Servicio',
  'Visita',
  'Kilómetros',
  'Monto',
  'Estado',
]

/**
 * Missing kilometres or amounts are written as 0, while a missing kind or transport keeps its
 * empty value.
 */
export const reportCells = (report: Report): Cell[] => [
  formatFechaHora(report.created_at),
  report.tipo_rendicion && tripKinds.label(report.tipo_rendicion),
  report.tipo_transporte && transportLabel(report.tipo_transporte),
  referenceOf(report),
  placeOf(report),
  report.numero_visita,
  report.kilometros || 0,
  report.valor_total || 0,
  STANDINGS[standingOf(report)],
]
