import type { ClosingMode } from '@/fieldservice/model/fieldVisit'
import { canBeClosed, isFinished } from '@/fieldservice/model/tickets'
import type { FieldServiceVisitRecord } from '@/fieldservice/model/visits'
import { fullName } from '@/lib/people'
import type { Visit } from '../../core/context'
import { madeAt } from '../../core/madeAt'
import { sentPosition } from '../../core/position'
import type { Saved } from '../../core/records'
import { forbidden, refused } from '../../core/refusals'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { users } from '../../core/staff'
import { storeFile } from '../../core/storage'
import { savedSignatures } from '../../servicedesk/visit/savedSignatures'
import { COORDINATOR, leaveForm, PANEL, ticketAt } from '../addresses'
import { EDITS, WORKS } from '../permissions'
import { changeFieldTicket, type FieldTicket, shownTicket } from '../records'
import { type Closing, readClosing } from './readClosing'
import { issueReceipt } from './receipts'

type Desk = {
  mode: ClosingMode
  /** The ticket, for whoever may close it. */
  find: (visit: Visit) => Saved<FieldTicket>
  isOpen: (ticket: FieldTicket) => boolean
  form: string
  show: string
}

const AT_DESK: Desk = {
  mode: 'coordinador',
  find: ticketAt,
  isOpen: canBeClosed,
  form: 'fieldservice.coordinador.cerrar-ticket',
  show: 'fieldservice.coordinador.tickets.show',
}

const ON_SITE: Desk = {
  mode: 'tecnico',
  find: visit => {
    const ticket = ticketAt(visit)
    if (ticket.tecnico_id === visit.user.id) return ticket
    throw forbidden(`El ticket ${ticket.numero_ticket} está asignado a otro técnico.`)
  },
  isOpen: ticket => !isFinished(ticket),
  form: 'fieldservice.tecnico.cerrar-ticket',
  show: 'fieldservice.tecnico.ver-ticket',
}

const showForm =
  ({ mode, find }: Desk) =>
  (visit: Visit) =>
    page('fieldservice/closing/CerrarTicket', {
      ticket: shownTicket(find(visit)),
      modo: mode,
      firmaUsuario: savedSignatures.find(visit.user.id)?.url ?? null,
    })

const STATE_AFTER = { exitoso: 'resuelto_exitoso', sin_exito: 'resuelto_sin_exito', en_espera: 'en_espera' }
const DONE = {
  exitoso: 'cerrado con éxito',
  sin_exito: 'cerrado sin éxito',
  en_espera: 'en espera: podrás volver a visitarlo',
}

const closeFrom = (desk: Desk) => async (visit: Visit) => {
  const openTicket = () => {
    const ticket = desk.find(visit)
    if (desk.isOpen(ticket)) return ticket
    throw refused(`El ticket ${ticket.numero_ticket} ya está cerrado.`)
  }
  openTicket()
  const closing = await readClosing()
  const files = await storeAll(closing)

  // Another request may have closed the visit while the photos were written.
  const ticket = openTicket()
  const ended = visitOf(visit, ticket, closing, files)
  const cue = closing.result === 'exitoso' ? issueReceipt(ticket, ended) : undefined
  changeFieldTicket(
    visit.user,
    ticket,
    {
      estado: STATE_AFTER[closing.result],
      historial_visitas: [...ticket.historial_visitas, { ...ended, ...(cue && { cue }) }],
      ...(cue && { cue }),
      ...(closing.result !== 'en_espera' && { fecha_cierre: ended.fecha_cierre }),
    },
    {
      accion: closing.result === 'en_espera' ? 'ticket_en_espera' : 'ticket_cerrado',
      descripcion: `Visita ${ended.numero_visita}: ${closing.reason ?? closing.notes ?? 'trabajo realizado'}`,
    },
  )
  return leaveForm(desk.form, desk.show, ticket).with({
    success: `Ticket ${ticket.numero_ticket} ${DONE[closing.result]}`,
  })
}

async function storeAll({ photos, signatures }: Closing) {
  const stored = (file: File | undefined) => (file ? storeFile(file, 'visitas') : null)
  return {
    fotos: await Promise.all(photos.map(photo => storeFile(photo, 'visitas'))),
    firmas: {
      firma_entrega: await stored(signatures.firma_entrega),
      firma_tecnico: await stored(signatures.firma_tecnico),
    },
  }
}

function visitOf(
  visit: Visit,
  { historial_visitas, tecnico_id }: FieldTicket,
  { result, reason, notes, devices, pickupAddress, person }: Closing,
  files: Pick<FieldServiceVisitRecord, 'fotos' | 'firmas'>,
): FieldServiceVisitRecord {
  // A coordinator writes down the visit of somebody else.
  const visitor = users.find(tecnico_id) ?? visit.user
  return {
    numero_visita: historial_visitas.length + 1,
    resultado: result,
    fecha_cierre: madeAt(visit),
    ...sentPosition(),
    tecnico_datos: { id: visitor.id, nombre: fullName(visitor) },
    series: devices,
    direccion_retiro: pickupAddress,
    nombre_entrega: person.nombre,
    contacto_entrega: person.contacto,
    tipo_contacto: person.tipo,
    motivo_cierre: reason,
    observaciones: notes,
    ...files,
  }
}

export default [
  get(AT_DESK.form, { path: `${COORDINATOR}/tickets/{ticket}/cerrar`, permission: EDITS }, showForm(AT_DESK)),
  post(
    'fieldservice.coordinador.cerrar',
    { path: `${COORDINATOR}/tickets/{ticket}/cerrar`, permission: EDITS },
    closeFrom(AT_DESK),
  ),
  get(ON_SITE.form, { path: `${PANEL}/tickets/{ticket}/cerrar`, permission: WORKS }, showForm(ON_SITE)),
  post(
    'fieldservice.tecnico.cerrar-ticket.submit',
    { path: `${PANEL}/tickets/{ticket}/cerrar`, permission: WORKS },
    closeFrom(ON_SITE),
  ),
]
