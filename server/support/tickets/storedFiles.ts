/*
 * Serves one stored ticket file by its path, after finding its record and checking that the caller
 * is an agent of the ticket's company or the customer who asked.
 */
import { open } from '../../core/guards'
import { notFound } from '../../core/refusals'
import { get } from '../../core/routes'
import { permissionsOf } from '../../core/staff'
import { privateFile } from '../../core/uploads'
import { MAY } from '../permissions'
import { supportPortal } from '../portal/customers'
import { replies, ticketFiles, tickets } from './records'

/** Files of tickets open where all stored files do, but only for agents and for the customer who asked. */
export default get(
  'soporte.archivos.show',
  { guard: open, path: '/storage/soporte/{archivo}' },
  ({ user, session, params }) => {
    const stored = ticketFiles.everywhere.first({ ruta: `soporte/${params.archivo}` })
    if (!stored) throw notFound()
    const isAgent =
      user !== null &&
      permissionsOf(user).some(name => name === MAY.seeTickets || name === MAY.seeTicket) &&
      tickets.of(user.id_empresa_pertenece).find(stored.ticket_id) !== undefined
    const customer = supportPortal.guard.who(session)
    // A file of the ticket itself has no reply, so the last condition holds; one hanging on an
    // internal note fails it.
    const isCustomers =
      customer !== undefined &&
      tickets.everywhere.find(stored.ticket_id)?.usuario_cliente_id === customer.id &&
      !replies.everywhere.find(stored.respuesta_id)?.es_interno
    // The same answer as for an unknown file, so a refusal doesn't reveal that it exists.
    if (!isAgent && !isCustomers) throw notFound()
    return privateFile(stored.ruta, stored.nombre_original)
  },
)
