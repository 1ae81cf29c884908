import { useEffect, useEffectEvent, useRef, useState } from 'react'

const SETTLES_AFTER = 300

/** The text by which somebody looks for people. It begins with all of them, and asks once he pauses. */
export function useContactSearch(onBuscar: (text: string) => unknown) {
  const [text, setText] = useState('')
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const begin = useEffectEvent(() => onBuscar(''))
  useEffect(() => {
    begin()
    return () => clearTimeout(timer.current)
  }, [])
  const type = (next: string) => {
    setText(next)
    clearTimeout(timer.current)
    if (next) timer.current = setTimeout(() => onBuscar(next), SETTLES_AFTER)
    else onBuscar('')
  }
  return [text, type] as const
}
