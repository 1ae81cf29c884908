import { Fragment, type ReactNode } from 'react'
import { ChatError } from '@/messaging/engine/ChatError'
import type { ComposerOptions } from '@/messaging/engine/composer/useComposer'
import type { ChatEngine } from '@/messaging/engine/useChatEngine'
import type { ThreadProps } from '@/messaging/thread/ThreadFrame'

type ConversationBodyProps = {
  chat: ChatEngine
  conversacionId: number
  /** Draws the messages. */
  thread: (messages: Omit<ThreadProps, 'onDrop'>) => ReactNode
  /** Draws where the next one is written. */
  composer: (writing: Omit<ComposerOptions, 'participantes' | 'esNotaInterna'>) => ReactNode
}

/** What all chats have below the head of the open conversation. Each draws its own messages and composer. */
export const ConversationBody = (props: ConversationBodyProps) => {
  const { chat, conversacionId, thread, composer } = props
  return (
    <Fragment key={conversacionId}>
      {thread({
        conversacionId,
        mensajes: chat.mensajes,
        cargando: chat.cargandoMensajes,
        porEnviar: chat.porEnviar,
        hayMas: chat.hayMasMensajes,
        onCargarMas: chat.cargarMasMensajes,
        tipeandoUsuarios: chat.tipeandoUsuarios,
      })}
      <ChatError error={chat.error} onCerrar={() => chat.setError(null)} />
      {composer({
        conversacionId,
        onEnviarMensaje: chat.enviarMensaje,
        onEnviarAdjuntos: chat.enviarAdjuntos,
        onTipeando: chat.notificarTipeando,
      })}
    </Fragment>
  )
}
