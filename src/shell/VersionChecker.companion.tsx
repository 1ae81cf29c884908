import { useEffect, useState } from 'react'
import { firstPage } from '@/lib/firstPage'
import { request } from '@/lib/http'
import { FootNotice } from '@/shell/frame/Floating'

const EVERY_MS = 60_000

/** Offers a reload once the server serves another version of the client than this page's. */
export default function VersionChecker() {
  const [outdated, setOutdated] = useState(false)
  useEffect(() => {
    // A copy of the page may have opened long after the server had a newer one.
    let ours: unknown = firstPage()?.version ?? undefined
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
    <FootNotice>
      <p role="status" className="flex flex-wrap items-center justify-center gap-x-3">
        🚀 Nueva versión disponible
        <button
          type="button"
          className="font-semibold text-primary-ink underline underline-offset-2 max-phone:min-h-11"
          onClick={() => location.reload()}
        >
          Recargar
        </button>
      </p>
    </FootNotice>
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
