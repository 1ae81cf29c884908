/*
 * Puts the customer's support chat on the screen: the list of conversations in one pane, the
 * chosen one with its header and messages in the other, and a dialog for new groups over both.
 * Chat data and requests come in through `chat`, and `useChatPanes` decides which pane is in
 * front; the view itself keeps just whether the dialog is open. A row goes straight to `abrir`, a
 * contact goes through `writeTo`, and a new group through `createGroup`, which opens its
 * conversation once it exists.
 */
import { MessagesSquare } from 'lucide-react'
import { useState } from 'react'
import type { WebRTCCallState } from '@/messaging/calls/callState'
import { FootChatError } from '@/messaging/engine/ChatError'
import type { ChatContact } from '@/messaging/model/chat'
import { ChatPanes } from '@/messaging/portals/ChatPanes'
import { CreateSupportGroupDialog } from '@/messaging/portals/CreateSupportGroupDialog'
import type { PortalChatUser } from '@/messaging/portals/portalChat'
import { SupportChatHeader } from '@/messaging/portals/SupportChatHeader'
import { SupportChatSidebar } from '@/messaging/portals/SupportChatSidebar'
import { SupportThread } from '@/messaging/portals/SupportThread'
import { useChatPanes } from '@/messaging/portals/useChatPanes'
import type { NewSupportGroup, SupportChat } from '@/messaging/portals/useSupportChat'
import { EmptyState } from '@/ui/EmptyState'

type SupportChatViewProps = {
  chat: SupportChat
  usuario: PortalChatUser
  webrtc: WebRTCCallState
  /** Gives it its height. */
  className?: string
}

/** The chat of the support portal. */
export function SupportChatView({ chat, usuario, webrtc, className }: SupportChatViewProps) {
  const { vista, abrir, abrirNueva, volver } = useChatPanes(chat)
  const [isCreating, setCreating] = useState(false)
  // `error` has two places: the dialog gets it at all times, the foot of the panes while no
  // conversation is active.
  const { conversaciones, conversacionActiva, crearGrupo, error } = chat
  // As the list has it: it may have been closed since it was opened.
  const active = conversaciones.find(({ id }) => id === conversacionActiva?.id) ?? conversacionActiva

  // A contact without a `tipo` counts as staff: `{ id: 5 }` asks for `crearDirecta(5, { tipo:
  // 'interno' })`. The promise is handed on without waiting, so `abrirNueva` can count this choice
  // at once and leave the result unopened if the customer picks something else meanwhile.
  const writeTo = ({ id, tipo }: ChatContact) =>
    abrirNueva(chat.crearDirecta(id, { tipo: tipo || 'interno' }))
  // Resolves to whether a group came out of it. Where `crearGrupo` is missing the `await` gives
  // undefined, which ends in false just as a null conversation does, and the dialog stays open
  // with its `error`.
  const createGroup = async (group: NewSupportGroup, filling?: string) => {
    const conversation = await crearGrupo?.(group, filling)
    if (!conversation) return false
    setCreating(false)
    abrir(conversation)
    return true
  }
  return (
    <ChatPanes
      vista={vista}
      className={className}
      lista={
        <SupportChatSidebar
          conversaciones={chat.conversaciones}
          conversacionActiva={active}
          cargando={chat.cargandoConversaciones}
          onReintentar={chat.listaFallida ? () => void chat.cargarConversaciones() : undefined}
          onSeleccionar={abrir}
          usuarioId={usuario.id}
          totalNoLeidos={chat.totalNoLeidos}
          contactos={chat.contactos}
          cargandoContactos={chat.cargandoContactos}
          onBuscarContactos={chat.cargarContactos}
          onSeleccionarContacto={writeTo}
          onCrearGrupo={
            crearGrupo &&
            (() => {
              // Not awaited: the dialog opens at once and shows through `cargando` that its
              // contacts are still coming.
              void chat.cargarContactos()
              setCreating(true)
            })
          }
        />
      }
      conversacion={
        active ? (
          <>
            <SupportChatHeader
              key={active.id}
              conversacion={active}
              usuarioId={usuario.id}
              onVolver={volver}
              onLlamar={webrtc.iniciarLlamada}
            />
            <SupportThread chat={chat} conversacion={active} usuarioId={usuario.id} />
          </>
        ) : (
          <div className="flex flex-1 items-center justify-center">
            <EmptyState
              icon={MessagesSquare}
              title="Bienvenido al Chat"
              description="Selecciona una conversación o inicia un nuevo chat desde el directorio de contactos"
            />
          </div>
        )
      }
    >
      <CreateSupportGroupDialog
        open={isCreating}
        onClose={() => {
          setCreating(false)
          // The error is shared with the foot of the panes. Left in place, the message of a failed
          // group would turn up there after the dialog is gone.
          chat.setError(null)
        }}
        contactos={chat.contactos}
        cargando={chat.cargandoContactos}
        onCrear={createGroup}
        error={error}
      />
      {!active && <FootChatError error={error} onCerrar={() => chat.setError(null)} />}
    </ChatPanes>
  )
}
