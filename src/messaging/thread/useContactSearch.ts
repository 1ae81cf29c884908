import { useEffect, useEffectEvent, useRef, useState } from 'react'

const SETTLES_AFTER = 300

/**
 * The text by which somebody looks for people. It begins with all of them, and asks once he pauses. A search that ends
 * with `false` has failed: then there is a way to ask again.
 */
export function useContactSearch(onBuscar: (text: string) => unknown) {
  const [text, setText] = useState('')
  const [hasFailed, setFailed] = useState(false)
  const questions = useRef(0)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)

  const ask = async (wanted: string) => {
    const question = ++questions.current
    const answer = await onBuscar(wanted)
    if (question === questions.current) setFailed(answer === false)
  }
  const begin = useEffectEvent(() => void ask(''))
  useEffect(() => {
    begin()
    return () => clearTimeout(timer.current)
  }, [])
  const type = (next: string) => {
    setText(next)
    clearTimeout(timer.current)
    if (next) timer.current = setTimeout(() => void ask(next), SETTLES_AFTER)
    else void ask('')
  }
  return { text, type, retry: hasFailed ? () => void ask(text) : undefined }
}
