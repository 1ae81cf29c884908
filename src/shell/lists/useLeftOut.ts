import { useEffect, useState } from 'react'
import { readOwn, removeOwn, writeOwn } from '@/lib/storage'
import type { Selection } from '@/lib/useSelection'
import { amend } from '@/offline/queue/requestQueue'
import type { CallOutcome } from '@/shell/forms/judgedCall'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'

/** A record that a bulk action left as it was: the name under which people know it, and why. */
export type LeftOut = {
  id: number
  nombre: string
  motivo: string
  /** Somebody deleted it: there is nothing left to choose. */
  eliminado?: boolean
}

/** How servers answer a bulk action: in the page's `flash`, or in the JSON. */
export type BulkReply = { sin_cambios?: LeftOut[] }

/** More of them nobody reads, and the device would have to keep them. */
const KEPT = 500

/**
 * What the last bulk action of a list left out. It stays, also over a reload and while its person mends one of the
 * records, until it is put away or the next action ends; and only those records remain chosen, where there is a choice.
 */
export function useLeftOut(list: string, selection?: Pick<Selection, 'setAll'>) {
  const key = `sin_cambios ${list}`
  const [rows, setRows] = useState<LeftOut[]>(() => readOwn(key) ?? [])
  const stillThere = (left: LeftOut[]) => left.flatMap(({ id, eliminado }) => (eliminado ? [] : id))
  // Whoever comes back from one of them finds them chosen. The first render knows which.
  useEffect(() => selection?.setAll(stillThere(rows), true), [])

  const keep = (left: LeftOut[]) => {
    setRows(left)
    if (left.length) writeOwn(key, left.slice(0, KEPT))
    else removeOwn(key)
  }
  return {
    rows,
    forget: () => keep([]),
    /** For screens that find out themselves what was left out. */
    keep,
    /** Hears how an action over these records ended. True when it left none of them out. */
    settle: (ids: number[], outcome: WriteOutcome | CallOutcome<BulkReply>): boolean => {
      // What the server leaves out once the connection is back waits here for whoever opens the list.
      if (outcome.kind === 'queued') void amend(outcome.id, { leftOut: key }).catch(() => undefined)
      if (outcome.kind !== 'recorded') return outcome.kind === 'queued'
      const reply = 'data' in outcome ? outcome.data : (outcome.page?.props.flash as BulkReply | undefined)
      const left = reply?.sin_cambios ?? []
      keep(left)
      if (left.length) {
        selection?.setAll(ids, false)
        selection?.setAll(stillThere(left), true)
      }
      return left.length === 0
    },
  }
}
