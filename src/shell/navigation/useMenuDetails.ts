import { useState } from 'react'
import { Store, useStore } from '@/lib/store'
import { persistently } from '@/ui/onDemand'
import type { MenuDetails } from './menuDetails'

const details = new Store<MenuDetails | undefined>(undefined)
let loading: Promise<void> | undefined

/** Once for each window: whatever lists entries by their names waits for it. */
export function fetchMenuDetails(): Promise<void> {
  loading ??= persistently(() => import('./menuDetails')).then(file => details.set(file.menuDetails))
  return loading
}

/** They travel while the first screen is drawn: until then the menu knows its modules alone. */
export function useMenuDetails(): MenuDetails | undefined {
  useState(() => void fetchMenuDetails())
  return useStore(details)
}
