import { useState } from 'react'
import { fullName } from '@/lib/people'
import { useLookup } from '@/lib/useLookup'
import type { InboxAgent } from '@/messaging/model/officialInbox'

/** Some addresses send the parts of a name, and call the count of conversations otherwise. */
type SentAgent = Omit<InboxAgent, 'full_name'> & {
  full_name?: string
  nombre?: string | null
  apellido?: string | null
  chats_activos?: number
}
type AgentsReply = { agentes?: SentAgent[]; sin_asignar_count?: number }

const shownAgent = (agent: SentAgent): InboxAgent => ({
  id: agent.id,
  email: agent.email,
  full_name: agent.full_name || fullName(agent) || agent.email,
  chats_count: agent.chats_count ?? agent.chats_activos,
})

/**
 * The agents behind a menu: asked for when it first opens, and again at the next opening where that brought nothing. Hand
 * `open` to the menu's `onOpenChange`.
 */
export function useAgents(address = '/whatsapp/chat-oficial/agentes-disponibles') {
  const [isWanted, setWanted] = useState(false)
  const { data, loading, error, reload } = useLookup<AgentsReply>(isWanted ? address : null)
  const agents = data?.agentes?.map(shownAgent) ?? []
  return {
    agents,
    unassigned: data?.sin_asignar_count,
    loading,
    error,
    open: (isOpen: boolean) => {
      if (!isOpen) return
      setWanted(true)
      if (isWanted && !loading && agents.length === 0) reload()
    },
  }
}
