import { useRef } from 'react'

/**
 * The page router cancels a visit that still runs when the next one begins. Writes that may follow each other quickly
 * wait for their turn here: `const inOrder = useInOrder()`, then `inOrder(() => write(…))` for each.
 */
export function useInOrder() {
  const last = useRef<Promise<unknown>>(Promise.resolve())
  return <Result>(work: () => Promise<Result>): Promise<Result> => {
    const next = last.current.then(work, work)
    last.current = next.catch(() => undefined)
    return next
  }
}
