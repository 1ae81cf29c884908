import type { InboxMessage } from '@/messaging/model/officialInbox'
import { fieldsOf, firstText, textsOf } from '@/messaging/thread/body/payload'

/** What a template says with its values in it. Some records hold only its name, others its text with the gaps still open. */
export function templateText({
  contenido,
  webhook_payload,
}: Pick<InboxMessage, 'contenido' | 'webhook_payload'>) {
  const payload = fieldsOf(webhook_payload)
  const values = textsOf(payload.variables)
  const body = firstText(payload.body)
  const anyBody = firstText(body, payload.template_body)
  const written = contenido ?? ''
  const text =
    anyBody && (!written || written.includes('Template:'))
      ? anyBody.replace(/\{\{(\d+)\}\}/g, (gap, number) => values[Number(number) - 1] ?? gap)
      : written
  if (!text.includes('{{') || !body || values.length === 0) return text
  // Named gaps are filled in their order.
  let place = 0
  const filled = body.replace(/\{\{.*?\}\}/g, gap => values[place++] || gap)
  return filled.includes('{{') ? text : filled
}
