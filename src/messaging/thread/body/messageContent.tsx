import type { ChatMessage } from '@/messaging/model/chat'
import { renderFormattedText } from '@/messaging/thread/body/formattedText'
import { MessageBody } from '@/messaging/thread/body/MessageBody'

/** A message among colleagues. */
export const renderMessageContent = (mensaje: ChatMessage) => (
  <MessageBody
    mensaje={mensaje}
    text={renderFormattedText(mensaje.contenido, mensaje.menciones)}
    mapText="Ver en Google Maps"
  />
)
