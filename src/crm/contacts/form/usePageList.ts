import { useState } from 'react'

/** Something that came with the page, until a dialog on it brings a newer state; the next page counts again. */
export function usePageList<Value>(sent: Value): [Value, (next: Value) => void] {
  const [held, setHeld] = useState({ sent, now: sent })
  return [held.sent === sent ? held.now : sent, now => setHeld({ sent, now })]
}
