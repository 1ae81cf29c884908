/*
 * Counts failures in session storage and reports the breaker as open for five minutes once there
 * are three.
 */
import { readStored, removeStored, session, writeStored } from '@/lib/storage'

const KEY = 'ocr_circuit_breaker'
const LIMIT = 3
const OPEN_MS = 5 * 60_000

type Breaker = { failures: number; openedAt: number | null }

const stored = (): Breaker => readStored<Breaker>(KEY, session) ?? { failures: 0, openedAt: null }

const isOpen = ({ failures, openedAt }: Breaker) =>
  failures >= LIMIT && openedAt !== null && Date.now() - openedAt < OPEN_MS

/** Spares people the wait for a server that has just failed three times, five minutes long. */
export const circuitBreaker = {
  isOpen: () => isOpen(stored()),

  countFailure: () => {
    const breaker = stored()
    const failures = breaker.failures + 1
    // The count survives the five minutes, so after them a single further failure, the fourth,
    // opens it again. Failures while it is open don't prolong the wait.
    const opensNow = failures >= LIMIT && !isOpen(breaker)
    writeStored(KEY, { failures, openedAt: opensNow ? Date.now() : breaker.openedAt }, session)
  },

  reset: () => removeStored(KEY, session),
}
