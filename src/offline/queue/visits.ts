import { router } from '@inertiajs/react'

/** Visits that a new one would cut off. Background reloads run beside them. */
const underWay = new Set<string>()

export function followVisits(): void {
  router.on('start', ({ detail: { visit } }) => {
    if (!visit.async && !visit.prefetch) underWay.add(visit.id)
  })
  router.on('finish', ({ detail: { visit } }) => {
    underWay.delete(visit.id)
  })
}

/** Waits until the user's own visits are through. */
export async function visitsAtRest(): Promise<void> {
  while (underWay.size > 0) await new Promise<void>(resolve => router.once('finish', () => resolve()))
}
