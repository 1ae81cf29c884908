import type { InboxConversation, InboxMessage } from '@/messaging/model/officialInbox'
import type { Filling } from '@/messaging/officialInbox/templates/useFilling'
import { judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf } from '@/shell/forms/write'
import { mediaHeader, type TemplateSendRequest, variableNames } from '@/shell/templates/templates'

export type Receiver = { conversacion_id: number | string } | { telefono: string; nombre_contacto: string }

export type SendReply = {
  success?: boolean
  mensaje?: InboxMessage
  /** The one that a first message began. */
  conversacion?: InboxConversation
}

export function requestOf(
  { template, values, file }: Filling,
  receiver: Receiver,
  phone_number_id: string,
  flujo_id?: number,
): TemplateSendRequest {
  const media = template && mediaHeader(template)
  return {
    ...receiver,
    template_name: template?.name ?? '',
    language_code: template?.language ?? '',
    variables: template ? variableNames(template).map(name => values[name] ?? '') : [],
    phone_number_id,
    ...(flujo_id && { flujo_id }),
    ...(media && file && { header_media_type: media, header_media_url: file.url }),
    ...(media === 'DOCUMENT' && file && { header_media_filename: file.name || 'document' }),
  }
}

const TIMEOUT = 30_000

/**
 * Sends a template. The same one for the same contact counts as one message until the server has answered: customers get
 * it once, and it is billed once. By the `filling` the server knows it after a word was corrected, too.
 */
export async function sendTemplate(
  body: TemplateSendRequest,
  failed: string,
  filling: string,
): Promise<{ reply: SendReply } | { error: string }> {
  const isFirst = 'telefono' in body
  const url = route(`whatsapp.chat-oficial.${isFirst ? 'iniciar-conversacion-template' : 'enviar-template'}`)
  const outcome = await judgedCall<SendReply>('POST', url, { body, filling, timeout: TIMEOUT })
  if (outcome.kind === 'recorded') return { reply: outcome.data }
  const complaint = complaintOf(outcome)
  return { error: outcome.kind === 'unanswered' ? `${failed}. ${complaint}` : complaint }
}
