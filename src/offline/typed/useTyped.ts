import { useState } from 'react'
import { keptInput, useFilling, useKeptInput } from '@/offline/typed/keptInput'

/**
 * `useState` for what somebody types where there is no form of its own: `const [text, setText] = useTyped('serie', '')`.
 * After the way back, a reload or a killed browser it stands there again, until it is `empty`. `of` names its record
 * where the page has several.
 *
 * Whatever creates something takes the `filling` along, so that a second try after a reload is known as one:
 * `const [name, setName, filling] = useTyped('paso', '')`, then `writeJson('POST', url, { name }, { filling })`.
 */
export function useTyped<Value>(name: string, empty: Value, of: string | number = '') {
  const [input] = useState(() => keptInput(name, empty))
  const key = [location.pathname, of].join(' ')
  const value = useKeptInput(input, key)
  const change = (next: Value | ((now: Value) => Value)) =>
    input.change(key, next instanceof Function ? next(input.read(key)) : next)
  return [value, change, useFilling(input, key)] as const
}
