import { useEffect, useRef } from 'react'

/** Whether the component still stands when something ends that takes its time: `if (isHere.current) close()`. */
export function useIsHere() {
  const isHere = useRef(true)
  useEffect(() => {
    isHere.current = true
    return () => {
      isHere.current = false
    }
  }, [])
  return isHere
}
