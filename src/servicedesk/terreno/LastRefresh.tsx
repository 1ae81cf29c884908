import { RefreshCw } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Button } from '@/ui/Button'

type LastRefreshProps = {
  /** What the server sent last: each new one counts as a refresh. */
  of: unknown
  disabled: boolean
  busy: boolean
  onRefresh: () => void
}

/** How old the data on the page are, and the way to newer ones. */
export function LastRefresh({ of, disabled, busy, onRefresh }: LastRefreshProps) {
  const [seconds, setSeconds] = useState(0)
  useEffect(() => {
    const since = Date.now()
    const tell = () => setSeconds(Math.floor((Date.now() - since) / 1000))
    tell()
    const timer = setInterval(tell, 1000)
    return () => clearInterval(timer)
  }, [of])
  return (
    <Button
      variant="ghost"
      title="Actualizar datos"
      disabled={disabled || busy}
      aria-busy={busy}
      onClick={onRefresh}
    >
      <RefreshCw aria-hidden className={busy ? 'animate-spin' : undefined} />
      <span className="sr-only">Actualizar datos, de</span>
      <span className="tabular-nums">{agoInWords(seconds)}</span>
    </Button>
  )
}

function agoInWords(seconds: number): string {
  if (seconds < 5) return 'ahora'
  return seconds < 60 ? `hace ${seconds}s` : `hace ${Math.floor(seconds / 60)}m`
}
