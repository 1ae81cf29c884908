import type { InboxMessage } from '@/messaging/model/officialInbox'
import { fieldsOf, textOf } from '@/messaging/thread/body/payload'
import type { Visit } from '../core/context'
import { guardedFiles } from '../core/guardedFiles'
import { collection } from '../core/records'
import { permissionsOf, type StaffUser } from '../core/staff'
import * as gateway from './gateway/records'
import * as inbox from './officialInbox/records'
import { MAY } from './permissions'

/** Files that belong to no message yet, such as the pictures of templates: the company's people may use them. */
export const readyFiles = collection<{ id: number; address: string; nombre?: string | null }>(
  'inbox_archivos',
)

type WithFile = Pick<InboxMessage, 'media_url' | 'webhook_payload'>

/** The file that a message holds, or that a template shows above its text. */
export const fileOfMessage = ({ media_url, webhook_payload }: WithFile): string =>
  media_url || textOf(fieldsOf(webhook_payload).header_media_url)

/** Whoever may open a conversation reads its files. Forwarded ones stand in several. */
function inConversations(user: StaffUser, address: string) {
  const held = permissionsOf(user)
  const official = inbox.inboxMessages.first(
    one =>
      fileOfMessage(one) === address &&
      inbox.isOpenTo(user, inbox.inboxConversations.findOrFail(one.conversacion_id)),
  )
  if (official && held.includes(MAY.readInbox)) return { name: official.media_filename }
  const merchants = gateway.gatewayMessages.first(
    one =>
      fieldsOf(one.metadata).media_url === address &&
      gateway.isOpenTo(user, gateway.gatewayConversations.findOrFail(one.conversacion_id)),
  )
  if (merchants && held.includes(MAY.readGateway))
    return { name: textOf(fieldsOf(merchants.metadata).filename) }
}

function findFor({ user }: Visit<StaffUser | null>, address: string) {
  if (!user) return undefined
  const ready = readyFiles.first({ address })
  return ready ? { name: ready.nombre } : inConversations(user, address)
}

export default ['inbox', 'textmebot', 'plantillas'].map(folder => guardedFiles(folder, findFor))
