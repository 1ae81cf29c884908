import { useEffect, useEffectEvent } from 'react'
import { onQueueChange, readQueue } from '@/offline/queue/requestQueue'

/** A visit that the server has, as far as it tells whether a closing without an answer has arrived. */
export type PastVisit = { resultado?: string | null; fecha_cierre?: string | null }

/** What a closing's draft knows of itself, so that it never comes back in the next visit. */
export type Fate = {
  /** It was sent with this result, after the last visit that had ended so. Its answer may have got lost. */
  tried?: { result: string | null; after: string | null }
  /** The refused closing in the queue that it corrects. */
  corrects?: string
}

const lastEnd = (visits: readonly PastVisit[], result: string | null): string | null =>
  visits.findLast(({ resultado }) => resultado === result)?.fecha_cierre ?? null

export const tryOf = (visits: readonly PastVisit[], result: string | null): Fate['tried'] => ({
  result,
  after: lastEnd(visits, result),
})

/** Whether the server has got it, or its person has dropped what it corrects. */
export const isSettled = async ({ tried, corrects }: Fate, visits: readonly PastVisit[]): Promise<boolean> =>
  (tried !== undefined && lastEnd(visits, tried.result) !== tried.after) ||
  (corrects !== undefined && (await isGone(corrects)))

const isGone = async (request: string) => !(await readQueue()).some(({ id }) => id === request)

/** A refused closing may be dropped anywhere, also in the list of what waits: what was taken out of it goes along. */
export function useGoesWith(corrects: string | undefined, drop: () => void): void {
  const follow = useEffectEvent(async (request: string) => {
    if (await isGone(request)) drop()
  })
  useEffect(() => (corrects ? onQueueChange(() => void follow(corrects)) : undefined), [corrects])
}
