import { useState } from 'react'

/** The object from before for as long as nothing in it changes: what is drawn from it stays as it is. */
export function useSteady<Value>(value: Value): Value {
  const [kept, setKept] = useState({ value, text: '' })
  if (value === kept.value) return kept.value
  const text = JSON.stringify(value)
  if (text === (kept.text || JSON.stringify(kept.value))) return kept.value
  setKept({ value, text })
  return value
}
