const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/**
 * For reports of which only the latest matters, such as "read": what comes within `ms` goes out as one, and what comes
 * while one is on its way follows it once.
 */
export function inTurn(ms: number) {
  const hasMore = new Map<string, boolean>()
  return async (key: string, send: () => Promise<unknown>): Promise<void> => {
    if (hasMore.has(key)) return void hasMore.set(key, true)
    hasMore.set(key, true)
    while (hasMore.get(key)) {
      await pause(ms)
      hasMore.set(key, false)
      await send().catch(() => undefined)
    }
    hasMore.delete(key)
  }
}
