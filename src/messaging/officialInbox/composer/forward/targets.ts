import { plainText } from '@/lib/plainText'
import { chatKey, type InboxConversation, isTemporary } from '@/messaging/model/officialInbox'

type Named = Pick<InboxConversation, 'telefono' | 'nombre_contacto' | 'username'>

/** Its phone, with a plus sign before plain digits; Messenger and Instagram know people by name alone. */
export function targetName({ telefono, nombre_contacto, username }: Named): string {
  if (telefono) return /^\d+$/.test(telefono) ? `+${telefono}` : telefono
  return nombre_contacto || username || 'Usuario'
}

/** Where a message of this conversation can go on to, as far as the search finds it. */
export function targetsFor(
  conversations: readonly InboxConversation[],
  source: InboxConversation,
  search: string,
): InboxConversation[] {
  const own = chatKey(source)
  const wanted = plainText(search)
  // A phone as people write it: "+56 9 …".
  const digits = /^[\d\s+()-]+$/.test(wanted) ? wanted.replace(/\D/g, '') : ''
  return conversations.filter(one => {
    if (isTemporary(one) || chatKey(one) === own) return false
    if (!wanted) return true
    const { telefono, nombre_contacto, username, ultimo_mensaje } = one
    if (digits && telefono?.replace(/\D/g, '').includes(digits)) return true
    return [telefono, nombre_contacto, username, ultimo_mensaje].some(
      text => text && plainText(text).includes(wanted),
    )
  })
}
