import { type ReactNode, useEffect, useState } from 'react'

const SETTLES_MS = 500

/**
 * For what appears under the finger that has just made it appear: the second half of a double tap does nothing there.
 * `<Settling key={step}>` begins anew with each step.
 */
export function Settling({ children }: { children: ReactNode }) {
  const [isSettled, setIsSettled] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setIsSettled(true), SETTLES_MS)
    return () => clearTimeout(timer)
  }, [])
  return <div className={isSettled ? 'contents' : 'pointer-events-none contents'}>{children}</div>
}
