/*
 * Reads the page's props and shows either the customer's chat or a notice that it is switched off.
 * When it is on, `OpenChat` gets its realtime connection, gives it to the chat hook and passes the
 * resulting chat to `ChatContainer`.
 */
import { Head, usePage } from '@inertiajs/react'
import type { ReactNode } from 'react'
import type { BroadcastConfig } from '@/lib/page'
import { useOwnRealtime } from '@/lib/useChannel'
import { ChatContainer } from '@/messaging/portals/ChatContainer'
import type { PortalChatUser } from '@/messaging/portals/portalChat'
import { usePortalChat } from '@/messaging/portals/useFieldChat'
import { EmptyState } from '@/ui/EmptyState'

type FieldPortalChatProps = {
  chatHabilitado: boolean
  usuario: PortalChatUser
  broadcastConfig?: BroadcastConfig | null
}

/** The chat of the field-service portal's customers. */
export default function FieldPortalChat() {
  // The switch is taken out here; the remaining props go to `OpenChat` as they are.
  const { chatHabilitado, ...chat } = usePage<FieldPortalChatProps>().props
  return (
    <>
      <Head title="Chat" />
      {chatHabilitado ? (
        <OpenChat {...chat} />
      ) : (
        <EmptyState
          title="Chat no disponible"
          description="El chat no está habilitado actualmente. Contacta a tu administrador si necesitas activarlo."
        />
      )}
    </>
  )
}

// The portal's frame comes with its other pages.
FieldPortalChat.layout = ({ children }: { children: ReactNode }) => (
  <main className="h-dvh phone:p-4">{children}</main>
)

/**
 * A component of its own because hooks can't be called conditionally: with the chat off it isn't
 * mounted, so neither hook runs.
 */
function OpenChat({ usuario, broadcastConfig }: Omit<FieldPortalChatProps, 'chatHabilitado'>) {
  const realtimeConnection = useOwnRealtime(broadcastConfig)
  // Needs the connection from the line above, so the two calls keep this order.
  const chat = usePortalChat({ usuario, baseRoute: 'fieldservice.portal.chat.api', realtimeConnection })
  return <ChatContainer chat={chat} tipo="portal_fs" usuario={usuario} className="h-full" />
}
