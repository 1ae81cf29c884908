/*
 * Works out whom a person may write to and how those people look in that person's contact list.
 * REACH turns the asker's key into the keys within reach, by the asker's kind. The searchable list
 * and the check on a requested contact both start from it, so the two can't disagree about who is
 * allowed. Keys join a kind and a number, as interno_4, because the same number can belong to
 * different people in different kinds. Nothing is kept between calls: reach is computed from the
 * records each time.
 */
import type { ChatContact } from '@/messaging/model/chat'
import { type PersonKind, personOfKey, type ReceiptKey } from '@/messaging/model/chatPeople'
import { people } from '../../accounts/users/records'
import { currentTenant } from '../../core/context'
import { notFound } from '../../core/refusals'
import { permissionsOf, type StaffUser, users } from '../../core/staff'
import { fold } from '../../core/text'
import { integer, oneOf, optional, required, validate } from '../../core/validation'
import { MAY as FIELD } from '../../fieldservice/permissions'
import { fieldPortalPeople } from '../../fieldservice/portal/customers'
import { servicePoints } from '../../fieldservice/records'
import { customers } from '../../support/portal/customers'
import {
  companyOf,
  connected,
  initialsOf,
  isStaff,
  mayChat,
  nameOf,
  positionOf,
  presenceOf,
  staffKey,
  supportSettings,
} from './people'

const MOST = 200

/** Whom somebody may begin to write to. */
const REACH: Record<PersonKind, (me: ReceiptKey) => ReceiptKey[]> = {
  // Colleagues without oneself, then the support portal's customers. People of the field portal
  // aren't among them.
  interno: me => [...colleagues(() => true, me), ...supportCustomers()],
  portal: () => {
    const { roles_visibles } = supportSettings()
    // One shared role is enough. If no roles are set as visible, some() finds nothing and the
    // customer reaches nobody.
    return colleagues(({ roles }) => roles.some(role => roles_visibles.includes(role)))
  },
  portal_fs: me => {
    // Undefined for somebody without a service point. The Boolean(point) test below then keeps
    // others without one from passing as neighbours, since undefined equals undefined.
    const point = fieldPortalPeople.find(personOfKey(me).id)?.punto_servicio_id
    const neighbours = fieldPortalPeople.where(
      one => Boolean(point) && one.punto_servicio_id === point && mayChat.portal_fs(one),
    )
    return [
      ...colleagues(user => permissionsOf(user).includes(FIELD.seeTickets)),
      ...neighbours.map(({ id }): ReceiptKey => `portal_fs_${id}`).filter(key => key !== me),
    ]
  },
}

const colleagues = (isMeant: (user: StaffUser) => boolean, except?: ReceiptKey) =>
  users
    .where(user => mayChat.interno(user) && isMeant(user))
    .map(staffKey)
    .filter(key => key !== except)

const supportCustomers = () =>
  customers.where(customer => mayChat.portal(customer)).map(({ id }): ReceiptKey => `portal_${id}`)

function shownContact(key: ReceiptKey, reader: ReceiptKey): Omit<ChatContact, 'online'> {
  const { tipo, id } = personOfKey(key)
  const nombre = nameOf(key)
  const common = { id, nombre, iniciales: initialsOf(nombre), tipo }
  if (tipo === 'interno') {
    const user = users.findOrFail(id)
    const side = personOfKey(reader).tipo
    return {
      ...common,
      // Each portal's list shows one of the two below the name.
      ...(side !== 'portal' && { email: user.email }),
      ...(side !== 'portal_fs' && { cargo: positionOf(user) }),
      ...(side === 'interno' && { es_externo: people.find(id)?.tipo_usuario === 'externo' }),
    }
  }
  const person = tipo === 'portal' ? customers.findOrFail(id) : fieldPortalPeople.findOrFail(id)
  const point = 'punto_servicio_id' in person ? servicePoints.find(person.punto_servicio_id) : undefined
  return {
    ...common,
    ...(isStaff(reader) && { email: person.email, cargo: person.cargo }),
    es_portal: true,
    empresa: companyOf(key),
    punto_servicio: point?.nombre ?? null,
  }
}

/** By name. The search also knows positions, companies and addresses. */
export function contactsFor(me: ReceiptKey, search: string): ChatContact[] {
  // An empty search matches everybody, as each text includes the empty one. The match runs over
  // the contact as this reader sees it, so a support customer can't find a colleague by an email
  // that his entry leaves out.
  const wanted = fold(search.trim())
  const isConnected = connected(currentTenant())
  return REACH[personOfKey(me).tipo](me)
    .map(key => ({ key, contact: shownContact(key, me) }))
    .filter(({ contact: { nombre, email, cargo, empresa } }) =>
      fold([nombre, email, cargo, empresa].filter(Boolean).join('\n')).includes(wanted),
    )
    .sort((a, b) => a.contact.nombre.localeCompare(b.contact.nombre, 'es'))
    .slice(0, MOST)
    .map(({ key, contact }) => ({ ...contact, online: presenceOf(key, isConnected) !== 'desconectado' }))
}

/**
 * Asks the whole reach and not the list, so somebody whom MOST cut off there can still be written
 * to.
 */
export const isWithinReach = (me: ReceiptKey, other: ReceiptKey) =>
  REACH[personOfKey(me).tipo](me).includes(other)

/** The contact that a request names by number and kind; only those whom the person could have found. */
export function askedContact(me: ReceiptKey): ReceiptKey {
  const { usuario_id, tipo } = validate({
    usuario_id: [required, integer],
    tipo: [optional, oneOf('interno', 'portal', 'portal_fs')],
  })
  // Without a kind the number means a colleague: usuario_id 3 alone gives interno_3. A person out
  // of reach and one who doesn't exist get the same refusal.
  const key: ReceiptKey = `${tipo ?? 'interno'}_${usuario_id}`
  if (!isWithinReach(me, key)) throw notFound('No encontramos a esta persona.')
  return key
}
