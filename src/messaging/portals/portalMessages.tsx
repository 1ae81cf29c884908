/*
 * Small parts that portal messages are put together from: the author line, the read mark and the
 * label of internal notes. They work from the message they are given and keep no state.
 */
import { Check, CheckCheck } from 'lucide-react'
import type { ChatMessage } from '@/messaging/model/chat'
import { type ReceiptKey, receiptsOf } from '@/messaging/model/chatPeople'
import { AuthorLine } from '@/messaging/thread/Bubble'

/** Who wrote a message, as the server names him to customers. */
export const PortalAuthor = ({ mensaje }: { mensaje: ChatMessage }) => (
  <AuthorLine
    nombre={mensaje.autor_nombre || 'Usuario'}
    iniciales={mensaje.autor_iniciales || '?'}
    isCustomer={mensaje.autor_tipo === 'portal'}
  />
)

type ReadReceiptMarkProps = { mensaje: ChatMessage; senderKey: ReceiptKey }

/** Customers learn whether somebody has read it, not who. */
export function ReadReceiptMark({ mensaje, senderKey }: ReadReceiptMarkProps) {
  // The sender's own receipt proves nothing. With `portal_4` as sender, receipts of `portal_4`
  // alone give "Enviado"; one more from `interno_1` gives "Leído".
  const isRead = receiptsOf(mensaje.leido_por).some(key => key !== senderKey)
  const label = isRead ? 'Leído' : 'Enviado'
  return (
    <span role="img" aria-label={label} title={label}>
      {isRead ? (
        <CheckCheck className="size-3.5 text-success-ink" aria-hidden />
      ) : (
        <Check className="size-3.5 opacity-60" aria-hidden />
      )}
    </span>
  )
}

export const NoteLabel = () => <p className="font-medium text-2xs text-warning-ink">🔒 Nota interna</p>
