import type { ComponentProps } from 'react'
import { Input } from '@/ui/Field'

type WholeNumberInputProps = Omit<ComponentProps<typeof Input>, 'value' | 'onChange'> & {
  value: number
  onValueChange: (value: number) => void
  /** Takes the place of nothing and of 0. */
  whenEmpty: number
}

/** A number that is never missing. The one that stands in for it is selected: typing 25 makes 25, not 125. */
export function WholeNumberInput({ value, onValueChange, whenEmpty, ...rest }: WholeNumberInputProps) {
  return (
    <Input
      type="number"
      value={value}
      onChange={({ target }) => {
        const typed = Number.parseInt(target.value, 10)
        onValueChange(typed || whenEmpty)
        if (!typed) requestAnimationFrame(() => target.select())
      }}
      {...rest}
    />
  )
}
