import { useEffect, useState } from 'react'
import { request } from '@/lib/http'

const EVERY_MS = 60_000

/** Offers a reload once the server serves another version of the client than this page's. */
export default function VersionChecker() {
  const [outdated, setOutdated] = useState(false)
  useEffect(() => {
    let ours: unknown
    const check = async () => {
      const answer = await askVersion()
      if (!answer) return
      ours ??= answer.version
      if (answer.version !== ours) setOutdated(true)
    }
    void check()
    const timer = setInterval(check, EVERY_MS)
    return () => clearInterval(timer)
  }, [])

  if (!outdated) return null
  return (
    <div
      role="status"
      className="fixed bottom-[calc(6.5rem+env(safe-area-inset-bottom))] left-1/2 z-30 flex -translate-x-1/2 items-center gap-3 whitespace-nowrap rounded-full bg-foreground px-4 py-2 text-background shadow-float phone:bottom-5"
    >
      🚀 Nueva versión disponible
      <button
        type="button"
        className="font-semibold underline underline-offset-2"
        onClick={() => location.reload()}
      >
        Recargar
      </button>
    </div>
  )
}

/** Nothing while the server can't be reached or something else answers in its place. */
async function askVersion(): Promise<{ version?: unknown } | undefined> {
  try {
    const { ok, data } = await request('GET', '/api/app-version')
    return ok && typeof data === 'object' && data ? data : undefined
  } catch {
    return undefined
  }
}
