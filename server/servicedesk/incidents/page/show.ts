/*
 * Serves the page of one incident. The route looks the incident up once and closes over it: its
 * own data, the related shops and the field tasks are handed to `page` as functions, so that their
 * work is not done in the handler itself, while the note types go along as a plain value. Besides
 * the incident's fields, the page gets the records that belong to it, joined from the merchant,
 * staff, serial, clock, task and attachment modules. The code here only reads.
 */
import { isClosed } from '@/servicedesk/model/stateChange'
import type { Saved } from '../../../core/records'
import { page } from '../../../core/replies'
import { get } from '../../../core/routes'
import { personOf, technicians } from '../../../core/staff'
import { contactsOf, merchantOf, merchants } from '../../merchants/records'
import { MAY } from '../../permissions'
import { inventorySerials } from '../../serials/inventory'
import { slaOf } from '../../sla/clocks'
import { fieldTasks } from '../../tasks/fieldTasks'
import { agents } from '../agents'
import { type Incident, incidents } from '../records'
import { attachments } from './attachments'
import { historyOf } from './notes'

const NOTE_TYPES = {
  llamar_antes_asistir: 'Llamar antes de asistir',
  horario_especial: 'Horario especial',
  otro: 'Otro',
}

/** So many entries of the history come with the incident; its card asks for the others. */
const FIRST_PAGE = 50

/**
 * `cambios` and `multimedia` are named only to keep them out of the rest spread, so neither goes
 * to the browser. A field added to the incident later is sent unless it is taken out here as well.
 */
function shown({ cambios: _, multimedia: __, ...incident }: Saved<Incident>) {
  const merchant = merchantOf(incident)
  // The whole history is read because the count needs it: of 120 entries the page gets 50 and an
  // `actividades_count` of 120.
  const history = historyOf(incident)
  return {
    ...incident,
    agente: personOf(incident.agente_id),
    tecnico_qpl: personOf(incident.tecnico_qpl_id),
    comercio: merchant && { ...merchant, contactos: contactsOf(merchant) },
    actividades: history.slice(0, FIRST_PAGE),
    actividades_count: history.length,
    inventario_series: inventorySerials.where({ id_incidente: incident.id }),
    sla: slaOf(incident),
    adjuntos: attachments.where({ qpl_incidente_id: incident.id }),
  }
}

/** The other shops of the same owner, each with the incident that matters most: an open one, else the latest. */
function relatedMerchants(incident: Incident) {
  const merchant = merchantOf(incident)
  // Without this stop, a merchant with no `rut` would count as related to the others that have
  // none.
  if (!merchant?.rut) return []
  return merchants
    .where(({ rut, id }) => rut === merchant.rut && id !== merchant.id)
    .map(({ id, nombre_fantasia, razon_social, codigo_comercio, comuna }) => {
      const theirs = incidents.where({ codigo_comercio })
      // Both lookups take the last match in the collection's order. Of [open A, closed B, closed
      // C] the open A is chosen, of [closed B, closed C] it is C, and a shop with no incidents
      // gets false and nulls below.
      const one = theirs.findLast(incident => !isClosed(incident)) ?? theirs.at(-1)
      return {
        ...{ id, nombre_fantasia, razon_social, codigo_comercio, comuna },
        tiene_incidente: Boolean(one),
        incidente_id: one?.id ?? null,
        incidente_numero: one?.incidente ?? null,
        incidente_estado: one?.estado ?? null,
      }
    })
}

/** Those who take charge of incidents, and those who go out to merchants. */
function staff() {
  const atDesks = new Map(agents().map(agent => [agent.id, agent]))
  const outside = new Map(technicians().map(technician => [technician.id, technician]))
  // Keyed by id, so somebody in both groups appears once. The later entry wins, which means the
  // desk's record is kept, and the two flags still tell of both roles.
  return [...new Map([...outside, ...atDesks]).values()]
    .map(person => ({ ...person, es_agente: atDesks.has(person.id), es_tecnico: outside.has(person.id) }))
    .sort((a, b) => a.name.localeCompare(b.name, 'es'))
}

export default get(
  'qpl.incidentes.show',
  { path: '/qpl/incidentes/{incidente}', permission: MAY.seeIncidents },
  ({ params }) => {
    const incident = incidents.findOrFail(params.incidente)
    return page('servicedesk/incidents/page/IncidenteShow', {
      incidente: () => shown(incident),
      nombreEmpresaCliente: 'Pavrel',
      comerciosAsociados: () => relatedMerchants(incident),
      agentes: staff,
      tiposNotasPredefinidas: NOTE_TYPES,
      tareasTerreno: () => fieldTasks.where({ qpl_incidente_id: incident.id }),
    })
  },
)
