/*
 * Draws one message of an internal conversation by filling the slots of the general Bubble:
 * author, labels and quote on top, marks beside the time, tools at its side, reactions and answers
 * below. The body is a poll card or the usual content, followed by the link preview. It keeps no
 * state: what a press does goes out through `actions` and `onOpenMenu`, and a control whose action
 * is missing is left out or gets no handler.
 */
import { Forward, Star } from 'lucide-react'
import type { ReactNode } from 'react'
import { counted } from '@/lib/format'
import { type ChatMessage, type ChatParticipant, pollOf } from '@/messaging/model/chat'
import { AuthorHoverCard } from '@/messaging/thread/AuthorHoverCard'
import { replyAuthorName, resolveAuthor } from '@/messaging/thread/authors'
import { AuthorLine, Bubble, Quote } from '@/messaging/thread/Bubble'
import { LinkPreviewCard } from '@/messaging/thread/body/LinkPreviewCard'
import { renderMessageContent } from '@/messaging/thread/body/messageContent'
import { attachmentPreviewLabel } from '@/messaging/thread/chatHelpers'
import { MessageTools } from '@/messaging/thread/MessageTools'
import type { MessageActions } from '@/messaging/thread/messageActions'
import { PollCard } from '@/messaging/thread/polls/PollCard'
import { ReadReceiptsPopover } from '@/messaging/thread/ReadReceiptsPopover'
import { ReactionChips } from '@/messaging/thread/reactions/ReactionChips'
import { groupReactions } from '@/messaging/thread/reactions/reactions'

type ChatMessageBubbleProps = {
  mensaje: ChatMessage
  /**
   * True for the first message of a run by the same author. Own messages stay without a name even
   * then.
   */
  mostrarAutor: boolean
  usuarioId: number
  participantes: readonly ChatParticipant[]
  actions: MessageActions
  /**
   * Gets the element to hang the menu on, because the list draws the menu and not this row.
   */
  onOpenMenu: (mensaje: ChatMessage, anchor: HTMLElement) => void
}

/** One message among colleagues. */
export function ChatMessageBubble(props: ChatMessageBubbleProps) {
  const { mensaje, mostrarAutor, usuarioId, participantes, actions, onOpenMenu } = props
  // A message that comes without a count of answers is treated as having none, which hides the
  // link to its thread.
  const { id, es_nota_interna, es_interno, respuesta_a, respuestas_count = 0, link_preview } = mensaje
  // Decides more than the side: own messages show read receipts in place of an author, and their
  // tools stand to the left of the bubble, where there is room.
  const esMio = mensaje.usuario_id === usuarioId
  const author = resolveAuthor(mensaje)
  // Asked once here, since a poll replaces the normal content instead of standing next to it.
  const isPoll = pollOf(mensaje) !== null
  // A photo without words can't be copied, and some pages offer nothing else.
  const hasMenu = Boolean(mensaje.contenido) || Object.values(actions).some(Boolean)
  // Bubble itself drops the top, marks, tools and what is below for a deleted message, so none of
  // these slots checks for that. A quoted message without words, such as a photo, is named by its
  // type instead. Reactions are grouped with the reader's own identity, type "interno" and id, so
  // that his can be told from the others'.
  return (
    <Bubble
      mensaje={mensaje}
      esMio={esMio}
      isNote={Boolean(es_nota_interna || es_interno)}
      author={
        mostrarAutor &&
        !esMio && (
          <AuthorHoverCard autor={author}>
            <AuthorLine {...author} isCustomer={author.esPortal} />
          </AuthorHoverCard>
        )
      }
      top={
        <>
          {(es_nota_interna || es_interno) && <Label>🔒 Nota interna</Label>}
          {mensaje.reenviado && (
            <Label>
              <Forward className="size-3" aria-hidden /> Reenviado
            </Label>
          )}
          {respuesta_a && (
            <Quote author={replyAuthorName(respuesta_a)}>
              {respuesta_a.contenido || attachmentPreviewLabel(respuesta_a.tipo_mensaje)}
            </Quote>
          )}
        </>
      }
      mark={
        <>
          {mensaje.es_favorito && (
            <Star className="size-3 fill-warning text-warning" role="img" aria-label="Favorito" />
          )}
          {esMio && <ReadReceiptsPopover mensaje={mensaje} participantes={participantes} />}
        </>
      }
      tools={wasPointedAt =>
        hasMenu && (
          <MessageTools
            {...{ mensaje, actions, onOpenMenu, wasPointedAt }}
            className={esMio ? 'top-0 right-full mr-1' : 'top-0 left-full ml-1'}
          />
        )
      }
      below={
        <>
          <ReactionChips
            reactions={groupReactions(mensaje.reacciones, { tipo: 'interno', id: usuarioId })}
            onToggle={actions.onToggleReaccion && (emoji => actions.onToggleReaccion?.(id, emoji))}
          />
          {respuestas_count > 0 && actions.onAbrirHilo && (
            <button
              type="button"
              onClick={() => actions.onAbrirHilo?.(mensaje)}
              className="mt-0.5 px-1 text-primary-ink text-xs hover:underline max-phone:py-1.5"
            >
              {counted(respuestas_count, 'respuesta')}
            </button>
          )}
        </>
      }
    >
      {isPoll ? (
        <PollCard
          mensaje={mensaje}
          usuarioId={usuarioId}
          onVotar={actions.onVotarEncuesta}
          onCerrar={actions.onCerrarEncuesta}
        />
      ) : (
        renderMessageContent(mensaje)
      )}
      <LinkPreviewCard preview={link_preview} />
    </Bubble>
  )
}

/**
 * For the small lines above a message's words, such as internal note or forwarded.
 */
const Label = ({ children }: { children: ReactNode }) => (
  <p className="flex items-center gap-1 text-2xs text-muted-foreground">{children}</p>
)
