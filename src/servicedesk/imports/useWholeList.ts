import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { messageOf } from '@/lib/device/failure'
import { request } from '@/lib/http'
import type { WholeList } from '@/servicedesk/imports/merchantImport'

type Options = {
  url: string
  /** The list is in sight. */
  isWanted: boolean
  /** Begins what is said of a failure. */
  failed: string
}

/** A list that the page filters by itself. Where the server sent its length alone, the rows are asked for once. */
export function useWholeList<Row>(sent: WholeList<Row> | undefined, { url, isWanted, failed }: Options) {
  const [list, setList] = useState(sent ?? {})
  const [hasFailed, setHasFailed] = useState(false)
  const running = useRef<AbortController>(undefined)
  const rows = list.data ?? []
  const isMissing = rows.length === 0 && list.total !== 0

  const load = async () => {
    if (running.current) return
    const asking = new AbortController()
    const { signal } = asking
    running.current = asking
    setHasFailed(false)
    try {
      const { ok, status, data } = await request<WholeList<Row>>('GET', `${url}?per_page=10000`, { signal })
      if (!ok) throw new Error(`HTTP error! status: ${status}`)
      setList({ data: data.data ?? [], total: data.total ?? data.data?.length ?? 0 })
    } catch (failure) {
      if (!signal.aborted) {
        setHasFailed(true)
        alert(failed + messageOf(failure, 'sin respuesta'))
      }
    }
    running.current = undefined
  }

  const loadMissing = useEffectEvent(() => void (isMissing && load()))
  useEffect(() => {
    if (isWanted) loadMissing()
  }, [isWanted])
  useEffect(() => () => running.current?.abort(), [])

  return { rows, total: list.total ?? rows.length, isMissing, hasFailed, load }
}
