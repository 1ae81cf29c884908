import { defineVocabulary } from '@/ui/vocabulary'

/** What the call centre is doing right now. */
export type CentralRealtimeSnapshot = {
  agents_online?: number
  active_calls?: number
  waiting_calls?: number
  agents_paused?: number
  agents?: LiveAgent[]
  queues?: LiveQueue[]
}
export type LiveAgent = { name: string; extension: string; status: string }
/** `active`: its calls in progress. */
export type LiveQueue = { name: string; members_count?: number; waiting?: number; active?: number }

/** `active`: whether the queue is switched on. */
export type CentralQueue = {
  name: string
  active: boolean
  members_count?: number
  waiting?: number
  active_calls?: number
  strategy?: string | null
}

export const agentStates = defineVocabulary({
  online: { label: 'Online', tone: 'primary' },
  busy: { label: 'Busy', tone: 'error' },
  paused: { label: 'Paused', tone: 'neutral' },
})
