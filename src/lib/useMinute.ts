import { useEffect, useState } from 'react'

const MINUTE = 60_000

/** The time, anew at every full minute: a clock that is read never lags behind. */
export function useMinute(): number {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const untilNext = () => window.setTimeout(tick, MINUTE - (Date.now() % MINUTE))
    const tick = () => {
      clearTimeout(timer)
      setNow(Date.now())
      timer = untilNext()
    }
    let timer = untilNext()
    // A phone that slept has missed some.
    document.addEventListener('visibilitychange', tick)
    return () => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', tick)
    }
  }, [])
  return now
}
