import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { flushSync } from 'react-dom'

/**
 * For a part of a form whose entries are added one by one: whoever sends the form means the last one too.
 * `add` takes it in, or says what is missing and gives false: then nothing is sent.
 */
export function useBeforeSubmit<Part extends Element>(add: () => boolean): RefObject<Part | null> {
  const part = useRef<Part>(null)
  const hear = useEffectEvent((event: Event) => {
    // The form reads its fields right after this.
    if (flushSync(add)) return
    event.preventDefault()
    event.stopPropagation()
  })
  useEffect(() => {
    const form = part.current?.closest('form')
    const listen = (event: Event) => hear(event)
    form?.addEventListener('submit', listen, true)
    return () => form?.removeEventListener('submit', listen, true)
  }, [])
  return part
}
