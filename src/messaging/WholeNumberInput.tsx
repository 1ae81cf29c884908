import type { ComponentProps } from 'react'
import { flushSync } from 'react-dom'
import { Input } from '@/ui/Field'

type WholeNumberInputProps = Omit<ComponentProps<typeof Input>, 'type' | 'value' | 'onChange'> & {
  value: number
  /** What an emptied field stands for. */
  usual?: number
  onChange: (value: number) => void
}

/** A whole number that is never missing: the usual one comes back at once, and the next digit writes over it. */
export const WholeNumberInput = ({ value, usual = 0, onChange, ...rest }: WholeNumberInputProps) => (
  <Input
    {...rest}
    type="number"
    value={value}
    onFocus={event => event.target.select()}
    onChange={({ target }) => {
      const typed = Math.trunc(Number(target.value))
      // Before the next key, however quickly it comes.
      flushSync(() => onChange(typed || usual))
      if (!typed) target.select()
      else if (target.value !== String(typed)) target.value = String(typed)
    }}
  />
)
