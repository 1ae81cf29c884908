/*
 * Fills the left side of the chat with one of three views, chosen by page.panel: creating a group,
 * picking a contact, or the list of conversations. The two pickers and the list share one contact
 * directory from the chat, and choices go back through page. Both pages of the staff chat use it
 * and differ in the extras they pass.
 */
import type { ComponentProps } from 'react'
import { ChatConversationList } from '@/messaging/conversations/ChatConversationList'
import { NewGroupView } from '@/messaging/conversations/NewGroupView'
import type { useChatPage } from '@/messaging/team/useChatPage'
import type { InternalChat } from '@/messaging/team/useInternalChat'
import { NewConversationPicker } from '@/messaging/thread/NewConversationPicker'

type ListProps = ComponentProps<typeof ChatConversationList>

/**
 * These four props go through to the list untouched. The group and contact views don't receive
 * them.
 */
type LeftColumnProps = Pick<
  ListProps,
  'extraActions' | 'estadosUsuarios' | 'miEstado' | 'onActualizarEstado'
> & {
  chat: InternalChat
  page: ReturnType<typeof useChatPage>
  usuarioId: number
  /** Leave it out where the list's own directory serves. */
  onNuevaConversacion?: () => void
}

/** Beside the open conversation of the staff chat: all of them, or the beginning of a new one. */
export function LeftColumn({ chat, page, usuarioId, onNuevaConversacion, ...extras }: LeftColumnProps) {
  const { contactos, cargandoContactos, cargarContactos } = chat
  // Both pickers take the directory under these prop names, so one object serves the two; the list
  // names them differently and gets them one by one.
  const directory = { contactos, cargando: cargandoContactos, onBuscar: cargarContactos }
  const close = () => page.setPanel('chats')
  // 'grupo' and 'contactos' replace the list. Another value, such as 'busqueda', falls through to
  // it, so the list stays in place beneath the search.
  if (page.panel === 'grupo')
    return <NewGroupView {...directory} onCrearGrupo={page.crearGrupo} onCerrar={close} />
  if (page.panel === 'contactos') {
    return (
      <aside
        aria-label="Nueva conversación"
        className="flex min-h-0 w-full flex-col border-border bg-card phone:w-80 phone:shrink-0 phone:border-r"
      >
        <NewConversationPicker {...directory} onSeleccionar={page.escribirA} onCerrar={close} />
      </aside>
    )
  }
  // Retrying is offered only after the list has failed to load. Without onNuevaConversacion,
  // starting a conversation loads the contacts and the list's own directory shows them. The extras
  // come last and would win over a prop of the same name.
  return (
    <ChatConversationList
      conversaciones={page.encontradas}
      conversacionActiva={chat.conversacionActiva}
      cargando={chat.cargandoConversaciones}
      onReintentar={chat.listaFallida ? () => void chat.cargarConversaciones() : undefined}
      onSeleccionar={page.abrir}
      onNuevaConversacion={onNuevaConversacion ?? cargarContactos}
      onNuevoGrupo={() => page.setPanel('grupo')}
      onToggleAnclado={chat.toggleAnclado}
      onToggleSilenciado={chat.toggleSilenciado}
      onArchivar={chat.archivarConversacion}
      usuarioId={usuarioId}
      totalNoLeidos={chat.totalNoLeidos}
      busqueda={page.busqueda}
      onBusquedaChange={page.setBusqueda}
      contactos={contactos}
      cargandoContactos={cargandoContactos}
      onBuscarContactos={cargarContactos}
      onSeleccionarContacto={page.escribirA}
      {...extras}
    />
  )
}
