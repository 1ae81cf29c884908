/*
 * Two actions on an incident's receipts: making one anew, and sending one again. Both prefer the
 * receipt whose number the page posted and fall back on a choice of their own when it posted none.
 * Refusals are thrown before anything is written or sent.
 */
import { invalid } from '../../core/refusals'
import { back } from '../../core/replies'
import { post } from '../../core/routes'
import { optional, validate } from '../../core/validation'
import { type Incident, incidents, type Receipt } from '../incidents/records'
import { MAY } from '../permissions'
import { providerTickets } from '../tickets/records'
import { followedIncident } from '../visit/steps'
import { isFrom, makeReceipt, remakeReceipt, send } from './receipts'

const permission = [MAY.work, MAY.seeIncidents]

/** The receipt that the page showed. It may have been made anew meanwhile. */
function namedReceipt({ cues }: Incident): Receipt | undefined {
  // Remaking gives a receipt a new number, so an outdated page posts one that is no longer found.
  // That is refused, as falling back could act on a different receipt.
  const { numero_cue } = validate({ numero_cue: [optional] })
  if (!numero_cue) return undefined
  const receipt = cues.find(cue => cue.numero_cue === numero_cue)
  if (receipt) return receipt
  throw invalid({ error: 'Este comprobante ya no existe: se rehízo entretanto.' })
}

export default [
  post('qpl.mi-panel.regenerar-cue', { path: '{incidente}', permission }, ({ user, params }) => {
    const incident = followedIncident(user, params.incidente)
    const receipt = namedReceipt(incident) ?? incident.cues[0]
    if (receipt) {
      // This saves the new receipt in the old one's place and sends it if there is a contact, so
      // no update follows here.
      remakeReceipt(incident, receipt)
      return back()
    }
    const visit = incident.historial_visitas.visitas.findLast(({ resultado }) => resultado === 'exitoso')
    if (!visit) throw invalid({ error: 'Este incidente no tiene un retiro que certificar.' })
    // Reached only when `cues` is empty, so setting a list of one drops no other receipt.
    incidents.update(incident.id, { cues: [makeReceipt(incident, visit)] })
    return back()
  }),

  post('qpl.mi-panel.reenviar-cue', { path: '{incidente}/{visita}', permission }, ({ user, params }) => {
    // Whoever did the pick-up for a provider has a receipt to send, too.
    const ticket = providerTickets.first({ qpl_incidente_id: Number(params.incidente), tecnico_id: user.id })
    // A ticket of this user for this incident stands in for the check that `followedIncident`
    // makes.
    const incident = ticket
      ? incidents.findOrFail(params.incidente)
      : followedIncident(user, params.incidente)
    const ofTicket = ticket && incident.cues.find(isFrom({ ticket_id: ticket.id }))
    // The visit number comes last, and matches only receipts without a task or ticket: for visit
    // 2, a receipt of ticket 7 is passed over even if its `numero_visita` is 2.
    const receipt =
      namedReceipt(incident) ??
      ofTicket ??
      incident.cues.find(isFrom({ numero_visita: Number(params.visita) }))
    if (!receipt) throw invalid({ error: 'Esta visita no tiene un comprobante que enviar.' })
    const contact = receipt.entrega?.contacto || incident.telefono_validado
    if (!contact) throw invalid({ error: 'No hay un contacto a quien enviar el comprobante.' })
    const sent = send(receipt, contact, incident)
    // `send` returns a copy with the time of sending. Comparing by identity works because
    // `receipt` was taken from this same `cues` list.
    incidents.update(incident.id, { cues: incident.cues.map(cue => (cue === receipt ? sent : cue)) })
    return back()
  }),
]
