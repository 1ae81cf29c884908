/*
 * Picks the conversation's thread from the store's cache and shows its incidents and CRM context,
 * each behind its own right. The empty message and the CRM panel wait for the status 'ready', so a
 * thread still loading is not mistaken for one without data.
 */
import type { GatewayRights } from '@/messaging/gateway/panel/ChatMainPanel'
import { useGatewayState } from '@/messaging/gateway/state/useGateway'
import { CRMPanel } from '@/messaging/gateway/tools/CRMPanel'
import { IncidentCard } from '@/messaging/gateway/tools/IncidentCard'
import type { GatewayConversation } from '@/messaging/model/gateway'

type ContextPanelProps = GatewayRights & { conversation: GatewayConversation }

/** What the conversation is about, and who writes. Mount anew for another one. */
export function ContextPanel({ conversation, qplEnabled, crmEnabled }: ContextPanelProps) {
  // The selector returns the cached entry itself. The fallback to [] stays outside it, because a
  // fresh array per call would look like a changed snapshot each time.
  const thread = useGatewayState(state => state.cacheMensajes.get(conversation.id))
  const related = thread?.related ?? []
  return (
    <>
      {qplEnabled && (
        <section aria-label="Incidentes" className="flex flex-col gap-2">
          {related.map(incident => (
            <IncidentCard key={incident.id} incident={incident} />
          ))}
          {related.length === 0 && thread?.status === 'ready' && (
            <p className="card px-4 py-3 text-muted-foreground">
              {conversation.incidente_codigo
                ? `🎫 ${conversation.incidente_codigo}`
                : 'Sin incidentes relacionados'}
            </p>
          )}
        </section>
      )}
      {crmEnabled && thread?.status === 'ready' && (
        <CRMPanel conversacion={conversation} contexto={thread.crm} />
      )}
    </>
  )
}
