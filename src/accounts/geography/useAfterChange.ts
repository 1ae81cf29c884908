import { useEffect, useEffectEvent } from 'react'

/** Acts once a value has stood still for so many milliseconds, while `active`. */
export function useAfterChange(value: unknown, active: boolean, pause: number, act: () => void): void {
  const actNow = useEffectEvent(act)
  useEffect(() => {
    if (!active) return
    const timer = setTimeout(() => actNow(), pause)
    return () => clearTimeout(timer)
  }, [value, active, pause])
}
