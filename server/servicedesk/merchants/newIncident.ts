/*
 * Offers the form for a new incident and stores what it sends. The form can start with a merchant
 * chosen by the code in the address; an unknown code just leaves the choice open.
 */
import { page, redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import { validate } from '../../core/validation'
import { agents } from '../incidents/agents'
import { MAY } from '../permissions'
import { numberFor, numberRules, openIncident, openingLabels, openingRules } from './openIncident'
import { knownMerchant, merchantOf, merchants } from './records'

export default [
  get('qpl.incidentes.create', { permission: MAY.createIncidents }, ({ query }) =>
    page('servicedesk/merchants/IncidenteCreate', {
      agentes: agents(),
      hay_comercios: merchants.count() > 0,
      comercioSeleccionado: merchantOf({ codigo_comercio: String(query.comercio ?? '') }) ?? null,
    }),
  ),

  post('qpl.incidentes.store', { permission: MAY.createIncidents }, ({ user }) => {
    const { codigo_comercio, ...opening } = validate(
      { codigo_comercio: knownMerchant, ...numberRules(), ...openingRules },
      { labels: { ...openingLabels, codigo_comercio: 'comercio' } },
    )
    // knownMerchant has already found this code in the same records, so the lookup can't come back
    // empty.
    const merchant = merchantOf({ codigo_comercio })!
    // numberFor keeps a typed number, except for the company that owns the platform, whose number
    // is generated whatever was sent.
    const incident = openIncident(merchant, { ...opening, incidente: numberFor(opening.incidente) }, user)
    return redirect('qpl.incidentes.show', { incidente: incident.id }).with({
      success: `Incidente ${incident.incidente} creado exitosamente.`,
    })
  }),
]
