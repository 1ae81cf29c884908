import { invalid } from '../../core/refusals'
import { back } from '../../core/replies'
import { post } from '../../core/routes'
import { incidents } from '../incidents/records'
import { providerTickets } from '../tickets/records'
import { FOLLOWS, followedIncident, PANEL } from '../visit/steps'
import { makeReceipt, send } from './receipts'

const permission = [PANEL, FOLLOWS]

export default [
  post('qpl.mi-panel.regenerar-cue', { path: '{incidente}', permission }, ({ user, params }) => {
    const incident = followedIncident(user, params.incidente)
    const { visitas } = incident.historial_visitas
    const handover = incident.cues[0] ?? visitas.findLast(({ resultado }) => resultado === 'exitoso')
    if (!handover) throw invalid({ error: 'Este incidente no tiene un retiro que certificar.' })
    incidents.update(incident.id, { cues: [makeReceipt(incident, handover), ...incident.cues.slice(1)] })
    return back()
  }),

  post('qpl.mi-panel.reenviar-cue', { path: '{incidente}/{visita}', permission }, ({ user, params }) => {
    // Whoever did the pick-up for a provider has a receipt to send, too.
    const ticket = providerTickets.first({ qpl_incidente_id: Number(params.incidente), tecnico_id: user.id })
    const incident = ticket
      ? incidents.findOrFail(params.incidente)
      : followedIncident(user, params.incidente)
    const receipt =
      incident.cues.find(({ numero_visita }) => numero_visita === Number(params.visita)) ?? incident.cues[0]
    if (!receipt) throw invalid({ error: 'Este incidente no tiene un comprobante que enviar.' })
    const contact = receipt.entrega?.contacto || incident.telefono_validado
    if (!contact) throw invalid({ error: 'No hay un contacto a quien enviar el comprobante.' })
    const sent = send(receipt, contact, incident)
    incidents.update(incident.id, { cues: incident.cues.map(cue => (cue === receipt ? sent : cue)) })
    return back()
  }),
]
