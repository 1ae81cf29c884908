/*
 * Registers and removes the numbers that the acquirer gives to an incident. The list `numeros_qpl`
 * holds them in order of registration, and `ticket_qpl_interno` repeats the last of them, so both
 * fields are written in the same update. Both routes record what they did in the incident's
 * history, but only a registration is announced.
 */
import type { AcquirerNumber } from '@/servicedesk/model/incident'
import { nowIso } from '../../../core/clock'
import { invalid, notFound } from '../../../core/refusals'
import { back } from '../../../core/replies'
import { del, post } from '../../../core/routes'
import type { StaffUser } from '../../../core/staff'
import { fold } from '../../../core/text'
import { max, required, validate } from '../../../core/validation'
import { MAY } from '../../permissions'
import { recordActivity } from '../activities'
import { announce } from '../announce'
import { type Incident, incidents } from '../records'

/** The incident that has this number of the acquirer's. */
const holderOf = (numero_qpl: string) =>
  incidents.first(({ numeros_qpl }) =>
    Boolean(numeros_qpl?.some(one => fold(one.numero_qpl) === fold(numero_qpl))),
  )

/** `origen`: "manual", "importacion", or what the server did by itself. The newest number is the one in use. */
export function registerNumber(
  incident: Incident,
  author: Pick<StaffUser, 'id' | 'nombre' | 'apellido'>,
  numero_qpl: string,
  origen: string,
): Incident {
  // Duplicates aren't looked for here: a caller that must not register a number twice has to check
  // before, as the route below does.
  const { nombre, apellido } = author
  const known = incident.numeros_qpl ?? []
  // One above the highest id in the list; the 0 makes the first one 1 when the list is empty. With
  // 1 and 3 the next is 4. An id can come back: after the removal of 2 from 1 and 2, the next is 2
  // again.
  const number: AcquirerNumber = {
    id: Math.max(0, ...known.map(({ id }) => id)) + 1,
    numero_qpl,
    origen,
    usuario: { nombre, apellido },
    created_at: nowIso(),
  }
  const changed = incidents.update(incident.id, {
    numeros_qpl: [...known, number],
    ticket_qpl_interno: numero_qpl,
  })
  recordActivity(incident, author, 'numero_qpl', `Número QPL ${numero_qpl} registrado`)
  announce(incident, '.ticket.qpl.registrado', {
    incidente_numero: incident.incidente,
    ticket_qpl: numero_qpl,
  })
  return changed
}

const MAY_EDIT = { permission: MAY.editIncidents }

export default [
  post(
    'qpl.incidentes.registrar-ticket-qpl',
    { path: '/qpl/incidentes/{incidente}/registrar-ticket-qpl', ...MAY_EDIT },
    ({ params, user }) => {
      const incident = incidents.findOrFail(params.incidente)
      const { ticket_qpl_interno } = validate(
        { ticket_qpl_interno: [required, max(50)] },
        { labels: { ticket_qpl_interno: 'N° QPL' } },
      )
      // The search covers this incident too, so a number it already has is refused as well.
      // Numbers are compared after `fold`, not letter by letter.
      const holder = holderOf(ticket_qpl_interno)
      if (holder) {
        throw invalid({ ticket_qpl_interno: `Este número ya está registrado en ${holder.incidente}.` })
      }
      registerNumber(incident, user, ticket_qpl_interno, 'manual')
      return back().with({ success: 'Número QPL registrado.' })
    },
  ),

  del(
    'qpl.incidentes.eliminar-numero-qpl',
    { path: '/qpl/incidentes/{incidente}/numeros-qpl/{qplNumero}', ...MAY_EDIT },
    ({ params, user }) => {
      const incident = incidents.findOrFail(params.incidente)
      // The id comes from the address as text. Something that isn't a number becomes NaN, which
      // equals no id, and ends as not found, as does an incident without a list.
      const number = incident.numeros_qpl?.find(({ id }) => id === Number(params.qplNumero))
      if (!number) throw notFound()
      const numeros_qpl = incident.numeros_qpl!.filter(other => other !== number)
      // The last number that remains comes into use. Of A and B, removing B brings A back,
      // removing A leaves B in use, and without any left the field becomes null.
      incidents.update(incident.id, {
        numeros_qpl,
        ticket_qpl_interno: numeros_qpl.at(-1)?.numero_qpl ?? null,
      })
      recordActivity(incident, user, 'numero_qpl', `Número QPL ${number.numero_qpl} eliminado`)
      return back().with({ success: 'Número QPL eliminado.' })
    },
  ),
]
