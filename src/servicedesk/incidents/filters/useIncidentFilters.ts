import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { readOwn, writeOwn } from '@/lib/storage'
import {
  NARROWING,
  questionOf,
  readApplied,
  startFilters,
  toRemember,
  USUAL_SORT,
} from '@/servicedesk/incidents/filters/listFilters'
import { type ServerList, useServerList } from '@/shell/lists/useServerList'

const KEY = 'qpl_incidentes_filters'

/**
 * The incident list's filters: remembered from one visit to the next, and always those of the rows on screen.
 * `isSettled` is false while newer rows are on their way.
 */
export function useIncidentFilters(applied: Record<string, unknown>) {
  const [start] = useState(() => startFilters(readOwn(KEY), applied))
  const list = useServerList(route('qpl.incidentes.index'), start, {
    only: ['incidentes', 'filters', 'abiertos'],
    silentOffline: true,
  })

  const inForce = readApplied(applied)
  const askAgain = useEffectEvent(() => {
    const orderOf = ({ sort, direction }: Record<string, string>) => `${sort} ${direction}`
    const isAsked = questionOf(start) === questionOf(inForce) && orderOf(start) === orderOf(inForce)
    if (!isAsked) list.choose({})
  })
  // The address knew nothing of the remembered filters: the rows would be others than the panel says.
  useEffect(() => askAgain(), [])

  const remembered = JSON.stringify(toRemember(list.value))
  const written = useRef(remembered)
  useEffect(() => {
    if (remembered === written.current) return
    written.current = remembered
    writeOwn(KEY, JSON.parse(remembered), { outlivesSignOut: true })
  }, [remembered])

  const asked = questionOf(Object.fromEntries(NARROWING.map(name => [name, list.value(name)])))
  const shown = questionOf(inForce)
  const { sort } = list
  const filters: ServerList = { ...list, sort: sort.key ? sort : { ...sort, ...USUAL_SORT } }
  return { filters, inForce, question: `${asked} ${shown}`, isSettled: asked === shown }
}
