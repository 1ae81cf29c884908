import { createContext, use, useSyncExternalStore } from 'react'
import type { GatewayPageState } from '@/messaging/gateway/state/gatewayState'
import type { GatewayStore } from '@/messaging/gateway/state/gatewayStore'

export const GatewayContext = createContext<GatewayStore | null>(null)

export function useGatewayStore(): GatewayStore {
  const store = use(GatewayContext)
  if (!store) throw new Error('Only parts of the gateway inbox know its state')
  return store
}

/** A part of the inbox's state; the caller is drawn again only when that part changes. */
export function useGatewayState<Part>(part: (state: GatewayPageState) => Part): Part {
  const store = useGatewayStore()
  return useSyncExternalStore(store.subscribe, () => part(store.getState()))
}
