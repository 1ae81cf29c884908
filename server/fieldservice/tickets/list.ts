/*
 * Answers the coordinator's ticket list. All tickets pass through search, filters and sorting
 * first, then are cut to one page, and only the rows of that page are prepared for display. The
 * sent filters go back with them, next to the technicians and services to choose from.
 */
import { fullName } from '@/lib/people'
import { priorityWeight } from '@/lib/priorities'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { technicians, users } from '../../core/staff'
import { COORDINATOR, inOwnCompany } from '../addresses'
import { MAY } from '../permissions'
import { clients, type FieldTicket, fieldTickets, servicePoints, services, shownTicket } from '../records'
import { unassigned } from './unassigned'

/**
 * These three turn ids into the names people see. Search and sorting share them, so a column sorts
 * by the same text it is found by.
 */
const clientOf = ({ cliente_id }: FieldTicket) => clients.find(cliente_id)?.nombre
const pointOf = ({ punto_servicio_id }: FieldTicket) => servicePoints.find(punto_servicio_id)?.nombre
const technicianOf = ({ tecnico_id }: FieldTicket) => fullName(users.find(tecnico_id))

export default get(
  'fieldservice.coordinador.tickets',
  { path: `${COORDINATOR}/tickets`, permission: MAY.seeTickets },
  visit => {
    inOwnCompany(visit)
    // Made once per request and then asked for each ticket by the filter below.
    const isUnassigned = unassigned()
    const rows = filtered(fieldTickets.all(), {
      search: ['numero_ticket', 'titulo', 'equipo_serie', clientOf, pointOf, technicianOf],
      filters: [
        'estado',
        'prioridad',
        'servicio_id',
        {
          // Filter values are compared as text, so technician 5 matches '5'. 'ninguno' goes by
          // `isUnassigned` instead of an empty id, because a ticket still naming somebody who has
          // left also counts as having no technician.
          tecnico_id: (ticket, wanted) =>
            wanted === 'ninguno' ? isUnassigned(ticket) : String(ticket.tecnico_id) === wanted,
        },
      ],
      days: { fecha_agendada: ['desde', 'hasta'] },
      sort: '-created_at',
      sortable: {
        cliente: clientOf,
        tecnico: technicianOf,
        // Sorted by weight, as the alphabet would put the priorities in a meaningless order.
        prioridad: ({ prioridad }) => priorityWeight(prioridad),
      },
      fields: ['fecha_agendada', 'equipo_serie'],
    })
    const { data, meta } = paginated(rows)
    return page('fieldservice/tickets/TicketList', {
      // Their histories would weigh more than the rest of the list.
      tickets: {
        data: data.map(ticket => ({ ...shownTicket(ticket), historial: null, historial_visitas: null })),
        meta,
      },
      filters: sentFilters(),
      tecnicos: technicians(),
      servicios: services.all().map(({ id, nombre }) => ({ id, nombre })),
    })
  },
)
