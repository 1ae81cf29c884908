import type { ChangeEvent } from 'react'

/** What is typed into a field for codes, in capitals. The caret stays where it is, also in the middle of the text. */
export function capitals({ target }: ChangeEvent<HTMLInputElement>): string {
  const { selectionStart } = target
  target.value = target.value.toUpperCase()
  target.setSelectionRange(selectionStart, selectionStart)
  return target.value
}
