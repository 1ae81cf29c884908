import { Head, usePage } from '@inertiajs/react'
import { MessagesSquare } from 'lucide-react'
import type { AuthUser, SharedPageProps } from '@/lib/page'
import { ChatConversationList } from '@/messaging/conversations/ChatConversationList'
import { NewGroupView } from '@/messaging/conversations/NewGroupView'
import { FootChatError } from '@/messaging/engine/ChatError'
import { ConversationColumn } from '@/messaging/team/ConversationColumn'
import { useChatPage, useChatView } from '@/messaging/team/useChatPage'
import { type InternalChat, useInternalChat } from '@/messaging/team/useInternalChat'
import { NewConversationPicker } from '@/messaging/thread/NewConversationPicker'
import { FullHeight, HeaderBar } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { EmptyState } from '@/ui/EmptyState'
import { useToastsAtTop } from '@/ui/toastPlace'

/** The staff chat without its extras: write, send files, begin conversations and groups. */
export default function MiChatPage() {
  const usuario = usePage<SharedPageProps>().props.auth?.user
  return usuario ? <MiChat usuario={usuario} /> : null
}

function MiChat({ usuario }: { usuario: AuthUser }) {
  const view = useChatView()
  const chat = useInternalChat({ usuario, isInSight: !view.isPhone || view.vista === 'chat' })
  const page = useChatPage(chat, view)
  // Below, they would lie on the composer.
  useToastsAtTop()
  return (
    <>
      <Head title="Mi Chat" />
      {/* On a phone the open conversation has a header of its own. */}
      {page.showsList && (
        <HeaderBar>
          <PageHeader className="flex-1" title="Mi Chat" icon={<MessagesSquare />} />
        </HeaderBar>
      )}
      <FullHeight>
        <div className="relative flex min-h-0 min-w-0 flex-1">
          {page.showsList && <LeftColumn chat={chat} page={page} usuarioId={usuario.id} />}
          {page.showsChat &&
            (chat.conversacionActiva ? (
              <ConversationColumn chat={chat} usuario={usuario} onVolver={() => view.setVista('lista')} />
            ) : (
              <div className="flex flex-1 items-center justify-center bg-background">
                <EmptyState
                  icon={MessagesSquare}
                  title="Mi Chat"
                  description="Selecciona una conversación o inicia una nueva para comunicarte con tu equipo"
                />
              </div>
            ))}
          {!(page.showsChat && chat.conversacionActiva) && (
            <FootChatError error={chat.error} onCerrar={() => chat.setError(null)} />
          )}
        </div>
      </FullHeight>
    </>
  )
}

type LeftColumnProps = { chat: InternalChat; page: ReturnType<typeof useChatPage>; usuarioId: number }

function LeftColumn({ chat, page, usuarioId }: LeftColumnProps) {
  const { contactos, cargandoContactos, cargarContactos } = chat
  const directory = { contactos, cargando: cargandoContactos, onBuscar: cargarContactos }
  const close = () => page.setPanel('chats')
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
  return (
    <ChatConversationList
      conversaciones={page.encontradas}
      conversacionActiva={chat.conversacionActiva}
      cargando={chat.cargandoConversaciones}
      onReintentar={chat.listaFallida ? () => void chat.cargarConversaciones() : undefined}
      onSeleccionar={page.abrir}
      onNuevaConversacion={() => page.setPanel('contactos')}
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
    />
  )
}
