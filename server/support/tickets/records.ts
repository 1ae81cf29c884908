import { fullName } from '@/lib/people'
import type { ActionKind } from '@/support/model/actionLog'
import type { SupportCategory } from '@/support/model/categories'
import { type TicketNumberingSettings, ticketNumber, USUAL_NUMBERING } from '@/support/model/numbering'
import type {
  SupportTicket,
  SupportTicketFile,
  SupportTicketReply,
  TicketCustomer,
  TicketEvent,
} from '@/support/model/ticket'
import { holdsWork } from '../../accounts/users/openWork'
import { type Audience, broadcast } from '../../core/broadcast'
import { now } from '../../core/clock'
import { currentTenant } from '../../core/context'
import { localDay } from '../../core/days'
import { collection, type New, type Saved } from '../../core/records'
import { storePrivate } from '../../core/storage'
import { companies } from '../../crm/records'
import { customers, type PortalCustomer } from '../portal/customers'
import { mailAbout } from './mails'

/** Where a file belongs: a ticket itself, or one of its answers. */
type StoredFile = SupportTicketFile & { ticket_id: number; respuesta_id: number | null }
export type StoredReply = Omit<SupportTicketReply, 'archivos' | 'created_at'> & { ticket_id: number }
export type Ticket = Pick<
  SupportTicket,
  | 'id'
  | 'numero_ticket'
  | 'asunto'
  | 'descripcion'
  | 'estado'
  | 'prioridad'
  | 'agente_asignado_id'
  | 'calificacion'
> & {
  categoria_id: number | null
  /** Who asked, of the portal's customers. */
  usuario_cliente_id: number | null
  /** That customer, since the account is gone. */
  cliente_eliminado?: TicketCustomer
  /** Whose work the customer rated: another agent may have taken over since. */
  agente_calificado_id?: number | null
  /** Its customer took it up again since the rating, and rates how it ends then. */
  por_recalificar?: boolean
  cc_emails: string[]
  fecha_resolucion: string | null
  resolucion?: string | null
  /** Of the sequence behind its number. */
  secuencia: number
}

export const tickets = collection<Ticket>('soporte_tickets', {
  defaults: {
    estado: 'nuevo',
    prioridad: 'media',
    agente_asignado_id: null,
    categoria_id: null,
    usuario_cliente_id: null,
    cc_emails: [],
    calificacion: null,
    fecha_resolucion: null,
  },
})
holdsWork('ticket de soporte', 'tickets de soporte', person =>
  tickets.count(one => one.agente_asignado_id === person && !['resuelto', 'cerrado'].includes(one.estado)),
)
export const replies = collection<StoredReply>('soporte_respuestas')
export const ticketFiles = collection<StoredFile>('soporte_archivos')
export const categories = collection<Omit<SupportCategory, 'tickets_count'>>('soporte_categorias', {
  defaults: { icono: 'tag', color: '#3B82F6', orden: 0, activo: true },
})
export const numberingSettings = collection<TicketNumberingSettings & { id: number }>('soporte_configuracion')

/** One entry for the ticket's history and the company's log. Of notes the customer hears nothing. */
type Action = {
  id: number
  ticket_id: number
  usuario_id: number | null
  usuario_nombre: string
  accion: ActionKind | 'creado' | 'cerrado'
  descripcion: string
  valor_anterior?: string | null
  valor_nuevo?: string | null
  es_interno: boolean
}
export const actions = collection<Action>('soporte_acciones')

/** An agent, a customer, or nobody at the keyboard. */
type Author = { id: number; nombre: string; apellido?: string | null; esCliente?: boolean }

type Done = Pick<Action, 'accion' | 'descripcion'> &
  Partial<Pick<Action, 'valor_anterior' | 'valor_nuevo' | 'es_interno'>>

/** Every write to a ticket goes through here: it is stored, and noted in its history and in the log. */
export function changeTicket(
  author: Author,
  ticket: Pick<Ticket, 'id'>,
  changes: Partial<Ticket>,
  done: Done,
): Saved<Ticket> {
  actions.create({
    ticket_id: ticket.id,
    usuario_id: author.esCliente ? null : author.id,
    usuario_nombre: fullName(author),
    es_interno: false,
    ...done,
  })
  return tickets.update(ticket.id, changes)
}

export const numbering = (): TicketNumberingSettings => ({
  ...USUAL_NUMBERING,
  ...numberingSettings.all()[0],
})

type Draft = Pick<Ticket, 'asunto' | 'descripcion'> & Partial<New<Ticket>> & { archivos?: File[] }

/** A new ticket, with the next number that nobody has. */
export async function openTicket(author: Author, { archivos = [], ...draft }: Draft): Promise<Saved<Ticket>> {
  const ticket = createTicket(draft)
  changeTicket(author, ticket, {}, { accion: 'creado', descripcion: `${fullName(author)} creó el ticket` })
  await keepFiles(author, ticket, archivos)
  return ticket
}

type Numbered = Pick<Ticket, 'secuencia' | 'numero_ticket'>

/** Of deleted tickets: their numbers stand in letters and mails, and never mean another request. */
const spentNumbers = collection<Numbered & { id: number }>('soporte_numeros_gastados')

export function deleteTicket(author: Author, { id, asunto }: Pick<Ticket, 'id' | 'asunto'>) {
  const { secuencia, numero_ticket } = tickets.find(id)!
  const descripcion = `${fullName(author)} eliminó el ticket #${numero_ticket}: ${asunto}`
  changeTicket(author, { id }, {}, { accion: 'eliminado', descripcion })
  tickets.remove(id)
  spentNumbers.create({ secuencia, numero_ticket })
  tellAgents({ id, eliminado: true }, user => user.id !== author.id)
}

/** Gives one number after the other that nobody has. Looking for the first goes through all tickets. */
export function freeNumbers(): () => Numbered {
  const settings = numbering()
  const year = Number(localDay(now()).slice(0, 4))
  const all: readonly Numbered[] = [...tickets.all(), ...spentNumbers.all()]
  const taken = new Set(all.map(({ numero_ticket }) => numero_ticket))
  const last = all.reduce((highest, { secuencia }) => Math.max(highest, secuencia), 0)
  let next = Math.max(settings.ticket_numero_inicio, last + 1)
  return () => {
    while (taken.has(ticketNumber(settings, next, year))) next++
    const secuencia = next++
    return { secuencia, numero_ticket: ticketNumber(settings, secuencia, year) }
  }
}

export const createTicket = (draft: Omit<Draft, 'archivos'>, number = freeNumbers()()): Saved<Ticket> =>
  tickets.create({ ...draft, ...number } as New<Ticket>)

type Belonging = { reply?: Pick<StoredReply, 'es_interno'> & { id: number }; isVoice?: boolean }

/** Files of the ticket itself, or of one of its answers. */
export async function keepFiles(
  author: Author,
  ticket: Pick<Ticket, 'id'>,
  files: File[],
  { reply, isVoice: es_audio = false }: Belonging = {},
) {
  if (files.length === 0) return
  for (const file of files) {
    ticketFiles.create({
      ticket_id: ticket.id,
      respuesta_id: reply?.id ?? null,
      ruta: await storePrivate(file, 'soporte'),
      nombre_original: file.name,
      ...(es_audio && { es_audio }),
    })
  }
  const what = es_audio ? 'una nota de voz' : files.map(({ name }) => name).join(', ')
  const done = { accion: 'archivo_subido', descripcion: `${fullName(author)} adjuntó ${what}` } as const
  changeTicket(author, ticket, {}, { ...done, es_interno: reply?.es_interno ?? false })
}

type Answer = { mensaje: string; es_interno?: boolean; archivos?: File[]; audio?: File }

/** An answer or a note. Answers are mailed to the customer and to the copies, notes to nobody. */
export async function answerTicket(
  author: Author,
  ticket: Saved<Ticket>,
  { mensaje, es_interno = false, archivos = [], audio }: Answer,
  changes: Partial<Ticket> = {},
) {
  const reply = replies.create({
    ticket_id: ticket.id,
    mensaje,
    es_interno,
    autor_tipo: author.esCliente ? 'cliente' : 'agente',
    autor_nombre: fullName(author),
  })
  await keepFiles(author, ticket, archivos, { reply })
  if (audio) await keepFiles(author, ticket, [audio], { reply, isVoice: true })
  changeTicket(author, ticket, changes, {
    accion: 'respuesta_agregada',
    descripcion: es_interno ? `${fullName(author)} dejó una nota interna` : `${fullName(author)} respondió`,
    es_interno,
  })
  if (!es_interno && !author.esCliente) mailAbout(ticket, mensaje)
  return reply
}

/** Who somebody is, for agents and for a ticket that outlives the account. */
export function shownCustomer(customer: PortalCustomer): TicketCustomer {
  const { id, nombre, apellido, email, telefono, cargo, crm_empresa_id } = customer
  const company = companies.find(crm_empresa_id)
  const crm_empresa = company ? { nombre_empresa: company.nombre_empresa } : null
  return { id, nombre, apellido, email, telefono, cargo, crm_empresa }
}

/** Who asked: with an account that is gone, as its ticket remembers. */
export function customerOf({ usuario_cliente_id, cliente_eliminado }: Ticket): TicketCustomer | null {
  const customer = customers.find(usuario_cliente_id)
  return customer ? shownCustomer(customer) : (cliente_eliminado ?? null)
}

/** Agents who have the ticket open see what a colleague or the customer did. */
const tellAgents = (event: TicketEvent, only?: Audience) =>
  broadcast(`empresa.${currentTenant()}`, '.SoporteTicketEvent', event, { only })

tickets.afterWrite(({ action, record: { id } }) => {
  if (action === 'updated') tellAgents({ id })
})

customers.whenSaved(({ action, record }) => {
  if (action !== 'removed') return
  for (const { id } of tickets.where({ usuario_cliente_id: record.id })) {
    tickets.update(id, { cliente_eliminado: shownCustomer(record) })
  }
})
