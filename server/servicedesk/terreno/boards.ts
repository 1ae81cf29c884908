/*
 * Answers the shared ticket addresses for incidents and takes orders for a workbook of them. The
 * board and the export both choose their incidents with fieldIncidents, one from the query and the
 * other from the sent input. The board answers at once, whereas the export only queues the ids,
 * and handOver delivers the file later.
 */
import { counted } from '@/lib/format'
import { nowIso } from '../../core/clock'
import { due } from '../../core/due'
import type { Fields } from '../../core/fields'
import { paginated, sentFilters } from '../../core/lists'
import { page } from '../../core/replies'
import { post } from '../../core/routes'
import { technicians } from '../../core/staff'
import { handOver } from '../exports/laterWorkbook'
import { chosenIncidents, fieldWorkbook } from '../exports/workbooks'
import { MAY } from '../permissions'
import { boardRow, fieldIncidents, fieldPlaces, USUAL_ORDER } from './fieldIncidents'
import { answerTickets } from './sharedAddresses'
import { showTicket } from './ticketPage'

/** The kanban and the calendar show everything at once. */
const hasPages = ({ view_mode }: Fields) => !['kanban', 'calendario'].includes(String(view_mode))

answerTickets('incidents', {
  permission: MAY.followField,
  index: ({ query }) =>
    page('servicedesk/terreno/TicketsIndex', {
      tickets: () => {
        const rows = fieldIncidents(query)
        if (!hasPages(query)) return { data: rows.map(boardRow) }
        const { data, meta } = paginated(rows)
        return { data: data.map(boardRow), meta }
      },
      // Later spreads win, so whatever was sent replaces the usual order and the 15 per page. On
      // boards without pages the false adds nothing.
      filters: () => ({ ...(hasPages(query) && { per_page: 15 }), ...USUAL_ORDER, ...sentFilters() }),
      tecnicos: technicians,
      ...fieldPlaces(),
    }),
  show: showTicket,
})

type Order = { ids: number[]; usuario_id: number }

/**
 * An order carries ids rather than rows: the choice is fixed when it is placed, and the incidents
 * are looked up when it runs.
 */
const orders = due<Order>('qpl.terreno.exportacion', ({ ids, usuario_id }) =>
  handOver({ usuario_id, name: 'terreno', count: ids.length }, () => fieldWorkbook(chosenIncidents(ids))),
)

export default post('qpl.terreno.tickets.exportar', { permission: MAY.followField }, ({ user, input }) => {
  const ids = fieldIncidents(input).map(({ id }) => id)
  // An empty choice is answered right away, and no order is placed.
  if (!ids.length) return { success: false, message: 'No hay tickets con estos filtros.' }
  orders.at(nowIso(), { ids, usuario_id: user.id })
  const what = counted(ids.length, 'ticket')
  return { success: true, message: `Preparando ${what}. Recibirás una notificación cuando esté lista.` }
})
