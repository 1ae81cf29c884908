/*
 * Connects the shared agent selector to this inbox: it supplies the three addresses the selector
 * works with and passes the agent it reports to `changeConversation`.
 */
import { AgenteSelector } from '@/messaging/inbox/AgenteSelector'
import { channelOf, type InboxConversation } from '@/messaging/model/officialInbox'
import { useInbox } from '@/messaging/officialInbox/state/useInbox'

export function InboxAgente({ conversation }: { conversation: InboxConversation }) {
  const { changeConversation } = useInbox()
  const { id, asignado_a_relacion } = conversation
  const canal = channelOf(conversation)
  // Completes a route name within this conversation, so `asignar-agente` becomes
  // `whatsapp.chat-oficial.conversacion.asignar-agente`. The list of agents belongs to no single
  // conversation and is addressed without it.
  const address = (action: string) =>
    route(`whatsapp.chat-oficial.conversacion.${action}`, { conversacion: id })
  return (
    <AgenteSelector
      addresses={{
        agents: route('whatsapp.chat-oficial.agentes-disponibles'),
        assign: address('asignar-agente'),
        automatic: address('asignar-automaticamente'),
      }}
      agenteActual={asignado_a_relacion}
      canal={canal}
      onAgenteAsignado={({ asignado_a, asignado_a_relacion }) =>
        changeConversation(id, canal, { asignado_a, asignado_a_relacion })
      }
    />
  )
}
