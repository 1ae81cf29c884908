/*
 * Takes the recipients of running campaigns through their steps, by mail or WhatsApp. A planned
 * task calls lookAt, which advances whoever is due in short rounds and then plans the next look or
 * completes the campaign. What is due follows from the stored pasos_hechos and ultimo_envio_at, so
 * a look can start from the records alone. Delivery reports and answers come back through the
 * inbox messages as events, and the conditions of later steps read those.
 */
import type { CampaignEvent, CampaignStep } from '@/messaging/model/campaigns'
import { templateText } from '@/shell/templates/templates'
import { ownAddress } from '../../core/address'
import { now, nowIso } from '../../core/clock'
import { momentOf } from '../../core/days'
import { daily, due } from '../../core/due'
import { later } from '../../core/later'
import { sendMail } from '../../core/outbox'
import { urlOf } from '../../core/routes'
import { staffWith, users } from '../../core/staff'
import { transaction } from '../../core/transaction'
import { escapeHtml } from '../../crm/proposals/escapeHtml'
import { sendTemplate } from '../../servicedesk/incidents/list/merchantMessages'
import { merchantContacts } from '../../servicedesk/merchants/records'
import { notify } from '../../shell/notify'
import { conversationWith, hindranceAt, sendMessage } from '../officialInbox/messages'
import { inboxConversations, inboxMessages } from '../officialInbox/records'
import { MAY } from '../permissions'
import { templates } from '../templates'
import { addressOf, keysOf, LEFT, presentPerson, whoLeft } from './people'
import {
  announce,
  campaigns,
  events,
  note,
  recipients,
  type StoredCampaign,
  type StoredRecipient,
  type StoredStep,
  sends,
} from './records'
import { whichLackTemplate } from './stepTemplates'

/** In ms: the other recipients follow a moment later, and colleagues go on working meanwhile. */
const ROUND = 30
const PAUSE = 40
/** The next round is planned too, for a server that ends in between. */
const SPARE = 5000
const HOUR = 3_600_000

/**
 * The task carries just the id: lookAt reads the campaign afresh, as it may have been paused or
 * deleted since the task was planned.
 */
const round = due<{ campana: number }>('crm.campana', ({ campana }) => lookAt(campana))

/** Whatever broke off a round: nobody waits longer than a night. */
daily('crm.campanas', '08:00', () => {
  for (const campaign of campaigns.where({ estado: 'activa' })) lookAgain(campaign)
})

/**
 * Replaces the campaign's planned look with one at the given moment. The old one is found by
 * tarea_id, so pass a campaign whose tarea_id is current, or both looks stay planned.
 */
function planLook(campaign: StoredCampaign, moment: string) {
  round.cancel(campaign.tarea_id)
  campaigns.update(campaign.id, { tarea_id: round.at(moment, { campana: campaign.id }) })
}

/**
 * A date without a time means nine in the morning; no date, or an empty one, means now.
 */
const startOf = ({ fecha_inicio }: Pick<StoredCampaign, 'fecha_inicio'>) => {
  const [day, time = '09:00'] = fecha_inicio?.split('T') ?? []
  return day ? momentOf(day, time) : nowIso()
}
export const isAhead = (campaign: { fecha_inicio?: string | null }) => Date.parse(startOf(campaign)) > now()

/** A draft begins at its date, everything else now. What fell due during a pause leaves at once. */
export function begin(campaign: StoredCampaign) {
  const waits = campaign.estado === 'borrador' && isAhead(campaign)
  const next = campaigns.update(campaign.id, { estado: waits ? 'programada' : 'activa' })
  planLook(next, waits ? startOf(campaign) : nowIso())
  announce(campaign.id)
  return next
}

export const lookAgain = (campaign: StoredCampaign) => {
  if (campaign.estado === 'activa') planLook(campaign, nowIso())
}

export const isOnItsWay = ({ estado }: StoredRecipient) => estado === 'pendiente' || estado === 'en_progreso'
/**
 * Steps are matched by id in the order of the campaign's list: with steps 1, 2, 3 and 1 and 3
 * done, step 2 is next. Nothing comes back once all are done.
 */
const nextStep = ({ pasos }: StoredCampaign, { pasos_hechos }: StoredRecipient) =>
  pasos.find(({ id }) => !pasos_hechos.includes(id))

/** Waits run from what this recipient got last. */
function dueAt(campaign: StoredCampaign, recipient: StoredRecipient): number {
  // Zero means at once: nothing was sent yet, whatever the first step's wait, or no step is left
  // and advance has to complete the recipient. A skipped step doesn't move ultimo_envio_at. If
  // step 2 waits two days and is skipped, a step 3 with four days leaves four days after the first
  // mail, not six.
  const step = nextStep(campaign, recipient)
  if (!step || !recipient.ultimo_envio_at) return 0
  return Date.parse(recipient.ultimo_envio_at) + (step.dias_espera * 24 + step.horas_espera) * HOUR
}

function lookAt(id: number) {
  const found = campaigns.find(id)
  // begin planned this look for the start date, so its arrival is what makes the campaign active.
  if (found?.estado === 'programada') campaigns.update(id, { estado: 'activa' })
  const campaign = campaigns.find(id)
  if (campaign?.estado !== 'activa') return
  // A function, since the round below changes states: it is asked again afterwards for those still
  // on their way.
  const people = () => recipients.where({ campana_id: id }).filter(isOnItsWay)
  const ready = people().filter(one => dueAt(campaign, one) <= now())
  const past = pastOf(campaign)
  const lacksTemplate = whichLackTemplate()
  const end = performance.now() + ROUND
  for (const recipient of ready) {
    const step = nextStep(campaign, recipient)
    // Checked before advance marks anything as done, so this recipient still has the step ahead
    // after the pause. Where the step would be skipped anyway, a lacking template holds up nobody.
    // Returning here also leaves out the planning below.
    if (step && lacksTemplate(step) && isWanted(step, recipient, past)) return pauseAt(campaign, step)
    advance(campaign, recipient, past)
    // The clock is read after the work, so even a slow round gets one recipient further.
    if (performance.now() > end) break
  }
  const times = people().map(one => dueAt(campaign, one))
  const next = Math.min(...times)
  // With nobody on their way Math.min gives Infinity, which is no date to plan, so this case comes
  // first. A campaign begun without recipients is completed here too.
  if (!times.length) campaigns.update(id, { estado: 'completada', tarea_id: null })
  else if (next > now()) planLook(campaign, new Date(next).toISOString())
  else {
    // Some are still due. The round 40 ms from now normally does the work and replaces this plan.
    planLook(campaign, new Date(now() + SPARE).toISOString())
    later(PAUSE, () => lookAt(id))
  }
  announce(id)
}

/** Otherwise it would count as sent for all who wait for it, and reach none of them. */
function pauseAt({ id, nombre }: StoredCampaign, { numero_paso }: StoredStep) {
  campaigns.update(id, { estado: 'pausada', tarea_id: null })
  for (const { id: usuario_id } of staffWith(MAY.writeCampaigns))
    notify({
      usuario_id,
      tipo: 'alerta',
      titulo: `La campaña ${nombre} se pausó`,
      mensaje: `El paso ${numero_paso} no puede salir: su plantilla de WhatsApp no está aprobada o perdió su número.`,
      url: urlOf('crm.herramientas.campanas.show', { campana: id }),
    })
  announce(id)
}

/** A step that was added goes to those too who had got all the others. */
export function goOn(campaign: StoredCampaign) {
  // Changes states but plans no look; the caller has to see to that. The new step's wait runs from
  // the recipient's last sending, so it may be due already.
  for (const one of recipients.where({ campana_id: campaign.id, estado: 'completado' }))
    if (nextStep(campaign, one)) recipients.update(one.id, { estado: 'en_progreso' })
}

/** What a campaign's recipients have got and done so far, found once for a whole round. */
function pastOf({ id: campana_id }: StoredCampaign) {
  const out = sends.where({ campana_id })
  const done = new Map<number, CampaignEvent[]>()
  for (const event of events.where({ campana_id })) {
    const own = done.get(event.destinatario_id)
    if (own) own.push(event)
    else done.set(event.destinatario_id, [event])
  }
  // The Map keeps the last pair for each recipient, so last holds the final send in the list.
  // Failed sends count as written too, so no second recipient with that address is tried for the
  // same step.
  return {
    done,
    last: new Map(out.map(({ destinatario_id, id }) => [destinatario_id, id])),
    written: new Set(out.map(({ paso_id, direccion }) => letterKey(paso_id, direccion))),
    hasLeft: whoLeft(),
  }
}
type Past = ReturnType<typeof pastOf>
const letterKey = (paso_id: number, direccion: string | null | undefined) => `${paso_id} ${direccion}`

/** One step: it is sent, or skipped where its condition isn't met. */
function advance(campaign: StoredCampaign, recipient: StoredRecipient, past: Past) {
  const step = nextStep(campaign, recipient)
  if (step && isWanted(step, recipient, past)) {
    // A number that somebody corrected since is the one to write to.
    const person = presentPerson(recipient)
    if (!person) return leaveOut(recipient, 'Se eliminó de los contactos.')
    // Perhaps by another campaign's mail, while this one had nothing more to send to them.
    if (past.hasLeft(person))
      return void recipients.update(recipient.id, { estado: 'desuscrito', motivo: LEFT })
    // The key is normalised: a mail address in lower case, a phone as its last nine digits, so a
    // number with and without the country's code counts as one. Without an address the test for
    // duplicates is passed over, and sending reports what is lacking.
    const direccion = addressOf(step.canal, person)
    if (direccion && past.written.has(letterKey(step.id, direccion)))
      return leaveOut(recipient, 'Otro destinatario con su misma dirección ya recibió el mensaje.')
    // Entered before sending, because past was collected at the start of the round and wouldn't
    // show a second recipient with this address.
    past.written.add(letterKey(step.id, direccion))
    // The wait for the next step starts here, even if sending fails. A failed step also counts as
    // done below and isn't tried again.
    const present = recipients.update(recipient.id, { ...person, ultimo_envio_at: nowIso() })
    sendStep(campaign, step, present, direccion)
  }
  const pasos_hechos = step ? [...recipient.pasos_hechos, step.id] : recipient.pasos_hechos
  // Asked with this step already counted, so the last step completes the recipient now and not at
  // a further look.
  const isLast = !nextStep(campaign, { ...recipient, pasos_hechos })
  recipients.update(recipient.id, { pasos_hechos, estado: isLast ? 'completado' : 'en_progreso' })
  if (recipient.pasos_hechos.length && step) note(recipient, 'paso_avanzado')
}

const leaveOut = ({ id }: StoredRecipient, motivo: string) =>
  void recipients.update(id, { estado: 'excluido', motivo })

/**
 * A click or an answer proves that the message was seen, even if no opening was reported.
 */
const SEEN = ['abierto', 'whatsapp_read', 'click', 'respondido']

function isWanted({ condicion_tipo }: CampaignStep, { id }: StoredRecipient, { done, last }: Past): boolean {
  if (condicion_tipo === 'siempre') return true
  const known = done.get(id) ?? []
  // An answer to any step of the campaign counts here. The conditions below look just at the last
  // send: whoever opened mail 1 but not mail 2 still gets a 'no_abierto' step 3.
  if (condicion_tipo === 'no_respondido') return !known.some(({ tipo }) => tipo === 'respondido')
  const wanted = condicion_tipo === 'no_click' ? ['click'] : SEEN
  return !known.some(({ tipo, envio_id }) => envio_id === last.get(id) && wanted.includes(tipo))
}

function sendStep(
  campaign: StoredCampaign,
  step: StoredStep,
  recipient: StoredRecipient,
  direccion: string | undefined,
) {
  const { id: paso_id, numero_paso, canal } = step
  // Stored before it is sent, since write ties the chat message to this id.
  const { id } = sends.create({
    campana_id: campaign.id,
    destinatario_id: recipient.id,
    paso_id,
    numero_paso,
    canal,
    direccion,
    estado: 'enviando',
  })
  const failure = tried(() =>
    canal === 'email' ? mail(campaign, step, recipient) : write(campaign, step, recipient, id),
  )
  if (failure) return fail(recipient, id, failure)
  sends.update(id, { estado: 'enviado' })
  note(recipient, canal === 'email' ? 'enviado' : 'whatsapp_sent', id)
  if (canal === 'email') behaveLikePeople(recipient, id)
}

/** One message that can't be made keeps nobody else's back. */
function tried(work: () => string | undefined): string | undefined {
  // Work returns a text for a failure it foresaw and nothing on success. A thrown error is logged
  // and becomes such a text, so the round goes on to the next recipient.
  try {
    return transaction(work)
  } catch (error) {
    console.error(error)
    return 'No se pudo enviar.'
  }
}

function fail(recipient: StoredRecipient, id: number, error: string) {
  // This may run seconds later or on a report from the channel, when the send may be gone. The
  // recipient's state stays as it is, so later steps still go out.
  if (!sends.find(id)) return
  sends.update(id, { estado: 'fallido', error })
  note(recipient, 'fallido', id)
}

/** Each reader's own words. What isn't known leaves no gap behind. */
export function filled(
  text: string,
  campaign: { nombre: string },
  recipient: StoredRecipient,
  isHtml: boolean,
) {
  const { nombre, apellido, email, empresa, telefono, cargo, baja } = recipient
  const values: Record<string, string | null | undefined> = {
    ...{ nombre, apellido, email, empresa, telefono, cargo },
    nombre_campana: campaign.nombre,
    link_desuscripcion: ownAddress() + urlOf('campanas.baja', { clave: baja }),
  }
  // Unknown names and missing values both become empty text. Object.hasOwn keeps a name like
  // constructor from finding an inherited property. In HTML the values are escaped, not the text
  // around them.
  return text.replace(/\{\{\s*(\w+)\s*\}\}/g, (_, name: string) => {
    const value = Object.hasOwn(values, name) ? (values[name] ?? '') : ''
    return isHtml ? escapeHtml(value) : value
  })
}

function mail(campaign: StoredCampaign, step: StoredStep, recipient: StoredRecipient): string | undefined {
  if (!recipient.email) return 'No tiene email.'
  // An empty value leaves two spaces: "Para {{empresa}} hoy" without a company would be "Para
  // hoy". Line breaks become a space too.
  const subject = filled(step.asunto ?? '', campaign, recipient, false).replace(/\s+/g, ' ')
  sendMail(recipient.email, subject, filled(step.cuerpo_html ?? '', campaign, recipient, true))
}

/** It stands in the chat, where the answer comes in. Whoever waited there for an agent still does. */
function write(campaign: StoredCampaign, step: StoredStep, recipient: StoredRecipient, envio: number) {
  const template = templates.find(step.whatsapp_template_id ?? 0)
  if (!template) return 'La plantilla ya no está aprobada.'
  const { telefono, nombre, apellido } = recipient
  if (!telefono) return 'No tiene teléfono.'
  const hindrance = hindranceAt(telefono)
  if (hindrance) return hindrance
  const author = users.find(campaign.creador_id) ?? {
    id: campaign.creador_id,
    nombre: 'Campaña',
    apellido: '',
  }
  const conversation = conversationWith({ telefono, nombre: [nombre, apellido].filter(Boolean).join(' ') })
  // Taken before sending changes them. If the last message came from the person, the end of this
  // function puts these values back, so the campaign's message doesn't cover one that waits for an
  // answer.
  const { ultimo_mensaje, ultimo_mensaje_at, ultimo_mensaje_entrante } = conversation
  const contact = merchantContacts.find(recipient.qpl_contacto_id)
  if (contact) {
    const subject = { id: null, codigo_comercio: contact.codigo_comercio }
    const { estado, error } = sendTemplate(author, subject, { ...contact, telefono }, template)
    if (estado === 'fallido') return error ?? 'No se pudo enviar.'
  } else sendMessage(author, conversation, { tipo: 'template', contenido: templateText(template) })

  // Neither way of sending hands its message over here, so it is taken as the last outgoing one of
  // the conversation. The id put into its metadata is how reports and answers find their send.
  const message = inboxMessages.where({ conversacion_id: conversation.id, direccion: 'saliente' }).at(-1)
  if (message)
    inboxMessages.update(message.id, { metadata: { ...message.metadata, campana_envio_id: envio } })
  if (ultimo_mensaje_entrante)
    inboxConversations.update(conversation.id, { ultimo_mensaje, ultimo_mensaje_at, ultimo_mensaje_entrante })
}

// What the channel reports of a campaign's messages, and what people answer.
inboxMessages.whenSaved(({ action, record, before }) => {
  if (!record) return
  if (record.direccion === 'entrante') {
    if (action === 'created') hearAnswer(record.conversacion_id)
    return
  }
  const envio = sends.find(record.metadata?.campana_envio_id as number | undefined)
  const recipient = envio && recipients.find(envio.destinatario_id)
  // Messages outside campaigns end here, and so do saves that leave the state alone, which would
  // otherwise note the same report twice.
  if (!recipient || record.estado === before?.estado) return
  if (record.estado === 'failed') fail(recipient, envio.id, record.error_mensaje ?? 'No se pudo entregar.')
  if (record.estado === 'delivered') {
    sends.update(envio.id, { estado: 'entregado' })
    note(recipient, 'whatsapp_delivered', envio.id)
  }
  if (record.estado === 'read') note(recipient, 'whatsapp_read', envio.id)
})

function hearAnswer(conversation: number) {
  // An agent may have written since, so the search goes back to the latest message that belongs to
  // a campaign.
  const last = inboxMessages
    .where({ conversacion_id: conversation, direccion: 'saliente' })
    .findLast(({ metadata }) => metadata?.campana_envio_id !== undefined)
  const envio = sends.find(last?.metadata?.campana_envio_id as number | undefined)
  const recipient = envio && recipients.find(envio.destinatario_id)
  // Three replies to one message make one event.
  if (!recipient || events.first({ envio_id: envio.id, tipo: 'respondido' })) return
  note(recipient, 'respondido', envio.id)
}

/** No campaign writes to this person any more: not the one with the link, and none of those that run beside it. */
export function unsubscribe(recipient: StoredRecipient) {
  if (recipient.estado === 'desuscrito') return
  const keys = new Set(keysOf(recipient))
  // One shared key is enough: the same record, mail or phone, in whichever campaign. Those already
  // completed elsewhere keep their state; if a step is added for them, advance finds out through
  // whoLeft.
  const isAlso = (one: StoredRecipient) => isOnItsWay(one) && keysOf(one).some(key => keys.has(key))
  for (const one of recipients.where(one => one.id === recipient.id || isAlso(one))) {
    recipients.update(one.id, { estado: 'desuscrito', motivo: LEFT })
    note(one, 'desuscrito')
  }
}

/** Mails go nowhere from here: some readers open them, click, leave, or have an address that is gone. */
function behaveLikePeople(recipient: StoredRecipient, envio: number) {
  // The ids decide, so the same pair behaves the same each time. Of the 20 outcomes, 0 fails, 1 to
  // 5 open and click, 6 to 11 just open, 12 opens and leaves, and the rest are delivered and no
  // more. Recipient 1 with send 1 gives 10: opened, no click.
  const nature = (recipient.id * 7 + envio * 3) % 20
  const soon = (after: number, tipo: string) => later(after, () => note(recipient, tipo, envio))
  if (nature === 0) return later(2500, () => fail(recipient, envio, 'La dirección no existe.'))
  later(2000, () => sends.find(envio) && sends.update(envio, { estado: 'entregado' }))
  if (nature > 12) return
  soon(4000, 'abierto')
  if (nature < 6) soon(6000, 'click')
  if (nature === 12)
    later(7000, () => {
      // Read again, since seven seconds have passed and unsubscribe goes by the present state.
      const present = recipients.find(recipient.id)
      if (present) unsubscribe(present)
    })
}
