/*
 * Puts the whole staff chat on one page: the list, the open conversation, a thread panel, the
 * search over all chats, presence and calls. One chat object holds conversations and messages,
 * while view and page decide which columns and which panel are on show. Choosing a row or a search
 * hit goes through page.abrir, and the columns follow from the chat's state. Handlers for the
 * message list are passed or left undefined depending on whether the user may write and whether a
 * thread fits on the screen.
 */
import { Head } from '@inertiajs/react'
import { MessagesSquare, Search } from 'lucide-react'
import { useEffect, useRef } from 'react'
import type { AuthUser } from '@/lib/page'
import { useRealtime } from '@/lib/useChannel'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useUser } from '@/lib/useUser'
import { useWebRTC } from '@/messaging/calls/useWebRTC'
import { FootChatError } from '@/messaging/engine/ChatError'
import { replyTo } from '@/messaging/engine/composer/drafts'
import { useLinkedConversation } from '@/messaging/engine/useLinkedConversation'
import { isChatAdministrator, mayWriteIn } from '@/messaging/model/chat'
import { GlobalMessageSearch } from '@/messaging/team/GlobalMessageSearch'
import { LeftColumn } from '@/messaging/team/LeftColumn'
import { SupportPortalChatSettingsDialog } from '@/messaging/team/SupportPortalChatSettingsDialog'
import { ThreadPanel } from '@/messaging/team/ThreadPanel'
import { useChatPage, useChatView } from '@/messaging/team/useChatPage'
import { useInternalChat } from '@/messaging/team/useInternalChat'
import { usePresence } from '@/messaging/team/usePresence'
import { getUnreadCount } from '@/messaging/thread/chatHelpers'
import { FullHeight, HeaderBar } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { onDemand } from '@/ui/onDemand'
import { useToastsAtTop } from '@/ui/toastPlace'

/** The list comes first; what a conversation consists of loads while somebody reads it. */
const ConversationColumn = onDemand(
  () => import('@/messaging/team/ConversationColumn').then(file => file.ConversationColumn),
  () => <div className="flex-1" />,
)
/**
 * Its code is loaded on demand, and it is rendered only while the call state is something other
 * than 'idle'.
 */
const CallOverlay = onDemand(() => import('@/messaging/calls/CallOverlay').then(file => file.CallOverlay))

/** Where colleagues write to each other, call each other, and answer the customers of the support portal. */
export default function InternalChatPage() {
  // The user is settled here so that the hooks of InternalChat run with a real one; a condition in
  // front of those hooks would break React's rule of a constant hook order.
  const usuario = useUser()
  return usuario ? <InternalChat usuario={usuario} /> : null
}

/**
 * Stands outside the component, so useWebRTC gets the same function on each render.
 */
const companyOf = ({ id_empresa_pertenece }: AuthUser) => id_empresa_pertenece

function InternalChat({ usuario }: { usuario: AuthUser }) {
  // These three build on one another: the chat needs the view to know whether it is in sight, and
  // the page needs both.
  const view = useChatView()
  // On a phone the list and the chat take turns, so the messages are in sight only while vista is
  // 'chat'. On wider screens this is true whatever vista says.
  const chat = useInternalChat({ usuario, isInSight: !view.isPhone || view.vista === 'chat' })
  const page = useChatPage(chat, view)
  const { estadosUsuarios, miEstado, actualizarMiEstado } = usePresence(
    chat.r,
    chat.conversaciones,
    usuario.id,
  )
  const realtime = useRealtime()
  const webrtc = useWebRTC({
    getRealtimeClient: () => realtime,
    channelPrefix: 'chat',
    routePrefix: 'chat.api',
    conversacionActiva: chat.conversacionActiva,
    usuario,
    resolveEmpresaId: companyOf,
    tipoUsuario: 'interno',
  })
  // Lets the focus return to the button that opened the search. It is null while the list, and the
  // button with it, isn't rendered.
  const searchButton = useRef<HTMLButtonElement>(null)
  // With the usual 16 px root size, 64rem is 1024 px. Below that, messages get no handler for
  // opening a thread, and a thread already open is hidden while hiloActivo stays set, so widening
  // the window brings it back.
  const hasRoomForThread = useMediaQuery('(width >= 64rem)')
  const isAdministrator = isChatAdministrator(usuario)
  // conversacionActiva decides between the conversation column and the empty state;
  // conversacionAbierta is what the right to write is judged by. They are checked separately, so
  // don't swap one for the other.
  const { conversacionActiva, conversacionAbierta, hiloActivo, enviarMensaje } = chat

  useLinkedConversation(chat, page)
  // Effects run after the first render has been committed, so the list doesn't wait for this
  // download. The empty dependency list makes it a single request for each mount.
  useEffect(() => {
    // Somebody will press a row soon.
    void ConversationColumn.fetch()
  }, [])
  // Below, they would lie on the composer.
  useToastsAtTop()

  // Without an open conversation this is empty rather than false, which is why ThreadPanel gets
  // mayWrite === true. Dropping files, replying, pinning and editing depend on it; reactions,
  // favourites, deleting and forwarding don't. Forwarding is limited in another way: its targets
  // are filtered with the same mayWriteIn, conversation by conversation.
  const mayWrite = conversacionAbierta && mayWriteIn(conversacionAbierta, { isAdministrator })
  // The thread panel is keyed by the thread's id, so a reply half written in one thread can't turn
  // up in the next through its local state. The error at the foot appears only while no
  // conversation column is on show, for instance on a phone that shows the list.
  return (
    <>
      <Head title="Chat Interno" />
      {/* On a phone the open conversation has a header of its own. */}
      {page.showsList && (
        <HeaderBar>
          <PageHeader className="flex-1" title="Chat Interno" icon={<MessagesSquare />} />
        </HeaderBar>
      )}
      <FullHeight>
        <div className="relative flex min-h-0 min-w-0 flex-1">
          {page.showsList && (
            <LeftColumn
              {...{ chat, page, estadosUsuarios, miEstado }}
              usuarioId={usuario.id}
              onActualizarEstado={actualizarMiEstado}
              extraActions={
                <>
                  <Button
                    ref={searchButton}
                    variant="ghost"
                    size="icon"
                    aria-label="Buscar en todos los chats"
                    title="Buscar en todos los chats"
                    onClick={() => page.setPanel('busqueda')}
                  >
                    <Search />
                  </Button>
                  {isAdministrator && <SupportPortalChatSettingsDialog />}
                </>
              }
            />
          )}
          {page.showsChat &&
            (conversacionActiva ? (
              <ConversationColumn
                chat={chat}
                usuario={usuario}
                onVolver={() => view.setVista('lista')}
                header={{ onIniciarLlamada: webrtc.iniciarLlamada, onExportar: chat.exportarConversacion }}
                thread={{
                  onDrop: mayWrite ? files => void chat.enviarAdjuntos(files) : undefined,
                  onReply: mayWrite ? replyTo : undefined,
                  onAbrirHilo: hasRoomForThread ? chat.abrirHilo : undefined,
                  onToggleReaccion: chat.toggleReaccion,
                  onToggleFijado: mayWrite ? chat.toggleFijado : undefined,
                  onToggleFavorito: chat.toggleFavorito,
                  onEditarMensaje: mayWrite ? chat.editarMensaje : undefined,
                  onEliminarMensaje: chat.eliminarMensaje,
                  onReenviarMensaje: chat.reenviarMensaje,
                  onVotarEncuesta: chat.votarEncuesta,
                  onCerrarEncuesta: chat.cerrarEncuesta,
                  conversaciones: chat.conversaciones.filter(one => mayWriteIn(one, { isAdministrator })),
                  participantes: chat.participantes,
                  mensajesNoLeidos: getUnreadCount(conversacionActiva, usuario.id),
                }}
                composer={{ participantes: chat.participantes, onCrearEncuesta: chat.crearEncuesta }}
              />
            ) : (
              <div className="flex flex-1 items-center justify-center bg-background">
                <EmptyState
                  icon={MessagesSquare}
                  title="Chat Interno"
                  description="Selecciona una conversación o inicia una nueva para comunicarte con tu equipo"
                />
              </div>
            ))}
          {hiloActivo && hasRoomForThread && (
            <ThreadPanel
              key={hiloActivo.id}
              hiloActivo={hiloActivo}
              mensajesHilo={chat.mensajesHilo}
              cargandoHilo={chat.cargandoHilo}
              falloHilo={chat.falloHilo}
              usuarioId={usuario.id}
              mayWrite={mayWrite === true}
              porEnviar={chat.porEnviar}
              onCerrar={chat.cerrarHilo}
              onReintentar={() => chat.abrirHilo(hiloActivo)}
              onResponder={(text, respuestaAId) => enviarMensaje(text, { respuestaAId })}
            />
          )}
          {page.panel === 'busqueda' && (
            <GlobalMessageSearch
              buscarGlobal={chat.buscarGlobal}
              onSeleccionar={conversation => {
                // Going back to 'chats' takes the search away, since it is rendered only for
                // 'busqueda'.
                page.setPanel('chats')
                // page.abrir wants the conversation itself, while a hit carries just its id, so
                // the id is looked up among the loaded conversations. Without a match nothing is
                // opened.
                const found = chat.conversaciones.find(({ id }) => id === conversation)
                if (found) page.abrir(found)
              }}
              onCerrar={() => {
                // Escape and the close button both end up here.
                page.setPanel('chats')
                // The search field that had the focus disappears with the panel; without this, a
                // keyboard user would lose their place on the page.
                searchButton.current?.focus()
              }}
            />
          )}
          {!(page.showsChat && chat.conversacionActiva) && (
            <FootChatError error={chat.error} onCerrar={() => chat.setError(null)} />
          )}
        </div>
      </FullHeight>
      {webrtc.estado !== 'idle' && <CallOverlay webrtc={webrtc} />}
    </>
  )
}
