import { broadcast } from '../core/broadcast'
import { currentTenant } from '../core/context'
import type { Collection } from '../core/records'

/** Open screens hear once of all that a request changes in a kind of record: an import writes thousands. */
export function tellOpenScreens<T extends { id: number }>(records: Collection<T>, event: string) {
  const toTell = new Set<number>()
  records.whenSaved(() => {
    const company = currentTenant()
    if (toTell.has(company)) return
    toTell.add(company)
    setImmediate(() => {
      toTell.delete(company)
      broadcast(`empresa.${company}`, event)
    })
  })
}
