import { useRef, useState } from 'react'

/**
 * For a button outside of a form: `const { busy, run } = useBusy()`, then `run(() => write(…))`. Busy until the
 * request has ended, however it ends; a second press meanwhile gets the first one's outcome.
 */
export function useBusy<Result>() {
  const [busy, setBusy] = useState(false)
  const running = useRef<Promise<Result>>(undefined)

  const run = (work: () => Promise<Result>): Promise<Result> => {
    running.current ??= work().finally(() => {
      running.current = undefined
      setBusy(false)
    })
    setBusy(true)
    return running.current
  }
  return { busy, run }
}
