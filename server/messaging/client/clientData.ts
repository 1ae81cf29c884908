/*
 * Answers the client panel of a chat with the person, their company, related records, earlier
 * talks and figures. The conversation is first checked against the user, then described either
 * from the CRM or from the service desk, and both ways return the same Known shape. The contact
 * found there feeds the search for other talks, because their further numbers widen it. Notes are
 * added last, from the CRM contact stored on the conversation.
 */
import { fullName } from '@/lib/people'
import { samePhone } from '@/lib/phones'
import type {
  ClientCompany,
  ClientContact,
  InboxClientData,
  RelatedRecord,
} from '@/messaging/model/clientData'
import { countries } from '../../accounts/geography/records'
import { shownDay, shownMoment } from '../../core/days'
import { get } from '../../core/routes'
import { personName, type StaffUser } from '../../core/staff'
import {
  campoLabels,
  contactStages,
  contactSubStages,
  contactTypes,
  customFields,
  decisionRoles,
} from '../../crm/catalogueRecords'
import { incidents } from '../../servicedesk/incidents/records'
import { onConversation } from '../officialInbox/conversationPath'
import {
  askedConversation,
  inboxConversations,
  inboxMessages,
  isOpenTo,
  type StoredConversation,
} from '../officialInbox/records'
import { chatNotesOf } from './chatNotes'
import { dealsOf, shownDeal } from './crmContext'
import { crmOf, incidentsOf, isOfCrm, merchantBehind } from './whoWrites'

/**
 * Caps the related records and the earlier talks. The figures in estadisticas are counted before
 * any cut.
 */
const MOST = 20

/** Who writes in a conversation, as the CRM or the service desk knows them. */
export default get(
  'whatsapp.chat-oficial.conversacion.datos-cliente',
  onConversation('datos-cliente'),
  ({ user, params }): InboxClientData => {
    const conversation = askedConversation(user, params.conversacion)
    // Must come before talksWith, which needs the contact's numbers. The notes below don't depend
    // on this choice: a chat in service desk context still shows them if it has a CRM contact.
    const known = isOfCrm(conversation) ? ofCrm(conversation) : ofServiceDesk(conversation)
    return {
      success: true,
      canal: conversation.canal ?? 'whatsapp',
      ...known,
      ...talksWith(user, conversation, known.contacto),
      notas_chat: chatNotesOf(conversation.crm_contacto_id),
    }
  },
)

type Known = Pick<
  InboxClientData,
  'tipo_contexto' | 'contacto' | 'comercio' | 'incidentes_relacionados' | 'campos_custom' | 'campo_labels'
>

/**
 * Contact and merchant are looked up together but may be missing independently, and each missing
 * one becomes null.
 */
function ofServiceDesk(conversation: StoredConversation): Known {
  const { contact, merchant } = merchantBehind(conversation)
  const contacto: ClientContact | null = contact
    ? {
        nombre: contact.contacto,
        cargo: contact.cargo,
        email: contact.email,
        telefono: contact.telefono,
        whatsapp: contact.whatsapp,
      }
    : null
  // The joined address in dir_concat wins; the plain one stands in when it is null or undefined.
  const comercio: ClientCompany | null = merchant
    ? {
        nombre_fantasia: merchant.nombre_fantasia,
        industria: merchant.categoria,
        codigo: merchant.codigo_comercio,
        rut: merchant.rut,
        direccion: merchant.dir_concat ?? merchant.direccion,
        comuna: merchant.comuna,
        ciudad: merchant.ciudad,
      }
    : null
  // Cut before mapping, so names of agents are looked up for at most 20 incidents.
  const related = incidentsOf(conversation).slice(0, MOST)
  return {
    tipo_contexto: 'qpl',
    contacto,
    comercio,
    incidentes_relacionados: related.map(({ id, incidente, categoria, estado, prioridad, agente_id }) => ({
      id,
      numero: incidente,
      titulo: categoria,
      estado,
      prioridad,
      agente: personName(agente_id),
    })),
  }
}

function ofCrm(conversation: StoredConversation): Known {
  const { contact, company } = crmOf(conversation)
  // Turns a stored slug into the name people read, such as 'decisor' into 'Decisor'. A slug the
  // catalogue doesn't have is shown as it is, and an empty one gives null.
  const nameIn = (
    catalogue: { first: (one: { slug: string }) => { nombre: string } | undefined },
    slug?: string | null,
  ) => (slug ? (catalogue.first({ slug })?.nombre ?? slug) : null)
  const contacto: ClientContact | null = contact
    ? {
        nombre: fullName(contact),
        cargo: contact.cargo,
        es_principal: contact.es_principal,
        documento: contact.rut,
        linkedin: contact.linkedin,
        email: contact.email,
        telefono: contact.telefono,
        whatsapp: contact.whatsapp,
        etapa: nameIn(contactStages, contact.etapa),
        sub_etapa: nameIn(contactSubStages, contact.sub_etapa),
        tipo_contacto: nameIn(contactTypes, contact.tipo_contacto),
        rol_decision: nameIn(decisionRoles, contact.rol_decision),
        valores_custom: contact.valores_custom,
        created_at: shownDay(contact.created_at),
        ultimo_contacto_at: shownDay(contact.ultimo_contacto_at),
      }
    : null
  // The city uses || so that an empty text, too, falls back to the comuna; ?? would let the empty
  // string through.
  const comercio: ClientCompany | null = company
    ? {
        nombre_fantasia: company.nombre_empresa,
        industria: company.industria,
        rut: company.rut,
        telefono: company.telefono,
        email: company.email,
        direccion: company.direccion,
        comuna: company.comuna,
        tamaño: company.tamaño,
        sitio_web: company.sitio_web,
        ciudad: company.ciudad_texto || company.comuna,
        pais: countries.find(company.id_pais)?.nombre_pais,
        created_at: shownDay(company.created_at),
      }
    : null
  // Deals take the place of incidents here. The custom field definitions go along so that the
  // panel can put names to the ids in valores_custom.
  return {
    tipo_contexto: 'crm',
    contacto,
    comercio,
    incidentes_relacionados: dealsOf(conversation).slice(0, MOST).map(relatedDeal),
    campos_custom: customFields.all().map(({ id, nombre, tipo }) => ({ id, nombre, tipo })),
    campo_labels: campoLabels(),
  }
}

/**
 * The amount, currency and probability come from shownDeal, so they agree with the CRM tab. The
 * stage differs: here it is the deal's own key, there an object with the stage's name.
 */
function relatedDeal(deal: ReturnType<typeof dealsOf>[number]): RelatedRecord {
  const { id, titulo, descripcion, etapa, asignado_a } = deal
  const { valor, moneda, probabilidad } = shownDeal(deal)
  return { id, titulo, descripcion, etapa, valor, moneda, probabilidad, responsable: personName(asignado_a) }
}

/** How often the customer wrote, under any of their numbers, and what about. */
function talksWith(
  user: StaffUser,
  { id, telefono }: StoredConversation,
  contact: ClientContact | null,
): Pick<InboxClientData, 'conversaciones_anteriores' | 'estadisticas'> {
  // The contact's two numbers may be missing or equal to the chat's own. Equal ones do no harm,
  // since a talk is taken once however many numbers match.
  const numbers = [telefono, contact?.telefono, contact?.whatsapp]
  // Comparing ids first keeps the current talk in even when no number matches, so
  // total_conversaciones is at least 1. In the demo data, conversations 8 and 9 have different
  // numbers but the same customer, and 9 shows up as an earlier talk of 8.
  const talks = inboxConversations.where(
    one => one.id === id || numbers.some(number => samePhone(number, one.telefono)),
  )
  const ids = new Set(talks.map(one => one.id))
  // Messages are counted across all these talks, including those the user may not open; the list
  // of earlier talks leaves the latter out.
  const messages = inboxMessages.where(one => ids.has(one.conversacion_id))
  // Whatever isn't 'entrante' counts as sent, so both figures add up to the total: 10 messages
  // with 6 received give 4 sent.
  const received = messages.filter(({ direccion }) => direccion === 'entrante').length
  return {
    // What colleagues talk about with them is theirs.
    conversaciones_anteriores: talks
      .filter(one => one.id !== id && isOpenTo(user, one))
      .sort((one, other) => (other.ultimo_mensaje_at ?? '').localeCompare(one.ultimo_mensaje_at ?? ''))
      .slice(0, MOST)
      .map(({ ultimo_mensaje_at, qpl_incidente_id, ...one }) => ({
        id: one.id,
        nombre_contacto: one.nombre_contacto,
        telefono: one.telefono,
        estado: one.estado,
        ultimo_mensaje: one.ultimo_mensaje,
        ultimo_mensaje_at: ultimo_mensaje_at && shownMoment(ultimo_mensaje_at),
        incidente_numero: incidents.find(qpl_incidente_id)?.incidente,
      })),
    estadisticas: {
      total_conversaciones: talks.length,
      total_mensajes: messages.length,
      mensajes_entrantes: received,
      mensajes_salientes: messages.length - received,
      primera_interaccion: shownDay(messages[0]?.created_at),
    },
  }
}
