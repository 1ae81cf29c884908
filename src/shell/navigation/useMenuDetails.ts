import { useState, useSyncExternalStore } from 'react'
import { persistently } from '@/ui/onDemand'
import type { MenuDetails } from './menuDetails'

let details: MenuDetails | undefined
let loading: Promise<void> | undefined
const listeners = new Set<() => void>()

/** Once for each window: whatever lists entries by their names waits for it. */
export function fetchMenuDetails(): Promise<void> {
  loading ??= persistently(() => import('./menuDetails')).then(file => {
    details = file.menuDetails
    for (const listener of listeners) listener()
  })
  return loading
}

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** They travel while the first screen is drawn: until then the menu knows its modules alone. */
export function useMenuDetails(): MenuDetails | undefined {
  useState(() => void fetchMenuDetails())
  return useSyncExternalStore(subscribe, () => details)
}
