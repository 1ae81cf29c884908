import type { QueuedRequest } from '@/offline/queue/queuedRequest'

/** The place in the browser's history: the same after a reload and on the way back. Some browsers don't tell. */
export const currentVisit = (): string | undefined =>
  (window as { navigation?: { currentEntry?: { key: string } } }).navigation?.currentEntry?.key

export const presentPlace = (): string => [location.pathname + location.search, currentVisit()].join(' ')

/** The page where it was made, to put it right there: a deletion holds nothing that could be wrong. */
export const pageOfForm = ({ madeOn, method }: QueuedRequest): string | undefined =>
  method === 'DELETE' ? undefined : madeOn?.split(' ')[0]

/**
 * Whether its person still has the page on screen where a write was made, or that of its record: there its answer is
 * expected. Anybody else has gone on to something else, or is another tab.
 */
export function isAwaited({ madeOn, queuedAs }: QueuedRequest): boolean {
  if (queuedAs?.isAside) return false
  const record = queuedAs?.href && new URL(queuedAs.href, location.href).href
  return (madeOn !== undefined && isHere(madeOn)) || record === location.href
}

/** What is chosen on a page may stand in its query, and changes while its person stays. */
function isHere(place: string): boolean {
  const [here, there] = [presentPlace(), place].map(place => place.replace(/\?\S*/, ''))
  return here === there
}
