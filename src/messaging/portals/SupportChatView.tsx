import clsx from 'clsx'
import { MessagesSquare } from 'lucide-react'
import { useState } from 'react'
import type { WebRTCCallState } from '@/messaging/calls/callState'
import { FootChatError } from '@/messaging/engine/ChatError'
import type { ChatContact } from '@/messaging/model/chat'
import { CreateSupportGroupDialog } from '@/messaging/portals/CreateSupportGroupDialog'
import type { PortalChatUser } from '@/messaging/portals/portalChat'
import { SupportChatHeader } from '@/messaging/portals/SupportChatHeader'
import { SupportChatInfoSheet } from '@/messaging/portals/SupportChatInfoSheet'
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

/** The list and the open conversation side by side; on phones one of the two. */
export function SupportChatView({ chat, usuario, webrtc, className }: SupportChatViewProps) {
  const { vista, abrir, abrirNueva, volver } = useChatPanes(chat)
  const [open, setOpen] = useState<'info' | 'grupo' | null>(null)
  const { conversaciones, conversacionActiva, crearGrupo, error } = chat
  // As the list has it: it may have been closed since it was opened.
  const active = conversaciones.find(({ id }) => id === conversacionActiva?.id) ?? conversacionActiva

  const writeTo = ({ id, tipo }: ChatContact) =>
    abrirNueva(chat.crearDirecta(id, { tipo: tipo || 'interno' }))
  const createGroup = async (group: NewSupportGroup) => {
    const conversation = await crearGrupo?.(group)
    if (!conversation) return false
    setOpen(null)
    abrir(conversation)
    return true
  }
  return (
    <section aria-label="Chat" className={clsx('card relative flex min-h-80 overflow-hidden', className)}>
      <div
        className={clsx(
          'flex min-w-0 flex-col border-border max-phone:flex-1 phone:w-80 phone:shrink-0 phone:border-r',
          vista === 'chat' && 'max-phone:hidden',
        )}
      >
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
              void chat.cargarContactos()
              setOpen('grupo')
            })
          }
        />
      </div>
      <div className={clsx('flex min-w-0 flex-1 flex-col', vista === 'lista' && 'max-phone:hidden')}>
        {active ? (
          <>
            <SupportChatHeader
              conversacion={active}
              usuarioId={usuario.id}
              onVolver={volver}
              onLlamar={webrtc.iniciarLlamada}
              onInfo={() => setOpen(open === 'info' ? null : 'info')}
            />
            <SupportThread key={active.id} chat={chat} conversacion={active} usuarioId={usuario.id} />
          </>
        ) : (
          <div className="flex flex-1 items-center justify-center">
            <EmptyState
              icon={MessagesSquare}
              title="Bienvenido al Chat"
              description="Selecciona una conversación o inicia un nuevo chat desde el directorio de contactos"
            />
          </div>
        )}
      </div>
      {active && open === 'info' && (
        <SupportChatInfoSheet
          open
          onClose={() => setOpen(null)}
          conversacion={active}
          usuarioId={usuario.id}
        />
      )}
      <CreateSupportGroupDialog
        open={open === 'grupo'}
        onClose={() => {
          setOpen(null)
          chat.setError(null)
        }}
        contactos={chat.contactos}
        cargando={chat.cargandoContactos}
        onCrear={createGroup}
        error={error}
      />
      {!active && <FootChatError error={error} onCerrar={() => chat.setError(null)} />}
    </section>
  )
}
