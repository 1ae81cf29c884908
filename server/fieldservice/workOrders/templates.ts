/*
 * Keeps the work order templates of each service and serves the routes that list, design, copy,
 * switch and remove them. Requests pass through serviceAt or templateAt, which tie the company,
 * service and template of the path together before anything is read or changed. sentTemplate
 * checks what the designer sends, both for new templates and for edits. Printing asks
 * templateInUse, which copes with a service that has no default.
 */
import { isRecord, type OtTemplateRecord, rowsOf } from '@/fieldservice/workOrders/template'
import type { Visit } from '../../core/context'
import { collection } from '../../core/records'
import { invalid, notFound } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, patch, post, put } from '../../core/routes'
import { storeFile } from '../../core/storage'
import { image, max, oneOf, record, required, validate, wantedState } from '../../core/validation'
import { ownCompany } from '../ownCompany'
import { MAY } from '../permissions'
import { dynamicFields, fieldTickets, services, ticketTypes } from '../records'

/** Every service prints work orders of its own. */
export const otTemplates = collection<OtTemplateRecord & { servicio_id: number }>('fs_plantillas_ot', {
  defaults: { activo: true, es_default: false },
})

// Templates go with their service, since their routes and templateInUse reach them only through
// it. Other kinds of save are ignored.
services.whenSaved(({ action, record: { id } }) => {
  if (action !== 'removed') return
  for (const template of otTemplates.where({ servicio_id: id })) otTemplates.remove(template.id)
})

/** What the tickets of a service are printed by: its own choice, else any template in use. */
export function templateInUse(servicio_id: number) {
  // Inactive templates are left out before the default is looked for. If the default is switched
  // off, the first active one is used; with none active the result is undefined, and the caller
  // must handle that.
  const active = otTemplates.where({ servicio_id, activo: true })
  return active.find(({ es_default }) => es_default) ?? active[0]
}

const PATH = '/fieldservice/{empresa}/servicios/{servicio}/plantillas-ot'
const ONE = `${PATH}/{plantilla}`
/** Characters; the largest templates have a tenth of it. */
const MOST = 500_000

type Asked = Pick<Visit, 'params'>

/**
 * Checks the company before looking up the service, so every handler that goes through here has
 * both checks done.
 */
function serviceAt(visit: Asked) {
  ownCompany(visit)
  return services.findOrFail(visit.params.servicio)
}

function templateAt(visit: Asked) {
  const { id } = serviceAt(visit)
  const template = otTemplates.findOrFail(visit.params.plantilla)
  // Ids are unique over all services, so a template can exist and still not belong to the one in
  // the path. It is then answered as not found.
  if (template.servicio_id !== id) throw notFound()
  return template
}

/**
 * With present given, validation also gets the stored template, as an edit does; without it the
 * template is a new one.
 */
function sentTemplate(present?: OtTemplateRecord) {
  const rules = { nombre: [required, max(150)], configuracion: [required, record] }
  const { nombre, configuracion } = validate(rules, { record: present })
  // Measured on the serialised text, so nested blocks and long texts count as well.
  if (JSON.stringify(configuracion).length > MOST) {
    throw invalid({ configuracion: 'La plantilla es demasiado grande.' })
  }
  // The rules above ask only for a record; the list of blocks has to be checked here. An empty
  // list passes this check.
  if (!isRecord(configuracion) || !Array.isArray(configuracion.bloques)) {
    throw invalid({ configuracion: 'La plantilla no tiene una lista de bloques.' })
  }
  // Only bloques goes through rowsOf; the other keys of the configuration are stored as sent.
  return { nombre, configuracion: { ...configuracion, bloques: rowsOf(configuracion.bloques) } } as Pick<
    OtTemplateRecord,
    'nombre' | 'configuracion'
  >
}

/**
 * Serves both the empty editor, with plantilla null, and that of an existing template.
 */
function designer(visit: Asked, plantilla: OtTemplateRecord | null) {
  const { id, nombre } = serviceAt(visit)
  // Dynamic fields hang on ticket types, not on services, so the service's types are collected
  // first to find its fields.
  const types = ticketTypes.where({ servicio_id: id }).map(type => type.id)
  return page('fieldservice/workOrders/PlantillaOtEditor', {
    servicio: { id, nombre },
    plantilla,
    camposDinamicos: dynamicFields
      .where(({ tipo_ticket_id }) => types.includes(tipo_ticket_id))
      .sort((one, other) => one.orden - other.orden),
    ticketEjemplo: newestTicket(id),
  })
}

/** Visited ones have more to print. */
function newestTicket(servicio_id: number): number | null {
  const tickets = fieldTickets.where({ servicio_id })
  const visited = tickets.filter(({ historial_visitas }) => historial_visitas.length > 0)
  // The last visited ticket in the collection's order wins, even over a later one without visits.
  // A service without tickets gives null.
  return (visited.at(-1) ?? tickets.at(-1))?.id ?? null
}

export default [
  get(
    'fieldservice.plantillas-ot.index',
    { path: PATH, permission: [MAY.seeSettings, MAY.designOrders] },
    visit => ({
      plantillas: otTemplates.where({ servicio_id: serviceAt(visit).id }),
    }),
  ),
  get('fieldservice.plantillas-ot.create', { path: `${PATH}/create`, permission: MAY.designOrders }, visit =>
    designer(visit, null),
  ),
  get('fieldservice.plantillas-ot.edit', { path: `${ONE}/edit`, permission: MAY.designOrders }, visit =>
    designer(visit, templateAt(visit)),
  ),

  post('fieldservice.plantillas-ot.store', { path: PATH, permission: MAY.designOrders }, visit => {
    const { id: servicio_id } = serviceAt(visit)
    // Counted before the new record exists, and inactive templates count too: the first template
    // of a service becomes its default, a second doesn't.
    const isFirst = otTemplates.count({ servicio_id }) === 0
    return {
      plantilla: otTemplates.create({ ...sentTemplate(), servicio_id, es_default: isFirst, activo: true }),
    }
  }),
  put('fieldservice.plantillas-ot.update', { path: ONE, permission: MAY.designOrders }, visit => {
    const present = templateAt(visit)
    return { plantilla: otTemplates.update(present.id, sentTemplate(present)) }
  }),
  post(
    'fieldservice.plantillas-ot.logo',
    { path: `${PATH}/logo`, permission: MAY.designOrders },
    async visit => {
      // Called for its checks alone; the service itself isn't needed to store a picture.
      serviceAt(visit)
      const { logo } = validate({ logo: [required, image, max(2048)] })
      return { path: await storeFile(logo, 'plantillas-ot') }
    },
  ),

  patch(
    'fieldservice.plantillas-ot.toggle-estado',
    { path: `${ONE}/estado`, permission: MAY.designOrders },
    visit => {
      // The rest keeps the flags, so template[campo] reads the present value of the one being
      // switched.
      const { id, servicio_id, ...template } = templateAt(visit)
      const { campo } = validate({ campo: [required, oneOf('activo', 'es_default')] })
      const plantilla = otTemplates.update(id, { [campo]: wantedState('valor', template[campo]) })
      // A service prints by one template only.
      if (plantilla.es_default && campo === 'es_default') {
        // Runs only when a default was switched on. Switching one off leaves the service with no
        // default, and templateInUse then takes the first active template.
        for (const other of otTemplates.where({ servicio_id, es_default: true }))
          if (other.id !== id) otTemplates.update(other.id, { es_default: false })
      }
      return { plantilla }
    },
  ),
  post(
    'fieldservice.plantillas-ot.duplicate',
    { path: `${ONE}/duplicar`, permission: MAY.designOrders },
    visit => {
      // Cutting the name at 140 leaves room for the 8 characters of the suffix: 148 at most,
      // within the 150 that sentTemplate allows. A copy is never the default, so what the service
      // prints by doesn't change.
      const { nombre, configuracion, servicio_id } = templateAt(visit)
      otTemplates.create({
        nombre: `${nombre.slice(0, 140)} (copia)`,
        configuracion,
        servicio_id,
        activo: true,
        es_default: false,
      })
      return back().with({ success: 'Plantilla duplicada.' })
    },
  ),
  del('fieldservice.plantillas-ot.destroy', { path: ONE, permission: MAY.designOrders }, visit => {
    // No other template is made default here; templateInUse falls back to one that is active.
    otTemplates.remove(templateAt(visit).id)
    return back().with({ success: 'Plantilla eliminada.' })
  }),
]
