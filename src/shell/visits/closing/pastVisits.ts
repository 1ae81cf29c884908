/** A visit that the server has, as far as it tells whether a closing without an answer has arrived. */
export type PastVisit = { resultado?: string | null; fecha_cierre?: string | null }

/** What a draft notes when it is sent: its answer may get lost, and the page with it. */
export type Tried = { result: string | null; before: string | null }

const lastEnd = (visits: readonly PastVisit[], result: string | null): string | null =>
  visits.findLast(({ resultado }) => resultado === result)?.fecha_cierre ?? null

export const tryOf = (visits: readonly PastVisit[], result: string | null): Tried => ({
  result,
  before: lastEnd(visits, result),
})

/** Whether another visit with this result stands there since: then the server got the closing. */
export const hasArrived = (tried: Tried | undefined, visits: readonly PastVisit[]): boolean =>
  tried !== undefined && lastEnd(visits, tried.result) !== tried.before
