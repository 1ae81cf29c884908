import { inPresentName } from './context'
import { whenDatabaseChanges } from './data/database'
import { onceStored, transaction } from './transaction'

const waiting = new Set<NodeJS.Timeout>()
whenDatabaseChanges(() => {
  for (const timer of waiting) clearTimeout(timer)
  waiting.clear()
})

/**
 * Does something after a while in the name of the same company: the world outside that this server stands in for,
 * such as a message that gets delivered and then read.
 */
export function later(milliseconds: number, work: () => void) {
  // The transaction may end where nobody's name is known any more.
  const named = inPresentName(work)
  onceStored(() => {
    const timer = setTimeout(() => {
      waiting.delete(timer)
      try {
        transaction(named)
      } catch (error) {
        console.error(error)
      }
    }, milliseconds)
    waiting.add(timer)
  })
}
