import { useEffect } from 'react'

const marks = new Set<symbol>()
const waiting = new Set<() => void>()

/** Says that the screen holds work which a reload would throw away. Returns the way to take that back. */
export function markUnsavedInput(): () => void {
  const mark = Symbol('unsaved input')
  marks.add(mark)
  return () => {
    marks.delete(mark)
    if (marks.size > 0) return
    for (const goOn of waiting) goOn()
    waiting.clear()
  }
}

/** `useUnsavedInput(form.isDirty)`: until the form is accepted or left, nothing replaces or reloads its page by itself. */
export function useUnsavedInput(unsaved: boolean): void {
  useEffect(() => (unsaved ? markUnsavedInput() : undefined), [unsaved])
}

export const hasUnsavedInput = (): boolean => marks.size > 0

/** Resolves as soon as the page may be replaced or reloaded. */
export function inputSettled(): Promise<void> {
  return hasUnsavedInput() ? new Promise(resolve => waiting.add(resolve)) : Promise.resolve()
}
