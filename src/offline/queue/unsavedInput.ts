import { useEffect } from 'react'

/** Marks, and whoever waits for the last of them to go. */
function holds() {
  const marks = new Set<symbol>()
  const waiting = new Set<() => void>()
  return {
    exist: () => marks.size > 0,
    /** Returns the way to take it back. */
    mark: () => {
      const mark = Symbol('input')
      marks.add(mark)
      return () => {
        marks.delete(mark)
        if (marks.size > 0) return
        for (const goOn of waiting) goOn()
        waiting.clear()
      }
    },
    settled: (): Promise<void> =>
      marks.size > 0 ? new Promise(resolve => waiting.add(resolve)) : Promise.resolve(),
  }
}

/** What would be lost with the page on screen. */
const unsaved = holds()
/** What is half written somewhere in this window and kept on the device: only a reload would interrupt it. */
const halfWritten = holds()

/** Says that the screen holds work which a reload would throw away. Returns the way to take that back. */
export const markUnsavedInput = unsaved.mark

/** `useUnsavedInput(form.isDirty)`: until the form is accepted or left, nothing replaces or reloads its page by itself. */
export function useUnsavedInput(isUnsaved: boolean): void {
  useEffect(() => (isUnsaved ? markUnsavedInput() : undefined), [isUnsaved])
}

/** For what floats beside the screens too: a message left half written must not hold back what waits to be sent. */
export function useHalfWritten(isHalfWritten: boolean): void {
  useEffect(() => (isHalfWritten ? halfWritten.mark() : undefined), [isHalfWritten])
}

export const hasUnsavedInput = unsaved.exist

/** Resolves as soon as the page may be replaced. */
export const inputSettled = unsaved.settled

export const mayReload = (): boolean => !unsaved.exist() && !halfWritten.exist()

/** Resolves as soon as the window may be reloaded. */
export async function reloadable(): Promise<void> {
  while (!mayReload()) {
    await unsaved.settled()
    await halfWritten.settled()
  }
}
