/*
 * Feeds the company's call reports into the shared whatsAppCall store and renders the overlay from
 * what the store then holds. Reports of other agents' calls arrive here too; hear sorts them out.
 */
import { useEffect } from 'react'
import { useChannel } from '@/lib/useChannel'
import { tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import type { InboxCall } from '@/messaging/model/inboxCall'
import { useWhatsAppCall } from '@/messaging/officialInbox/calls/useWhatsAppCall'
import { whatsAppCall } from '@/messaging/officialInbox/calls/whatsAppCall'
import { onDemand } from '@/ui/onDemand'

const WhatsAppCallOverlay = onDemand(() =>
  import('@/messaging/officialInbox/calls/WhatsAppCallOverlay').then(file => file.WhatsAppCallOverlay),
)

/** Follows the company's calls while the inbox is on screen, and shows the agent's own. */
export function InboxCalls() {
  const user = useUser()
  const tenant = tenantId(user)
  const { llamadaEnCurso, finalizarLlamada, resetear, ...call } = useWhatsAppCall()
  // The channel name is null until both user and tenant are known.
  useChannel<{ '.llamada.status.changed': { llamada?: InboxCall } }>(
    'private',
    user && tenant ? `whatsapp-oficial.${tenant}` : null,
    { '.llamada.status.changed': ({ llamada }) => llamada && whatsAppCall.hear(llamada) },
  )
  // resetear keeps its identity across renders, so this cleanup waits for the inbox to leave the
  // screen. It silences and forgets the call here, without ending it on the server.
  useEffect(() => resetear, [resetear])
  if (!llamadaEnCurso) return null
  return (
    <WhatsAppCallOverlay
      estado={call.estado}
      llamadaActiva={call.llamadaActiva}
      duracionFormateada={call.duracionFormateada}
      error={call.error}
      onColgar={finalizarLlamada}
      onCerrar={resetear}
    />
  )
}
