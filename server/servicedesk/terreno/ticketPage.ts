/*
 * Gathers everything the page of one ticket needs and answers the address that judges a single
 * serial for a merchant. The page joins the incident with its technician, the serials still
 * expected, contacts, activities and media, and tells the client whether the user may edit
 * serials.
 */
import type { Visit } from '../../core/context'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { permissionsOf, personOf } from '../../core/staff'
import { activities } from '../incidents/activities'
import { type Incident, incidents, shownIncident } from '../incidents/records'
import { contactsOf } from '../merchants/records'
import { MAY } from '../permissions'
import { judge, terminalSerials } from '../serials/serials'
import { expectedSerials } from './expectedSerials'

/**
 * Visits store serials as plain text; the page gets each with its model, and without the visit's
 * firmas. The spread comes first so that the reshaped visits replace those of shownIncident.
 */
function shown(incident: Incident) {
  // Models are looked up by trimmed capitals, so ' ab-1' finds AB-1; an unknown serial gets an
  // undefined model.
  const models = new Map(
    terminalSerials
      .where({ codigo_comercio: incident.codigo_comercio })
      .map(({ serie, modelo }) => [serie, modelo]),
  )
  return {
    ...shownIncident(incident),
    tecnico_qpl: personOf(incident.tecnico_qpl_id),
    historial_visitas: {
      visitas: incident.historial_visitas.visitas.map(({ firmas: _, series = [], ...visit }) => ({
        ...visit,
        series: series.map(serie => ({ serie, modelo: models.get(serie.trim().toUpperCase()) })),
      })),
    },
  }
}

export function showTicket({ user, params }: Visit) {
  const incident = incidents.findOrFail(params.ticket)
  // Of the activities only the last fifty go out, in reverse, so the latest recorded stands on
  // top.
  return page('servicedesk/terreno/ticket/TicketShow', {
    incidente: shown(incident),
    cambios: incident.cambios,
    seriesARetirar: expectedSerials(incident).map(({ id, serie, modelo }) => ({ id, serie, modelo })),
    contactosComercio: contactsOf(incident),
    actividadesIncidente: activities.where({ qpl_incidente_id: incident.id }).slice(-50).reverse(),
    multimediaWhatsApp: incident.multimedia,
    canEditSeries: permissionsOf(user).includes(MAY.editEquipment),
  })
}

export default get(
  'qpl.terreno.api.validar-serie',
  { path: '/qpl/terreno/api/validar-serie', permission: MAY.followField },
  ({ query }) => judge(String(query.serie ?? ''), String(query.codigo_comercio ?? '')),
)
