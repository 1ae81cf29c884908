/*
 * Draws the open conversation as a header, a message list and a composer, all fed from one chat
 * object. ConversationBody takes the list and the composer as functions and hands them the props
 * it has worked out; this column adds the user, the closed state and the announcement rule. What
 * the page passes in header, thread and composer is spread last, so it wins over values set here.
 */
import type { ComponentProps } from 'react'
import type { AuthUser } from '@/lib/page'
import { ConversationBody } from '@/messaging/engine/ConversationBody'
import { isChatAdministrator } from '@/messaging/model/chat'
import { ChatComposer } from '@/messaging/team/ChatComposer'
import { ChatHeader } from '@/messaging/team/ChatHeader'
import type { InternalChat } from '@/messaging/team/useInternalChat'
import { ChatMessageList } from '@/messaging/thread/ChatMessageList'

type HeaderExtras = Pick<ComponentProps<typeof ChatHeader>, 'onIniciarLlamada' | 'onExportar'>
/**
 * Being spread last, a key given here overrides even when its value is undefined, which is how a
 * page withdraws a handler.
 */
type ThreadExtras = Partial<ComponentProps<typeof ChatMessageList>>
type ComposerExtras = Pick<ComponentProps<typeof ChatComposer>, 'participantes' | 'onCrearEncuesta'>

type ConversationColumnProps = {
  chat: InternalChat
  usuario: AuthUser
  onVolver: () => void
  /** What only some pages offer. */
  header?: HeaderExtras
  thread?: ThreadExtras
  composer?: ComposerExtras
}

/** The open conversation of the staff chat: who it is with, its messages, and where to write. */
export function ConversationColumn(props: ConversationColumnProps) {
  const { chat, usuario, onVolver, header, thread, composer } = props
  const { conversacionAbierta: open } = chat
  const isAdministrator = isChatAdministrator(usuario)
  // The pages decide by conversacionActiva whether to draw this column, so conversacionAbierta can
  // still be empty here.
  if (!open) return null
  // A 'cerrada' conversation disables the composer for administrators too, whereas esCanalAnuncios
  // reaches it as false for them. The id is part of the header's key: another conversation gets a
  // fresh header, without the local state of the last one.
  const { id, estado, es_canal_anuncios } = open
  return (
    <section
      aria-label="Conversación"
      className="chat-window flex min-h-0 min-w-0 flex-1 flex-col bg-background"
    >
      <ChatHeader
        key={`header ${id}`}
        conversacion={open}
        participantes={chat.participantes}
        usuarioId={usuario.id}
        esAdministrador={isAdministrator}
        onVolver={onVolver}
        onToggleAnclado={chat.toggleAnclado}
        onToggleSilenciado={chat.toggleSilenciado}
        onArchivar={chat.archivarConversacion}
        onObtenerParticipantes={chat.obtenerParticipantes}
        onAgregarParticipante={chat.agregarParticipante}
        onRemoverParticipante={chat.removerParticipante}
        onActualizarFotoGrupo={chat.actualizarFotoGrupo}
        contactos={chat.contactos}
        cargandoContactos={chat.cargandoContactos}
        onBuscarContactos={chat.cargarContactos}
        {...header}
      />
      <ConversationBody
        chat={chat}
        conversacionId={id}
        thread={messages => <ChatMessageList {...messages} usuarioId={usuario.id} {...thread} />}
        composer={writing => (
          <ChatComposer
            {...writing}
            onEnviarUbicacion={chat.enviarUbicacion}
            disabled={estado === 'cerrada'}
            esCanalAnuncios={Boolean(es_canal_anuncios) && !isAdministrator}
            {...composer}
          />
        )}
      />
    </section>
  )
}
