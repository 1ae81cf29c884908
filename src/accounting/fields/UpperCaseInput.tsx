/*
 * A text input that turns what is typed into capitals before handing it to the caller.
 */
import type { ComponentProps } from 'react'
import { Input } from '@/ui/Field'

type UpperCaseInputProps = Omit<ComponentProps<typeof Input>, 'onChange'> & {
  onValueChange: (value: string) => void
}

/** Writes capitals and leaves the caret where it was. */
export function UpperCaseInput({ onValueChange, ...rest }: UpperCaseInputProps) {
  return (
    <Input
      autoCapitalize="characters"
      onChange={({ target }) => {
        // Read before the value is replaced, since assigning a different value moves the caret to
        // the end.
        const { selectionStart, selectionEnd } = target
        target.value = target.value.toUpperCase()
        target.setSelectionRange(selectionStart, selectionEnd)
        onValueChange(target.value)
      }}
      {...rest}
    />
  )
}
