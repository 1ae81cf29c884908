/*
 * Sends approved WhatsApp templates, either into an existing conversation or as the first message
 * to a phone number. Both routes let sentTemplate check the request and build the message, then
 * pass it to sendMessage; begun finds or creates the conversation for a first message. Neither
 * route asks whether the conversation's window is open, since templates are what may be written
 * outside it. The remaining routes help fill in the form: variables, suggested values and the last
 * header file.
 */
import { chatNumber, samePhone } from '@/lib/phones'
import {
  filledButtons,
  filledCards,
  filledText,
  type MediaHeader,
  mediaHeader,
  templateText,
  variableNames,
  type WhatsAppTemplate,
} from '@/shell/templates/templates'
import { collection } from '../../core/records'
import { refused } from '../../core/refusals'
import { get, post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { integer, list, matches, max, oneOf, optional, required, validate } from '../../core/validation'
import { readyFiles } from '../files'
import { isDeserted } from '../ownChats'
import { MAY } from '../permissions'
import { officialNumbers, templates } from '../templates'
import { assign } from './assignment/assignment'
import { conversationWith, openedAgain, sendMessage } from './messages'
import {
  askedConversation,
  inboxConversations,
  isOpenTo,
  type StoredConversation,
  shownConversation,
} from './records'
import { completed, variableCatalogue } from './templateData'

const writes = { permission: MAY.readInbox }

/** The file last used above each template. */
const headerMedia = collection<{
  id: number
  template_name: string
  media_type: MediaHeader
  media_url: string
  filename?: string | null
}>('whatsapp_templates_archivos')

/** The asked template with everything that it needs, as a message. */
function sentTemplate() {
  const sent = validate({
    template_name: [required, max(512)],
    language_code: [required, max(10)],
    phone_number_id: [required, max(50)],
    variables: [optional, list],
    flujo_id: [optional, integer],
    header_media_type: [optional, max(10)],
    header_media_url: [optional, max(2000), matches(/^(https?:\/\/|\/storage\/)/i)],
    header_media_filename: [optional, max(255)],
  })
  const { phone_number_id, template_name: name, language_code: language } = sent
  const number = officialNumbers.first({ phone_number_id })
  if (!number) throw refused('Ese número de WhatsApp ya no existe.')
  // Only an explicit false refuses; a number whose connection isn't recorded may send.
  if (number.conectado === false) throw refused(`El número ${number.numero_telefono} está desconectado.`)
  // All three must match, so a template approved for one number or language can't be sent with
  // another.
  const template = templates.first({ phone_number_id, name, language })
  if (!template) throw refused('Ese template no está aprobado para el número elegido.')

  const values = (sent.variables ?? []).map(value => String(value ?? '').trim())
  const names = variableNames(template)
  // Values belong to names by position, so their counts must be equal. Blanks are trimmed first:
  // 'Rosa' and ' ' become 'Rosa' and '', which is refused.
  if (values.length !== names.length || values.includes(''))
    throw refused('Faltan valores para las variables del template.')
  const media = mediaHeader(template)
  const file = sent.header_media_url
  if (media && !file) throw refused('Falta el archivo del header del template.')
  // It leaves the company: nobody sends along what stands in other records.
  if (media && !/^https?:/i.test(file!) && !readyFiles.first({ address: file! }))
    throw refused('El archivo del header ya no está en el servidor. Súbelo de nuevo.')
  // Header fields sent for a template without a media header are dropped here.
  return messageOf(template, values, media ? sent : {})
}

type HeaderMedia = {
  header_media_type?: string | null
  header_media_url?: string | null
  header_media_filename?: string | null
}

/**
 * Builds both the text that the chat shows and the payload with its parts. contenido has the
 * values filled in, while body comes from the template alone and the values stand beside it in
 * variables.
 */
function messageOf(template: WhatsAppTemplate, variables: string[], media: HeaderMedia) {
  const { name, header, footer, buttons, cards } = template
  // Pairs names and values by place: names 1 and 2 with 'Rosa' and 'martes' give { 1: 'Rosa', 2:
  // 'martes' }. The assertion holds because sentTemplate has compared the counts.
  const values = Object.fromEntries(variableNames(template).map((name, place) => [name, variables[place]!]))
  return {
    tipo: 'template',
    contenido: filledText(template, values),
    webhook_payload: {
      template_name: name,
      header: header?.text,
      header_media_type: media.header_media_type?.toLowerCase(),
      header_media_url: media.header_media_url,
      header_media_filename: media.header_media_filename,
      body: templateText(template),
      variables,
      footer,
      buttons: buttons && filledButtons(buttons, values),
      cards: cards && filledCards(cards, values),
    },
  }
}

/** The conversation that a first message begins. Whoever writes it answers there from now on. */
function begun(user: StaffUser, telefono: string, nombre: string): StoredConversation {
  // samePhone compares the numbers, so a different spelling still finds the same conversation.
  // Other channels don't count.
  const known = inboxConversations.first(one => one.canal === 'whatsapp' && samePhone(one.telefono, telefono))
  // A deserted conversation passes to the writer, which also skips the check below; one that still
  // has its agent is refused unless it is open to this user.
  if (known && isDeserted(known, MAY.readInbox)) assign(known, user.id, user)
  else if (known && !isOpenTo(user, known)) throw refused('Ya conversa con otro agente.')
  // Among the closed ones nobody would look for it.
  if (known) return inboxConversations.update(known.id, { estado: openedAgain(known, user) })
  const { id } = conversationWith({ telefono, nombre })
  // A new conversation is assigned at once, so that the answer reaches whoever wrote.
  return inboxConversations.update(id, { asignado_a: user.id })
}

export default [
  get('whatsapp.chat-oficial.variables-disponibles', writes, () => ({
    success: true,
    variables: variableCatalogue(),
  })),

  post('whatsapp.chat-oficial.autocompletar-variables-template', writes, ({ user }) => {
    const { variable_names, conversacion_id, telefono } = validate({
      variable_names: [optional, list],
      conversacion_id: [optional, integer],
      telefono: [optional, max(30)],
    })
    const conversation = conversacion_id ? askedConversation(user, conversacion_id) : undefined
    // The conversation's own phone goes before the sent one. With neither, the empty text still
    // lets the agent's and the company's variables be filled.
    const client = { agent: user, conversation, telefono: conversation?.telefono ?? telefono ?? '' }
    return { success: true, ...completed((variable_names ?? []).map(String), client) }
  }),

  post('whatsapp.chat-oficial.template-header-media.store', writes, () => {
    const media = validate({
      template_name: [required, max(512)],
      media_type: [required, oneOf('IMAGE', 'VIDEO', 'DOCUMENT')],
      media_url: [required, max(2000)],
      filename: [optional, max(255)],
    })
    // One record is kept for each template name, whatever the number or language, and a later file
    // replaces the earlier one.
    const known = headerMedia.first({ template_name: media.template_name })
    if (known) headerMedia.update(known.id, media)
    else headerMedia.create(media)
    return { success: true }
  }),

  post('whatsapp.chat-oficial.enviar-template', writes, ({ user, input }) => {
    const conversation = askedConversation(user, input.conversacion_id)
    return { success: true, mensaje: sendMessage(user, conversation, sentTemplate()) }
  }),

  post('whatsapp.chat-oficial.iniciar-conversacion-template', writes, ({ user }) => {
    // The pattern asks for at least eight digits with anything between them: '+56 9 1111 2222'
    // passes and '12345' doesn't.
    const { telefono, nombre_contacto } = validate({
      telefono: [required, max(30), matches(/(\d\D*){8}/)],
      nombre_contacto: [required, max(255)],
    })
    // The template is checked before begun, so a refused one neither creates a conversation nor
    // takes one over.
    const content = sentTemplate()
    const conversation = begun(user, chatNumber(telefono), nombre_contacto)
    const mensaje = sendMessage(user, conversation, content)
    // Read again by id, because the conversation in hand dates from before the message was sent.
    const { asignado_a_relacion, ...conversacion } = shownConversation(
      inboxConversations.findOrFail(conversation.id),
    )
    // The assigned agent goes out under another key than shownConversation gives it, so it is
    // taken out above and put back here.
    return { success: true, mensaje, conversacion: { ...conversacion, asignado_a_obj: asignado_a_relacion } }
  }),
]
