/*
 * Fills the demo with one technician's day of three tickets and two expense reports for the trips
 * of a single visit, to ticket 10.
 */
import { inDays } from '../../core/clock'
import { expenseReports } from '../../servicedesk/expenses/reports'
import { dayEntries } from './dayQueue'

const MATIAS = 5

/** What he put aside for today, of which one visit is done, and what its trips cost. */
export default function demo() {
  // Created without orden, so they appear in the order of this list.
  for (const ticket_id of [2, 5, 10]) dayEntries.create({ tecnico_id: MATIAS, ticket_id })
  const trip = {
    user_id: MATIAS,
    field_service_ticket_id: 10,
    numero_visita: 1,
    pagado: false,
    created_at: inDays(-1),
  }
  expenseReports.create({
    ...trip,
    id: 101,
    tipo_rendicion: 'atencion',
    tipo_transporte: 'auto',
    direccion_inicio: 'Maipú 1200, Santiago',
    direccion_fin: 'Irarrázaval 3470, Ñuñoa',
    kilometros: 12.4,
    valor_total: 1860,
    estado: 'pendiente',
  })
  // A bus trip has no kilometres: its total is the fare, 770.
  expenseReports.create({
    ...trip,
    id: 102,
    tipo_rendicion: 'retorno',
    tipo_transporte: 'bus',
    monto_viaje: 770,
    valor_total: 770,
    estado: 'aprobado',
  })
}
