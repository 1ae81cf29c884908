import { Head } from '@inertiajs/react'
import { MessageCircleOff } from 'lucide-react'
import type { BroadcastConfig } from '@/lib/page'
import { useOwnRealtime } from '@/lib/useChannel'
import { CallOverlay } from '@/messaging/calls/CallOverlay'
import { useWebRTC } from '@/messaging/calls/useWebRTC'
import type { PortalChatUser } from '@/messaging/portals/portalChat'
import { SupportChatView } from '@/messaging/portals/SupportChatView'
import { usePortalChat } from '@/messaging/portals/useSupportChat'
import { SoporteClienteLayout } from '@/support/portal/SoporteClienteLayout'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'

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
        <NoChat />
      )}
    </>
  )
}

SupportPortalChatPage.layout = SoporteClienteLayout

function SupportPortalChatRoot({ usuario, broadcastConfig }: Omit<SupportPortalChatProps, 'chatHabilitado'>) {
  const connection = useOwnRealtime(broadcastConfig)
  const chat = usePortalChat({
    usuario,
    baseRoute: 'soporte.cliente.chat.api',
    realtimeConnection: connection,
  })
  const webrtc = useWebRTC({
    getRealtimeClient: () => connection,
    channelPrefix: 'chat',
    routePrefix: 'soporte.cliente.chat.api',
    conversacionActiva: chat.conversacionActiva,
    usuario,
    resolveEmpresaId: ({ id_empresa }) => id_empresa,
    tipoUsuario: 'portal',
  })
  return (
    <>
      <SupportChatView chat={chat} usuario={usuario} webrtc={webrtc} className={WHOLE_WINDOW} />
      <CallOverlay webrtc={webrtc} />
    </>
  )
}

/** Less the margins of the portal's frame, and its bar on phones. */
const WHOLE_WINDOW = 'h-[calc(100dvh-var(--banner)-3rem)] max-phone:h-[calc(100dvh-var(--banner)-5.5rem)]'

const NoChat = () => (
  <>
    <header>
      <h1 className="font-semibold text-xl">Chat</h1>
      <p className="text-muted-foreground">Comunicación directa con soporte</p>
    </header>
    <Card>
      <EmptyState
        icon={MessageCircleOff}
        title="Chat no disponible"
        description="El chat no está habilitado actualmente. Contacta a tu administrador si necesitas activarlo."
      />
    </Card>
  </>
)
