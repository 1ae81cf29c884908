/*
 * Fills the shared `Bubble` with what a message needs in the support portal: author, note label,
 * quoted reply, read mark, tools and reactions. Whether the customer wrote it himself settles most
 * of the layout: his own messages carry a read mark and no author, and the tools change sides.
 * Actions and the menu are passed in from the list, so a bubble changes nothing by itself.
 */
import type { ChatMessage } from '@/messaging/model/chat'
import { type ChatPerson, receiptKey } from '@/messaging/model/chatPeople'
import { NoteLabel, PortalAuthor, ReadReceiptMark } from '@/messaging/portals/portalMessages'
import { replyAuthorName } from '@/messaging/thread/authors'
import { Bubble, Quote } from '@/messaging/thread/Bubble'
import { highlightMentions } from '@/messaging/thread/body/formattedText'
import { MessageBody } from '@/messaging/thread/body/MessageBody'
import { shortened } from '@/messaging/thread/body/payload'
import { attachmentPreviewLabel } from '@/messaging/thread/chatHelpers'
import { MessageTools } from '@/messaging/thread/MessageTools'
import type { MessageActions } from '@/messaging/thread/messageActions'
import { ReactionChips } from '@/messaging/thread/reactions/ReactionChips'
import { groupReactions } from '@/messaging/thread/reactions/reactions'

type SupportMessageBubbleProps = {
  mensaje: ChatMessage
  mostrarAutor: boolean
  usuarioId: number
  actions: MessageActions
  onOpenMenu: (mensaje: ChatMessage, anchor: HTMLElement) => void
}

/**
 * The limit given to `shortened` for the text of a quoted message.
 */
const QUOTED = 80

/** One message between a customer and those who look after him. */
export function SupportMessageBubble(props: SupportMessageBubbleProps) {
  const { mensaje, mostrarAutor, usuarioId, actions, onOpenMenu } = props
  // A quote gets 📩 if a customer wrote the original and 👤 otherwise. An original without text,
  // such as a bare attachment, is quoted by the label of its `tipo_mensaje`.
  const { id, es_nota_interna, respuesta_a } = mensaje
  // Kind and number together, because staff and customers are numbered apart: the number alone
  // could mean either. Reactions and read receipts are both compared with this person.
  const me: ChatPerson = { tipo: 'portal', id: usuarioId }
  // Looks at the customer's id field alone, so a message that has none counts as the other side's.
  const esMio = mensaje.usuario_cliente_id === usuarioId
  return (
    <Bubble
      mensaje={mensaje}
      esMio={esMio}
      isNote={es_nota_interna}
      author={mostrarAutor && !esMio && <PortalAuthor mensaje={mensaje} />}
      top={
        <>
          {es_nota_interna && <NoteLabel />}
          {respuesta_a && (
            <Quote author={`${respuesta_a.usuario_cliente_id ? '📩' : '👤'} ${replyAuthorName(respuesta_a)}`}>
              {shortened(respuesta_a.contenido || attachmentPreviewLabel(respuesta_a.tipo_mensaje), QUOTED)}
            </Quote>
          )}
        </>
      }
      mark={esMio && <ReadReceiptMark mensaje={mensaje} senderKey={receiptKey(me)} />}
      tools={wasPointedAt => (
        <MessageTools
          {...{ mensaje, actions, onOpenMenu, wasPointedAt }}
          className={`-mb-1 bottom-full max-phone:top-0 max-phone:bottom-auto ${esMio ? 'right-1 max-phone:right-full' : 'left-1 max-phone:left-full'}`}
        />
      )}
      below={
        <ReactionChips
          reactions={groupReactions(mensaje.reacciones, me)}
          onToggle={actions.onToggleReaccion && (emoji => actions.onToggleReaccion?.(id, emoji))}
        />
      }
    >
      {renderSupportMessageBody(mensaje)}
    </Bubble>
  )
}

/**
 * A message may come without `contenido`; the empty string keeps `highlightMentions` supplied with
 * text.
 */
export const renderSupportMessageBody = (mensaje: ChatMessage) => (
  <MessageBody
    mensaje={mensaje}
    text={highlightMentions(mensaje.contenido ?? '', mensaje.menciones)}
    mapText="Ver en Google Maps ↗"
  />
)
