/*
 * Shows the chat inside the field-service portal's layout when it is switched on and the page
 * names a user with an id; otherwise `NoChat` explains its absence. The page does the checking,
 * and `OpenChat` sets up the connection and the chat for a user who is known to exist.
 */
import { Head, usePage } from '@inertiajs/react'
import type { BroadcastConfig } from '@/lib/page'
import { useOwnRealtime } from '@/lib/useChannel'
import { ChatContainer } from '@/messaging/portals/ChatContainer'
import { NoChat } from '@/messaging/portals/NoChat'
import { usePortalChat } from '@/messaging/portals/useFieldChat'
import {
  type FieldPortalCurrentUser,
  type FieldPortalPageProps,
  FieldServicePortalLayout,
} from '@/shell/portal/FieldServicePortalLayout'
import { WHOLE_PAGE } from '@/shell/portal/wholePage'

type MiChatProps = FieldPortalPageProps & {
  chatHabilitado: boolean
  broadcastConfig?: BroadcastConfig | null
}

/** Where the people of a service point write with the company that looks after it. */
export default function MiChat() {
  const { chatHabilitado, usuario, broadcastConfig } = usePage<MiChatProps>().props
  // Held in a constant so that the check below narrows it to a number; spreading `usuario` and
  // adding `id` then satisfies `OpenChat`. No user, or an id of 0, leads to `NoChat`.
  const id = usuario?.id
  return (
    <>
      <Head title="Mi Chat - Portal Field Service" />
      {chatHabilitado && id ? (
        <OpenChat usuario={{ ...usuario, id }} broadcastConfig={broadcastConfig} />
      ) : (
        <NoChat
          title="Mi Chat"
          description="El chat no está habilitado para tu cuenta actualmente. Contacta a tu administrador si necesitas activarlo."
        />
      )}
    </>
  )
}
MiChat.layout = FieldServicePortalLayout

/**
 * Makes the id required, which the page's own props don't promise.
 */
type OpenChatProps = Pick<MiChatProps, 'broadcastConfig'> & {
  usuario: FieldPortalCurrentUser & { id: number }
}

/**
 * Mounted only after the page's check, so no connection or chat hook runs for a page without a
 * usable user.
 */
function OpenChat({ usuario, broadcastConfig }: OpenChatProps) {
  const realtimeConnection = useOwnRealtime(broadcastConfig)
  const chat = usePortalChat({ usuario, baseRoute: 'fieldservice.portal.chat.api', realtimeConnection })
  return (
    <>
      <h1 className="sr-only">Mi Chat</h1>
      <ChatContainer chat={chat} tipo="portal_fs" usuario={usuario} className={WHOLE_PAGE} />
    </>
  )
}
