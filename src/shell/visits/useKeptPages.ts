import { useEffect, useState } from 'react'
import { fetchCopy } from '@/offline/worker/fetchCopy'
import { findPage } from '@/offline/worker/keptPages'

const PAUSE_MS = 2000
/** A busy day and what is left of the days before. */
const MOST = 30
const FRESH_MS = 15 * 60_000

/**
 * The pages among these that open without a connection. As long as there is one, the first of them are kept ahead:
 * the next merchant may be in a basement.
 */
export function useKeptPages(addresses: string[], isOnline: boolean): ReadonlySet<string> {
  const [kept, setKept] = useState<ReadonlySet<string>>(new Set())
  const list = addresses.join('\n')

  useEffect(() => {
    const asked = list.split('\n').filter(Boolean)
    const leaving = new AbortController()
    if (isOnline) {
      const timer = setTimeout(() => void keepAhead(asked.slice(0, MOST), leaving.signal), PAUSE_MS)
      leaving.signal.addEventListener('abort', () => clearTimeout(timer))
    } else {
      void Promise.all(asked.map(isKept)).then(found => {
        if (!leaving.signal.aborted) setKept(new Set(asked.filter((_, index) => found[index])))
      })
    }
    return () => leaving.abort()
  }, [list, isOnline])

  return kept
}

const copyOf = (address: string) => findPage(address).catch(() => undefined)

/** A copy holds what the screen shows; the screen itself comes from the service worker. */
const isKept = async (address: string) =>
  Boolean(navigator.serviceWorker?.controller) && (await copyOf(address)) !== undefined

/** One after the other, so that whatever the technician does next goes first. */
async function keepAhead(addresses: string[], signal: AbortSignal): Promise<void> {
  for (const address of addresses) {
    const copy = await copyOf(address)
    if (copy && Date.now() - copy.keptAt < FRESH_MS) continue
    if (!(await fetchCopy(address, signal))) return
  }
}
