import type { ChatConversation, ChatParticipant, Receipts } from '@/messaging/model/chat'

/** Staff, customers of the support portal and those of the field-service portal are numbered apart. */
export type PersonKind = 'interno' | 'portal' | 'portal_fs'
export type ChatPerson = { tipo: PersonKind; id: number }

/** `interno_4`: names one person among all kinds. */
export type ReceiptKey = `${PersonKind}_${number}`

/** How records name a person: the field that is set tells the kind. */
export type PersonIds = {
  usuario_id?: number | null
  usuario_cliente_id?: number | null
  usuario_portal_fs_id?: number | null
}

export const ID_FIELDS = {
  interno: 'usuario_id',
  portal: 'usuario_cliente_id',
  portal_fs: 'usuario_portal_fs_id',
} as const satisfies Record<PersonKind, keyof PersonIds>

export const receiptKey = ({ tipo, id }: ChatPerson): ReceiptKey => `${tipo}_${id}`

export function personOfKey(key: ReceiptKey): ChatPerson {
  const at = key.lastIndexOf('_')
  return { tipo: key.slice(0, at) as PersonKind, id: Number(key.slice(at + 1)) }
}

/** The person that a participant, message or reaction belongs to; none for what the system wrote. */
export function personOf(record: PersonIds): ChatPerson | null {
  if (record.usuario_cliente_id) return { tipo: 'portal', id: record.usuario_cliente_id }
  if (record.usuario_portal_fs_id) return { tipo: 'portal_fs', id: record.usuario_portal_fs_id }
  return record.usuario_id ? { tipo: 'interno', id: record.usuario_id } : null
}

export const isPersons = (record: PersonIds, person: ChatPerson) => {
  const owner = personOf(record)
  return owner?.tipo === person.tipo && owner.id === person.id
}

export const idsOf = ({ tipo, id }: ChatPerson): PersonIds => ({ [ID_FIELDS[tipo]]: id })

export const ownParticipant = (
  { participantes }: Pick<ChatConversation, 'participantes'>,
  person: ChatPerson,
): ChatParticipant | undefined => participantes?.find(one => isPersons(one, person))

export const unreadIn = (conversation: Pick<ChatConversation, 'participantes'>, person: ChatPerson) =>
  ownParticipant(conversation, person)?.mensajes_no_leidos ?? 0

export const receiptsOf = (receipts: Receipts | undefined): ReceiptKey[] =>
  (Array.isArray(receipts) ? receipts : Object.keys(receipts ?? {})) as ReceiptKey[]
