/*
 * The support portal's chat page. It either says that the chat is not enabled or mounts
 * `SupportPortalChatRoot`, which builds the connection, then the chat on top of it, then the
 * calls, and hands them to the view and the call overlay. That order matters, since the calls need
 * the chat's active conversation.
 */
import { Head } from '@inertiajs/react'
import type { BroadcastConfig } from '@/lib/page'
import { useOwnRealtime } from '@/lib/useChannel'
import { CallOverlay } from '@/messaging/calls/CallOverlay'
import { useWebRTC } from '@/messaging/calls/useWebRTC'
import { NoChat } from '@/messaging/portals/NoChat'
import type { PortalChatUser } from '@/messaging/portals/portalChat'
import { SupportChatView } from '@/messaging/portals/SupportChatView'
import { usePortalChat } from '@/messaging/portals/useSupportChat'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { WHOLE_PAGE } from '@/shell/portal/wholePage'
import { useToastsAtTop } from '@/ui/toastPlace'

type SupportPortalChatProps = {
  chatHabilitado: boolean
  usuario: PortalChatUser
  broadcastConfig?: BroadcastConfig | null
}

/** Where customers write to the company's people, and call them. */
export default function SupportPortalChatPage({
  chatHabilitado,
  usuario,
  broadcastConfig,
}: SupportPortalChatProps) {
  return (
    <>
      <Head title="Chat - Portal de Soporte" />
      {chatHabilitado ? (
        <SupportPortalChatRoot key={usuario.id} usuario={usuario} broadcastConfig={broadcastConfig} />
      ) : (
        <NoChat
          title="Chat"
          description="El chat no está habilitado actualmente. Contacta a tu administrador si necesitas activarlo."
        />
      )}
    </>
  )
}

// Inertia reads `layout` from the page component and wraps the page in it.
SupportPortalChatPage.layout = SoporteClienteLayout

/**
 * A component of its own because hooks can't be called conditionally: while the chat is disabled,
 * none of these run. The page keys it by `usuario.id`, so another customer starts with fresh
 * state.
 */
function SupportPortalChatRoot({ usuario, broadcastConfig }: Omit<SupportPortalChatProps, 'chatHabilitado'>) {
  // May be null until the connection is made. It is passed on even then, since leaving
  // `realtimeConnection` out would mean the shared one.
  const connection = useOwnRealtime(broadcastConfig)
  const chat = usePortalChat({
    usuario,
    baseRoute: 'soporte.cliente.chat.api',
    realtimeConnection: connection,
  })
  const webrtc = useWebRTC({
    // A getter, built anew at each render around the current connection.
    getRealtimeClient: () => connection,
    channelPrefix: 'chat',
    routePrefix: 'soporte.cliente.chat.api',
    conversacionActiva: chat.conversacionActiva,
    usuario,
    resolveEmpresaId: ({ id_empresa }) => id_empresa,
    tipoUsuario: 'portal',
  })
  // Below, they would lie on the composer.
  useToastsAtTop()
  return (
    <>
      <h1 className="sr-only">Chat</h1>
      <SupportChatView chat={chat} usuario={usuario} webrtc={webrtc} className={WHOLE_PAGE} />
      <CallOverlay webrtc={webrtc} />
    </>
  )
}
