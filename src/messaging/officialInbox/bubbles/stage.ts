import type { InboxMessage } from '@/messaging/model/officialInbox'

export type Stage = 'pending' | 'sent' | 'delivered' | 'read' | 'failed'

const STAGES: Stage[] = ['pending', 'sent', 'delivered', 'read', 'failed']
type Times = Pick<InboxMessage, 'estado' | 'enviado_at' | 'entregado_at' | 'leido_at' | 'fallido_at'>

/** How far an outgoing message has come: its times say so, whatever the server calls the stage. Null where nothing is known. */
export function stageOf({ estado, enviado_at, entregado_at, leido_at, fallido_at }: Times): Stage | null {
  if (fallido_at) return 'failed'
  if (leido_at) return 'read'
  if (entregado_at) return 'delivered'
  if (enviado_at) return 'sent'
  return STAGES.find(stage => stage === estado) ?? (estado ? 'pending' : null)
}
