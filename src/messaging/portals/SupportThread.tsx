/*
 * Joins the messages of one conversation to its composer through `ConversationBody`, which
 * supplies the props of both. What the customer may do there is decided here, from the
 * conversation itself.
 */
import { ConversationBody } from '@/messaging/engine/ConversationBody'
import { replyTo } from '@/messaging/engine/composer/drafts'
import { type ChatConversation, mayWriteIn } from '@/messaging/model/chat'
import { SupportChatComposer } from '@/messaging/portals/SupportChatComposer'
import { SupportMessageList } from '@/messaging/portals/SupportMessageList'
import { getMentionCandidates } from '@/messaging/portals/supportNames'
import type { SupportChat } from '@/messaging/portals/useSupportChat'

type SupportThreadProps = { chat: SupportChat; conversacion: ChatConversation; usuarioId: number }

/** The messages of one conversation and where the next one is written. */
export function SupportThread({ chat, conversacion, usuarioId }: SupportThreadProps) {
  // Having a context at all is what permits internal notes; null or an empty string rules them
  // out.
  const { id, contexto_type } = conversacion
  // Without this right, dropping files, replying and pinning get undefined in place of a handler,
  // and the composer is disabled. Reactions don't depend on it.
  const mayWrite = mayWriteIn(conversacion, { isAdministrator: false })
  return (
    <ConversationBody
      chat={chat}
      conversacionId={id}
      thread={messages => (
        <SupportMessageList
          {...messages}
          usuarioId={usuarioId}
          onDrop={mayWrite ? files => void chat.enviarAdjuntos(files) : undefined}
          onReply={mayWrite ? replyTo : undefined}
          onToggleReaccion={chat.toggleReaccion}
          onToggleFijado={mayWrite ? chat.toggleFijado : undefined}
        />
      )}
      composer={writing => (
        <SupportChatComposer
          {...writing}
          disabled={!mayWrite}
          participantes={getMentionCandidates(conversacion)}
          permitirNotasInternas={Boolean(contexto_type)}
        />
      )}
    />
  )
}
