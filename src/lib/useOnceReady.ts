import { useEffect, useEffectEvent, useState } from 'react'

/** Does what was asked for as soon as it can be done, with what is known by then. */
export function useOnceReady(isReady: boolean, act: () => void) {
  const [isWaiting, setIsWaiting] = useState(false)
  const actNow = useEffectEvent(() => {
    setIsWaiting(false)
    act()
  })
  const isDue = isWaiting && isReady
  useEffect(() => {
    if (isDue) actNow()
  }, [isDue])
  return { isWaiting, ask: () => setIsWaiting(true) }
}
