/*
 * Answers who a chat key stands for, and what that person may do, see and show. `personOfKey`
 * splits a key into a kind and an id; the kind then picks the collection to look in, the guard to
 * address and the rule for chatting. What is shown of a person also depends on the reader's kind.
 * Presence joins two sources: the live listeners of the company's channel, gathered by
 * `connected`, and the state that staff stored.
 */
import { fullName } from '@/lib/people'
import type { ChatParticipant } from '@/messaging/model/chat'
import {
  idsOf,
  type PersonIds,
  type PersonKind,
  personOfKey,
  type ReceiptKey,
} from '@/messaging/model/chatPeople'
import { positions } from '../../accounts/positions'
import type { Recipient } from '../../core/broadcast'
import { type Guard, personKey, staff } from '../../core/guards'
import { permissionsOf, type StaffUser, users } from '../../core/staff'
import { listenersOn } from '../../core/websocket'
import { companies } from '../../crm/records'
import {
  type FieldPortalPerson,
  fieldPortal,
  fieldPortalPeople,
  formerPortalPeople,
} from '../../fieldservice/portal/customers'
import { customers, type PortalCustomer, sectionsOf, supportPortal } from '../../support/portal/customers'
import { MAY } from '../permissions'
import { portalSettings, presences } from './records'

/**
 * The same id can occur in more than one kind, so guard and id together identify a person.
 * `connected` also searches this table backwards, from an entrance to its guard.
 */
const GUARDS: Record<PersonKind, Guard<{ id: number }>> = {
  interno: staff,
  portal: supportPortal.guard,
  portal_fs: fieldPortal.guard,
}

export const staffKey = ({ id }: { id: number }): ReceiptKey => `interno_${id}`

/**
 * Staff go by the bare id, customers by guard and id: `interno_7` gives 7, a `portal` key with id
 * 7 gives the support portal's guard with 7.
 */
export function recipientOf(key: ReceiptKey): Recipient {
  const { tipo, id } = personOfKey(key)
  return tipo === 'interno' ? id : { guard: GUARDS[tipo], id }
}

/** Colleagues of each other, or customers: what one side notes down the other doesn't read. */
export const isSameSide = (one: ReceiptKey, other: ReceiptKey) =>
  personOfKey(one).tipo === personOfKey(other).tipo

export const positionOf = ({ id_cargo }: StaffUser) => positions.find(id_cargo)?.nombre_cargo ?? null

type Known = { nombre: string; apellido: string; email?: string; cargo?: string | null }

export function recordOf(key: ReceiptKey): Known | undefined {
  const { tipo, id } = personOfKey(key)
  if (tipo === 'portal') return customers.find(id)
  // Whoever is no longer among the current people is looked for among the former, so that his old
  // messages keep a name.
  if (tipo === 'portal_fs') return fieldPortalPeople.find(id) ?? formerPortalPeople.find(id)
  return users.find(id)
}

export const nameOf = (key: ReceiptKey) => {
  const person = recordOf(key)
  return person ? fullName(person) : 'Usuario'
}

/**
 * Empty pieces from doubled spaces are dropped before the cut, so `word[0]` exists: "ana  maría
 * lópez" gives "AM".
 */
export const initialsOf = (name: string) =>
  name
    .split(' ')
    .filter(Boolean)
    .slice(0, 2)
    .map(word => word[0]!.toUpperCase())
    .join('')

export const isStaff = (key: ReceiptKey) => personOfKey(key).tipo === 'interno'

/** Customers get names and pictures: the rest is for colleagues. */
function shownStaff(user: StaffUser, reader: ReceiptKey) {
  // For a customer as reader the last spread adds nothing: `email`, `cargo` and `roles` are absent
  // from the result, not null.
  const { id, nombre, apellido, email, roles, foto_perfil_url } = user
  return {
    id,
    name: fullName(user),
    nombre,
    apellido,
    foto_perfil_url: foto_perfil_url ?? null,
    ...(isStaff(reader) && { email, cargo: positionOf(user), roles }),
  }
}

type ShownPerson = PersonIds & Pick<ChatParticipant, 'usuario' | 'usuario_cliente' | 'usuario_portal_fs'>

/** The person in the field of his kind, as messages and participants name him to a reader. */
export function shownPerson(key: ReceiptKey, reader: ReceiptKey): ShownPerson {
  // A person without a record still comes with his ids, and with null in the field of his kind.
  const person = personOfKey(key)
  const { id } = person
  if (person.tipo === 'interno') {
    const user = users.find(id)
    return { ...idsOf(person), usuario: user ? shownStaff(user, reader) : null }
  }
  const known = recordOf(key)
  const { nombre, apellido, email } = known ?? {}
  const shown = known && { id, nombre, apellido, ...(isStaff(reader) && { email }) }
  return person.tipo === 'portal'
    ? { ...idsOf(person), usuario_cliente: shown ?? null }
    : { ...idsOf(person), usuario_portal_fs: shown ? { ...shown, nombre_completo: nameOf(key) } : null }
}

/** The customer's company, as sales knows it. */
export function companyOf(key: ReceiptKey): string | null {
  const { tipo, id } = personOfKey(key)
  const customer = tipo === 'portal' ? customers.find(id) : undefined
  return companies.find(customer?.crm_empresa_id)?.nombre_empresa ?? null
}

/** What the administrators decided about the chat of the support portal, or what holds until they do. */
export const supportSettings = () =>
  portalSettings.all()[0] ?? { roles_visibles: [] as string[], chat_habilitado: true }

export const mayChat = {
  interno: (user: StaffUser) => user.estado_usuario === 'Activo' && permissionsOf(user).includes(MAY.chat),
  portal: (customer: PortalCustomer) =>
    customer.activo && sectionsOf(customer).includes('chat') && supportSettings().chat_habilitado,
  portal_fs: (person: FieldPortalPerson) => person.activo && person.chat_habilitado,
}

/** Whether somebody whom the chat knows could read an answer. */
export function canChat(key: ReceiptKey): boolean {
  // A key without a record counts as no. Unlike `recordOf`, this doesn't look among the former
  // people of the field portal: they keep a name but can't chat.
  const { tipo, id } = personOfKey(key)
  if (tipo === 'interno') {
    const user = users.find(id)
    return user !== undefined && mayChat.interno(user)
  }
  if (tipo === 'portal') {
    const customer = customers.find(id)
    return customer !== undefined && mayChat.portal(customer)
  }
  const person = fieldPortalPeople.find(id)
  return person !== undefined && mayChat.portal_fs(person)
}

/** Those of the company who have a page open, whatever they chose to show. */
export function connected(company: number): (key: ReceiptKey) => boolean {
  // The set is filled once, when `connected` is called, and the returned function only looks keys
  // up. Whoever opens or closes a page afterwards isn't noticed, so each request needs a fresh
  // one.
  const keys = new Set(
    listenersOn(`chat-empresa.${company}`).flatMap(({ session, entrance }) => {
      // The entrance tells the kind of listener, and its guard reads the person from the session.
      // A listener without either gives an empty list, which `flatMap` drops.
      const guard = Object.values(GUARDS).find(one => one.entrance === entrance)
      const person = guard?.who(session)
      return guard && person ? personKey(guard, person) : []
    }),
  )
  return key => {
    const { tipo, id } = personOfKey(key)
    return keys.has(personKey(GUARDS[tipo], { id }))
  }
}

/** What others see of somebody: whoever is away or wants to be unseen looks disconnected. */
export function presenceOf(key: ReceiptKey, isConnected: (key: ReceiptKey) => boolean) {
  if (!isConnected(key)) return 'desconectado'
  const { tipo, id } = personOfKey(key)
  // Stored states go by staff id alone, so the kind is checked first: a customer with the same id
  // would otherwise show a colleague's state. Customers, and staff who never chose, count as
  // "disponible".
  const chosen = (tipo === 'interno' ? presences.find(id)?.estado : undefined) ?? 'disponible'
  return chosen === 'invisible' ? 'desconectado' : chosen
}
