import { useEffect } from 'react'

let screens = 0

/** For screens whose changes need the server's answer: nobody is promised there that they wait for the connection. */
export function useSendsNow(): void {
  useEffect(() => {
    screens++
    return () => void screens--
  }, [])
}

export const sendsNow = (): boolean => screens > 0
