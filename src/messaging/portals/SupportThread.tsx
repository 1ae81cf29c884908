import { ChatError } from '@/messaging/engine/ChatError'
import { replyTo, sendDropped } from '@/messaging/engine/composer/drafts'
import { type ChatConversation, mayWriteIn } from '@/messaging/model/chat'
import { SupportChatComposer } from '@/messaging/portals/SupportChatComposer'
import { SupportMessageList } from '@/messaging/portals/SupportMessageList'
import { getMentionCandidates } from '@/messaging/portals/supportNames'
import type { SupportChat } from '@/messaging/portals/useSupportChat'

type SupportThreadProps = { chat: SupportChat; conversacion: ChatConversation; usuarioId: number }

/** The messages of one conversation and where the next one is written. Mount anew for another conversation. */
export function SupportThread({ chat, conversacion, usuarioId }: SupportThreadProps) {
  const { id, contexto_type } = conversacion
  const mayWrite = mayWriteIn(conversacion, { isAdministrator: false })
  return (
    <>
      <SupportMessageList
        usuarioId={usuarioId}
        mensajes={chat.mensajes}
        cargando={chat.cargandoMensajes}
        hayMas={chat.hayMasMensajes}
        onCargarMas={chat.cargarMasMensajes}
        tipeandoUsuarios={chat.tipeandoUsuarios}
        onReply={mayWrite ? replyTo : undefined}
        onToggleReaccion={chat.toggleReaccion}
        onToggleFijado={mayWrite ? chat.toggleFijado : undefined}
        onDrop={mayWrite ? sendDropped(id, chat.enviarAdjuntos) : undefined}
      />
      <ChatError error={chat.error} onCerrar={() => chat.setError(null)} />
      <SupportChatComposer
        conversacionId={id}
        onEnviarMensaje={chat.enviarMensaje}
        onEnviarAdjuntos={chat.enviarAdjuntos}
        onTipeando={chat.notificarTipeando}
        enviando={chat.enviando}
        disabled={!mayWrite}
        participantes={getMentionCandidates(conversacion)}
        permitirNotasInternas={Boolean(contexto_type)}
      />
    </>
  )
}
