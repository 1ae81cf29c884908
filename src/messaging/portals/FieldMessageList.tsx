/*
 * Fills the shared `ThreadFrame` with bubbles for a field-service conversation. The frame calls
 * back for each message and says whether it opens a run; the bubble combines that with whether the
 * viewer wrote it to decide on author, note label and receipt.
 */
import type { ChatMessage } from '@/messaging/model/chat'
import { type ChatPerson, isPersons, receiptKey } from '@/messaging/model/chatPeople'
import { NoteLabel, PortalAuthor, ReadReceiptMark } from '@/messaging/portals/portalMessages'
import { Bubble, Quote } from '@/messaging/thread/Bubble'
import { MessageBody } from '@/messaging/thread/body/MessageBody'
import { shortened } from '@/messaging/thread/body/payload'
import { attachmentPreviewLabel } from '@/messaging/thread/chatHelpers'
import { ThreadFrame, type ThreadProps } from '@/messaging/thread/ThreadFrame'

type FieldMessageListProps = ThreadProps & {
  /** Whoever reads: a customer of the field-service portal, or staff. */
  viewer: ChatPerson
}

/** What the people of a service point and the company wrote to each other. */
export const FieldMessageList = ({ viewer, ...thread }: FieldMessageListProps) => (
  <ThreadFrame {...thread}>
    {(mensaje, { opensRun }) => (
      <PortalMessageBubble mensaje={mensaje} mostrarAutor={opensRun} viewer={viewer} />
    )}
  </ThreadFrame>
)

/**
 * The limit handed to `shortened` for the text of a quoted message.
 */
const QUOTED = 60

type PortalMessageBubbleProps = { mensaje: ChatMessage; mostrarAutor: boolean; viewer: ChatPerson }

function PortalMessageBubble({ mensaje, mostrarAutor, viewer }: PortalMessageBubbleProps) {
  const { es_interno, respuesta_a } = mensaje
  // Splits the extras between the two sides: the author's name and the note label appear on other
  // people's messages, the receipt mark on the viewer's own. A name also needs `mostrarAutor`. A
  // quoted message without text is named by its attachment type.
  const esMio = isPersons(mensaje, viewer)
  return (
    <Bubble
      mensaje={mensaje}
      esMio={esMio}
      isNote={es_interno}
      author={mostrarAutor && !esMio && <PortalAuthor mensaje={mensaje} />}
      top={
        <>
          {respuesta_a && (
            <Quote>
              ↩ {shortened(respuesta_a.contenido || attachmentPreviewLabel(respuesta_a.tipo_mensaje), QUOTED)}
            </Quote>
          )}
          {es_interno && !esMio && <NoteLabel />}
        </>
      }
      mark={esMio && <ReadReceiptMark mensaje={mensaje} senderKey={receiptKey(viewer)} />}
    >
      {renderFieldMessageBody(mensaje)}
    </Bubble>
  )
}

/**
 * Exported, so the same body can be drawn outside a bubble. A message without metadata passes no
 * address.
 */
export const renderFieldMessageBody = (mensaje: ChatMessage) => (
  <MessageBody
    mensaje={mensaje}
    text={mensaje.contenido}
    mapText="Ver en Google Maps ↗"
    address={mensaje.metadata?.direccion}
  />
)
