/*
 * Seeds the inbox with one CRM contact who has two chats and two notes. The contact is completed
 * first, because the newer chat copies the company from the saved record. Each chat is written
 * with its messages by one helper, which works out all times from the current clock, so the data
 * keeps its age whenever it is seeded.
 */
import { ACTIVITY_OWNERS } from '@/crm/model/activities'
import { inDays, now } from '../../core/clock'
import type { New } from '../../core/records'
import { activities, contacts } from '../../crm/records'
import { inboxConversations, inboxMessages, type StoredConversation } from '../officialInbox/records'

const AGENT = 4
const HOUR = 3_600_000
/** Of the CRM: a manager whose hotel has deals under way. */
const LEAD = 5
/**
 * The tests ask for this conversation by its number, and the notes below point to it.
 */
const LEAD_CHAT = 8

/**
 * '<' is stored as an incoming message, '>' as one sent by the agent.
 */
type Line = [from: '<' | '>', text: string]

/** Somebody of the CRM writes, with what is known of them. */
export default function demo() {
  const lead = contacts.update(LEAD, {
    whatsapp: '+56981234149',
    linkedin: 'https://www.linkedin.com/in/trinidad-olguin',
    sub_etapa: 'con_presupuesto',
    tipo_contacto: 'empresa',
    rol_decision: 'decisor',
    valores_custom: [
      { crm_campo_custom_id: 1, valor: 'WhatsApp' },
      { crm_campo_custom_id: 2, valor: '1984-11-02' },
      { crm_campo_custom_id: 3, valor: '1' },
      { crm_campo_custom_id: 4, valor: 'miradordelancla.test' },
      { crm_campo_custom_id: 5, valor: '45' },
    ],
  })
  // Shared by both chats; what differs, above all the number, is given to each.
  const common = { nombre_contacto: 'Trinidad Olguín', asignado_a: AGENT, canal: 'whatsapp' as const }
  // An older talk, from her other number.
  talk({ id: 9, ...common, estado: 'cerrada', telefono: '56981234148' }, 40 * 24, [
    ['<', '¿Hacen instalaciones en Viña del Mar?'],
    ['>', 'Sí, todas las semanas.'],
  ])
  talk(
    {
      id: LEAD_CHAT,
      ...common,
      telefono: '56981234149',
      tipo_contexto: 'crm',
      crm_contacto_id: LEAD,
      crm_empresa_id: lead.crm_empresa_id,
      crm_deal_id: 19,
    },
    4,
    [
      ['<', 'Hola, ¿tienen lista la propuesta del estacionamiento?'],
      ['>', 'Hola, Trinidad. Te la envío esta tarde.'],
    ],
  )
  // Six days ago, then yesterday: created oldest first, the order in which the notes are to be
  // shown.
  for (const [days, descripcion] of [
    [-6, 'Prefiere que la llamen después de las 11.'],
    [-1, 'El directorio aprobó el presupuesto.\nFalta la firma de la gerencia.'],
  ] as const)
    activities.create({
      actividad_type: ACTIVITY_OWNERS.contacto,
      actividad_id: LEAD,
      tipo: 'nota',
      descripcion,
      completada: false,
      creador_id: AGENT,
      archivos: [],
      conversacion_id: LEAD_CHAT,
      created_at: inDays(days),
    })
}

/**
 * Needs at least one line, since the last one supplies ultimo_mensaje. The fields are spread last,
 * so a caller can override any computed value.
 */
function talk(fields: Partial<StoredConversation> & { id: number }, hoursAgo: number, lines: Line[]) {
  const at = (line: number) => new Date(now() - hoursAgo * HOUR + line * 300_000).toISOString()
  inboxConversations.create({
    ultimo_mensaje: lines.at(-1)![1],
    ultimo_mensaje_at: at(lines.length - 1),
    ventana_inicio: at(0),
    ventana_expira: new Date(Date.parse(at(0)) + 24 * HOUR).toISOString(),
    created_at: at(0),
    ...fields,
  } as New<StoredConversation>)
  // Only sent messages get a read state and an author.
  for (const [line, [from, contenido]] of lines.entries())
    inboxMessages.create({
      conversacion_id: fields.id,
      tipo: 'text',
      contenido,
      direccion: from === '<' ? 'entrante' : 'saliente',
      created_at: at(line),
      ...(from === '>' && { estado: 'read', enviado_por: AGENT }),
    })
}
