/*
 * Shows the chat of a portal user, or a notice where the chat isn't enabled or the user has no id.
 * `MiChat` only decides between the two; `OpenChat` sets up the connection and the chat and hands
 * them to `ChatContainer`.
 */
import { Head, usePage } from '@inertiajs/react'
import { Ban } from 'lucide-react'
import {
  type FieldPortalCurrentUser,
  type FieldPortalPageProps,
  FieldServicePortalLayout,
} from '@/fieldservice/portal/FieldServicePortalLayout'
import type { BroadcastConfig } from '@/lib/page'
import { useOwnRealtime } from '@/lib/useChannel'
import { ChatContainer } from '@/messaging/portals/ChatContainer'
import { usePortalChat } from '@/messaging/portals/useFieldChat'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'

type MiChatProps = FieldPortalPageProps & {
  chatHabilitado: boolean
  broadcastConfig?: BroadcastConfig | null
}

/** Where the people of a service point write with the company that looks after it. */
export default function MiChat() {
  // The props are read from Inertia's page object, so the component itself takes none.
  const { chatHabilitado, usuario, broadcastConfig } = usePage<MiChatProps>().props
  // Taken out so that one check covers both a missing user and a missing id, and `id` is a plain
  // number when it is put back into `usuario` for `OpenChat`.
  const id = usuario?.id
  return (
    <>
      <Head title="Mi Chat - Portal Field Service" />
      {chatHabilitado && id ? (
        <OpenChat usuario={{ ...usuario, id }} broadcastConfig={broadcastConfig} />
      ) : (
        <Unavailable />
      )}
    </>
  )
}
MiChat.layout = FieldServicePortalLayout

const Unavailable = () => (
  <div className="flex flex-col gap-4">
    <header>
      <h1 className="font-semibold text-xl">Mi Chat</h1>
      <p className="text-muted-foreground">Comunicación directa con soporte</p>
    </header>
    <Card>
      <EmptyState
        icon={Ban}
        title="Chat no disponible"
        description="El chat no está habilitado para tu cuenta actualmente. Contacta a tu administrador si necesitas activarlo."
      />
    </Card>
  </div>
)

/**
 * Narrows `id` to a number that must be there, which `MiChat` has checked.
 */
type OpenChatProps = Pick<MiChatProps, 'broadcastConfig'> & {
  usuario: FieldPortalCurrentUser & { id: number }
}

/**
 * A component of its own because hooks can't be called conditionally: inside `MiChat` they would
 * also run for people whose chat is disabled.
 */
function OpenChat({ usuario, broadcastConfig }: OpenChatProps) {
  // Comes first, as `usePortalChat` takes the connection as an argument.
  const realtimeConnection = useOwnRealtime(broadcastConfig)
  const chat = usePortalChat({ usuario, baseRoute: 'fieldservice.portal.chat.api', realtimeConnection })
  return <ChatContainer chat={chat} tipo="portal_fs" usuario={usuario} className="h-[calc(100dvh-10rem)]" />
}
