/*
 * Sends WhatsApp templates to the contacts of incidents, at once for one incident or through a
 * queue for many, and reports how many each contact has had. Both ways validate the choice,
 * resolve it with `chosenTemplate`, leave out contacts at the limit and end in `sendTemplate`,
 * whose records feed the counters. The bulk route only queues ids; when an entry falls due, the
 * queue looks everything up and tests the limit again.
 */
import { counted } from '@/lib/format'
import { isAtLimit, TEMPLATE_LIMIT } from '@/servicedesk/model/templateSends'
import { chosenOf } from '../../../core/chosen'
import { nowIso } from '../../../core/clock'
import { due } from '../../../core/due'
import { refused } from '../../../core/refusals'
import { get, post } from '../../../core/routes'
import { users } from '../../../core/staff'
import { integer, list, max, optional, required, validate } from '../../../core/validation'
import { officialNumbers, templates } from '../../../messaging/templates'
import { contactsOf, merchantContacts } from '../../merchants/records'
import { MAY } from '../../permissions'
import { incidents } from '../records'
import { countSends, type MerchantMessage, merchantMessages, sendsTo, sendTemplate } from './merchantMessages'

const MAY_SEND = { permission: MAY.seeIncidents }
const PREFIX = 'qpl.incidentes.whatsapp-oficial'
const BASE = '/qpl/incidentes/{incidenteId}'

const CHOICE = {
  template_name: [required, max(512)],
  language_code: [required, max(20)],
  phone_number_id: [optional, max(100)],
} as const

type Choice = { template_name: string; language_code: string; phone_number_id?: string | null }

/** Templates belong to a number; without one the company's own stand for all. */
function chosenTemplate({ template_name, language_code, phone_number_id }: Choice) {
  // An empty or null number skips this check and is also left out of the search below, which then
  // takes the first template with that name and language.
  if (phone_number_id && !officialNumbers.first({ phone_number_id })) {
    throw refused('El número de WhatsApp ya no existe.')
  }
  const template = templates.first({
    name: template_name,
    language: language_code,
    ...(phone_number_id && { phone_number_id }),
  })
  if (!template) throw refused('El template ya no existe.')
  // These requests carry no values for placeholders, so a template with variables could not be
  // filled in.
  if (template.variables.length) throw refused('Este template necesita datos que aquí no se pueden indicar.')
  return template
}

const MOST = `${TEMPLATE_LIMIT} templates`
const LIMIT = `Este contacto ha alcanzado el límite de ${MOST}`

/** Whom another template can reach among an incident's people, and why not the others. */
function reachableOf(id: number, contactos: number[]) {
  // If the incident is gone, `people` is empty and every contact asked for ends up among the
  // reasons instead of raising an error.
  const incident = incidents.find(id)
  const people = incident ? contactsOf(incident) : []
  const ready: number[] = []
  const reasons: string[] = []
  // The set drops repeated ids, so a contact listed twice for an incident is queued once.
  for (const contacto of new Set(contactos)) {
    const person = people.find(one => one.id === contacto)
    if (!incident || !person) reasons.push('Un contacto ya no existe')
    else if (isAtLimit(sendsTo(incident, person))) reasons.push(`${person.contacto} ya recibió ${MOST}`)
    else ready.push(contacto)
  }
  return { ready, reasons }
}

/**
 * Holds ids only, so the sending works with the records as they are when it runs, not as they were
 * when it was queued.
 */
type Queued = { autor: number; incidente: number; contacto: number; template: number }

/** What a bulk send left waiting. By then the contact, the incident or the author may be gone. */
const queue = due<Queued>('qpl.whatsapp-masivo', ({ autor, incidente, contacto, template: id }) => {
  // Time has passed since the request, and other sends may have used up the limit meanwhile. An
  // entry that no longer qualifies is dropped without a message record.
  const author = users.find(autor)
  const incident = incidents.find(incidente)
  const contact = merchantContacts.find(contacto)
  const template = templates.find(id)
  if (!author || !incident || !contact || !template || isAtLimit(sendsTo(incident, contact))) return
  sendTemplate(author, incident, contact, template)
})

export default [
  get(
    'qpl.incidentes.contactos.whatsapp-stats',
    { path: `${BASE}/contactos/{contactoId}/whatsapp-stats`, ...MAY_SEND },
    ({ params }) =>
      sendsTo(incidents.findOrFail(params.incidenteId), merchantContacts.findOrFail(params.contactoId)),
  ),

  // The contacts of many incidents with their counters: one question instead of hundreds.
  post(`${PREFIX}.contactos`, { path: '/qpl/incidentes/whatsapp-oficial/contactos', ...MAY_SEND }, () => {
    const { incidente_ids } = validate({
      incidente_ids: [required, list, max(200)],
      'incidente_ids.*': [integer],
    })
    const wanted = new Set(incidente_ids)
    // Groups the messages in one pass under incident and contact, for example `1000 5001`, so that
    // the counters below need no search of their own per contact.
    const sends = new Map<string, MerchantMessage[]>()
    // Messages without an incident have a null id, which is looked up as 0 and so matches no
    // ordinary incident.
    for (const message of merchantMessages.where(({ qpl_incidente_id }) =>
      wanted.has(qpl_incidente_id ?? 0),
    )) {
      const key = `${message.qpl_incidente_id} ${message.contacto_id}`
      sends.set(key, [...(sends.get(key) ?? []), message])
    }
    return {
      incidentes: incidente_ids.flatMap(id => {
        // An incident that no longer exists is left out of the answer; the others are still
        // returned.
        const incident = incidents.find(id)
        if (!incident) return []
        const { incidente, nombre_fantasia, codigo_comercio } = incident
        const contactos = contactsOf(incident).map(contact => ({
          ...contact,
          whatsapp_stats: countSends(sends.get(`${id} ${contact.id}`) ?? []),
        }))
        return { id, incidente, nombre_fantasia, codigo_comercio, contactos }
      }),
    }
  }),

  post(
    `${PREFIX}.enviar-template`,
    { path: `${BASE}/whatsapp-oficial/enviar-template`, ...MAY_SEND },
    visit => {
      const incident = incidents.findOrFail(visit.params.incidenteId)
      const { contactos, ...choice } = validate({
        ...CHOICE,
        contactos: [required, list, max(50)],
        'contactos.*': [integer],
      })
      // Resolved before the first send, so a bad choice refuses the whole request and nobody has
      // been written to.
      const template = chosenTemplate(choice)
      // Ids that are not among the incident's own people are dropped, and appear neither in
      // `detalles` nor in the two counters.
      const people = contactsOf(incident)
      // In the order in which they were sent: their place tells two people of one name apart.
      const detalles = [...new Set(contactos)]
        .flatMap(id => people.find(contact => contact.id === id) ?? [])
        .map(contact => {
          const { id, contacto } = contact
          // The limit is tested just before each send. A contact stopped here gets no message
          // record, unlike one whose send fails inside `sendTemplate`, so repeated tries do not
          // raise their counters.
          if (isAtLimit(sendsTo(incident, contact))) return { id, contacto, estado: 'fallido', error: LIMIT }
          const { estado, error } = sendTemplate(visit.user, incident, contact, template)
          return { id, contacto, estado, error }
        })
      const fallidos = detalles.filter(({ estado }) => estado === 'fallido').length
      return { exitosos: detalles.length - fallidos, fallidos, detalles }
    },
  ),

  post(
    `${PREFIX}.enviar-masivo`,
    { path: '/qpl/incidentes/whatsapp-oficial/enviar-masivo', ...MAY_SEND },
    ({ user }) => {
      const { incidentes, ...choice } = validate({
        ...CHOICE,
        incidentes: [required, list],
        'incidentes.*.incidente_id': [required, integer],
        'incidentes.*.contactos': [required, list],
        'incidentes.*.contactos.*': [integer],
      })
      const template = chosenTemplate(choice)
      const people = new Map(
        incidentes.map(({ incidente_id: id, contactos }) => [id, reachableOf(id, contactos)]),
      )
      // Used here for its report on incidents with a problem. Several reasons are joined into one
      // text, and an incident listed here may still have other contacts in `ready`.
      const { sin_cambios } = chosenOf(incidents, [...people.keys()], {
        name: ({ incidente }) => incidente,
        hindrance: ({ id }) => people.get(id)?.reasons.join(' · '),
      })
      // One queue entry per contact, so each message is checked and sent independently of the
      // rest.
      const waiting = [...people].flatMap(([incidente, { ready }]) =>
        ready.map((contacto): Queued => ({ autor: user.id, incidente, contacto, template: template.id })),
      )
      // If nobody can be reached the request is refused; if at least one can, it goes ahead and
      // the others are only reported.
      if (!waiting.length) throw refused('Ninguno de estos contactos puede recibir más templates.')
      // Due from this moment, but the sending is left to the queue, so the answer tells how many
      // were queued and not how many arrived.
      for (const send of waiting) queue.at(nowIso(), send)
      const total = waiting.length
      return {
        total_encolados: total,
        message: `✅ ${counted(total, 'mensaje encolado', 'mensajes encolados')} para envío`,
        sin_cambios,
      }
    },
  ),
]
