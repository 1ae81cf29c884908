/*
 * Writes WhatsApp messages to a merchant's contacts and gathers what was written and answered into
 * one history. The same three routes serve an incident and a merchant: each find turns the id in
 * the path into a Subject, and send and historyOf work from that alone. Messages leave by template
 * through the official number or as free text through the gateway. The history therefore joins
 * three sources, the messages recorded for merchants, the official inbox and the gateway, and
 * drops the copies that the first two share.
 */
import { chatNumber, samePhone } from '@/lib/phones'
import type { WhatsAppEnvioEntry } from '@/servicedesk/model/whatsappHistory'
import type { Visit } from '../../../core/context'
import { invalid, refused } from '../../../core/refusals'
import { get, post } from '../../../core/routes'
import { personName } from '../../../core/staff'
import { integer, list, max, optional, required, validate } from '../../../core/validation'
import { writeThroughGateway } from '../../../messaging/gateway/messages'
import { gatewayConversations, gatewayMessages } from '../../../messaging/gateway/records'
import { gatewayIsDown } from '../../../messaging/gatewayStatus'
import { inboxConversations, inboxMessages } from '../../../messaging/officialInbox/records'
import { defaultNumber, templates } from '../../../messaging/templates'
import { contactsOf, merchants } from '../../merchants/records'
import { MAY } from '../../permissions'
import { merchantMessages, sendTemplate } from '../list/merchantMessages'
import { incidents, touch } from '../records'

/** What messages are about: an incident, or a merchant without one. */
type Subject = { id: number | null; codigo_comercio: string; since: string }

const OF_INCIDENT = {
  name: 'qpl.incidentes.whatsapp',
  path: '/qpl/incidentes/{id}/whatsapp',
  // The incident's creation time becomes the lower bound of its history, so earlier conversations
  // with the same people stay out.
  find: (id: string | undefined): Subject => {
    const { codigo_comercio, created_at, ...incident } = incidents.findOrFail(id)
    return { id: incident.id, codigo_comercio, since: created_at }
  },
}
const OF_MERCHANT = {
  name: 'qpl.comercios.whatsapp',
  path: '/qpl/comercios/{id}/whatsapp',
  find: (id: string | undefined): Subject => ({
    id: null,
    codigo_comercio: merchants.findOrFail(id).codigo_comercio,
    since: '',
  }),
}

/**
 * Passes 569 followed by eight digits, as in 56961234400; a missing phone fails.
 */
const isMobile = (phone: string | null | undefined) => /^569\d{8}$/.test(chatNumber(phone ?? ''))

const ownTemplates = () => templates.where({ phone_number_id: defaultNumber()?.phone_number_id })

/** With a template from the official number, otherwise through the gateway. */
function send({ user }: Visit, subject: Subject) {
  const { contactos, mensaje, template_id } = validate({
    contactos: [required, list, max(100)],
    'contactos.*': [integer],
    mensaje: [required, max(4096)],
    template_id: [optional, integer],
  })
  // Looking among the own templates makes one from another number count as gone, even if its id
  // exists.
  const template = template_id ? ownTemplates().find(({ id }) => id === template_id) : undefined
  if (template_id && !template) throw invalid({ template_id: 'El template ya no existe.' })
  // These refusals come before the loop, so none of them can leave a message half sent to the
  // list.
  if (template?.variables.length) throw refused('Este template necesita datos que aquí no se pueden indicar.')
  // The gateway's state matters just for free text, as a template doesn't pass through it.
  if (!template && gatewayIsDown()) throw refused('TextMeBot está desconectado.')

  const omitidos: { contacto: string; telefono: string; motivo: string }[] = []
  let encolados = 0
  // Starting from the subject's contacts, not from the ids sent, keeps out people of other
  // merchants. Such ids appear in neither encolados nor omitidos, and an id sent twice still gives
  // one message.
  for (const contact of contactsOf(subject).filter(({ id }) => contactos.includes(id))) {
    const { contacto, telefono } = contact
    const skip = (motivo: string) => omitidos.push({ contacto, telefono: telefono ?? '', motivo })
    if (!telefono || !isMobile(telefono)) {
      skip('No es un número de celular')
      continue
    }
    if (template) {
      // A failed template is noted with its reason and the loop goes on, so one bad number doesn't
      // hold up the remaining contacts.
      const { estado, error } = sendTemplate(user, subject, contact, template)
      if (estado === 'fallido') {
        skip(error ?? 'No se pudo enviar')
        continue
      }
    } else writeThroughGateway(user, { telefono, nombre: contacto }, mensaje)
    encolados++
  }
  // A merchant without an incident has nothing to touch. An incident is touched even if every
  // contact was skipped.
  if (subject.id !== null) touch({ id: subject.id })
  return { encolados, omitidos }
}

/** A template stands both with its incident and in the inbox, at nearly the same moment. */
const SAME_MOMENT = 5000

/** What was written to the merchant's people and what they wrote, on both channels, the newest first. */
function historyOf({ id, codigo_comercio, since }: Subject) {
  // A contact may write from a WhatsApp number that differs from the phone, so conversations are
  // matched against both.
  const phones = contactsOf({ codigo_comercio }).flatMap(({ telefono, whatsapp }) => [telefono, whatsapp])
  const isTheirs = ({ telefono }: { telefono?: string | null }) =>
    phones.some(phone => samePhone(phone, telefono))
  // An incident shows the messages recorded under its id, a merchant all those under its code. The
  // prefix keeps ids apart, since the three sources can each have a message with the same number.
  const sent: WhatsAppEnvioEntry[] = merchantMessages
    .where(one => (id === null ? one.codigo_comercio === codigo_comercio : one.qpl_incidente_id === id))
    .map(one => ({ ...one, id: `envio-${one.id}`, timestamp: one.created_at }))
  // Text, phone and time must all agree. Copies 3 seconds apart are one message, while the same
  // text sent again 5 seconds later or more counts as another.
  const isKnown = (telefono: string, text: string, at: string) =>
    sent.some(
      one =>
        one.mensaje === text &&
        samePhone(one.telefono, telefono) &&
        Math.abs(Date.parse(one.timestamp) - Date.parse(at)) < SAME_MOMENT,
    )
  const official = inboxConversations.where(isTheirs).flatMap(conversation =>
    inboxMessages
      .where({ conversacion_id: conversation.id })
      .filter(({ created_at }) => created_at >= since)
      .flatMap((message): WhatsAppEnvioEntry[] => {
        const telefono = conversation.telefono ?? ''
        const text = message.contenido ?? ''
        const isSent = message.direccion === 'saliente'
        // Only outgoing messages can be such copies; a merchant who answers with the very same
        // words is kept. The comparison uses the stored text, before an empty one is shown as a
        // file.
        if (isSent && isKnown(telefono, text, message.created_at)) return []
        return [
          {
            id: `oficial-${message.id}`,
            tipo: 'oficial',
            direccion: message.direccion,
            estado: message.estado ?? 'enviado',
            telefono,
            mensaje: text || '[Archivo]',
            timestamp: message.created_at,
            usuario: personName(message.enviado_por),
            error: message.error_mensaje,
          },
        ]
      }),
  )
  // No search for copies here: what goes through the gateway is free text, which send doesn't
  // record among merchantMessages itself.
  const gateway = gatewayConversations.where(isTheirs).flatMap(conversation =>
    gatewayMessages
      .where({ conversacion_id: conversation.id })
      .filter(({ created_at }) => created_at >= since)
      .map(
        (message): WhatsAppEnvioEntry => ({
          id: `textmebot-${message.id}`,
          tipo: 'textmebot',
          direccion: message.direccion,
          estado: 'enviado',
          telefono: conversation.telefono,
          mensaje: message.mensaje || '[Archivo]',
          timestamp: message.created_at,
          usuario: personName(message.enviado_por),
        }),
      ),
  )
  // Comparing timestamps as text gives the order in time as long as the sources write them in the
  // same format.
  const envios = [...sent, ...official, ...gateway].sort((a, b) => b.timestamp.localeCompare(a.timestamp))
  // Counted after the copies were dropped, so a template adds one to the official total.
  const countOf = (channel: WhatsAppEnvioEntry['tipo']) =>
    envios.filter(({ tipo }) => tipo === channel).length
  return { envios, total_oficial: countOf('oficial'), total_textmebot: countOf('textmebot') }
}

/**
 * Yields six routes. In enviar, find runs before send, so an unknown id stops the request before
 * its body is read.
 */
export default [OF_INCIDENT, OF_MERCHANT].flatMap(({ name, path, find }) => [
  get(`${name}.datos`, { path: `${path}/datos`, permission: MAY.seeIncidents }, ({ params }) => ({
    templates: ownTemplates(),
    contactos: contactsOf(find(params.id)),
  })),
  post(`${name}.enviar`, { path: `${path}/enviar`, permission: MAY.editIncidents }, visit =>
    send(visit, find(visit.params.id)),
  ),
  get(`${name}.historial`, { path: `${path}/historial`, permission: MAY.seeIncidents }, ({ params }) =>
    historyOf(find(params.id)),
  ),
])
