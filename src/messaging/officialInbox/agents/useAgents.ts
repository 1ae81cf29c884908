import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import type { InboxAgent } from '@/messaging/model/officialInbox'

type AgentsReply = { agentes?: InboxAgent[]; sin_asignar_count?: number }

/**
 * The agents behind a menu: asked for when it first opens, and again at the next opening where that brought nothing. Hand
 * `open` to the menu's `onOpenChange`.
 */
export function useAgents(address = '/whatsapp/chat-oficial/agentes-disponibles') {
  const [isWanted, setWanted] = useState(false)
  const { data, loading, reload } = useLookup<AgentsReply>(isWanted ? address : null)
  const agents = data?.agentes ?? []
  return {
    agents,
    unassigned: data?.sin_asignar_count,
    loading,
    open: (isOpen: boolean) => {
      if (!isOpen) return
      setWanted(true)
      if (isWanted && !loading && agents.length === 0) reload()
    },
  }
}
