import { type ComponentProps, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { Input } from '@/ui/Field'

type WholeNumberInputProps = Omit<ComponentProps<typeof Input>, 'type' | 'value' | 'onChange' | 'ref'> & {
  value: number
  /** What an emptied field and a 0 stand for. */
  usual?: number
  onChange: (value: number) => void
}

/** "1.200" are twelve hundred, as in all amounts; of "3.7" the 3 counts. */
const wholeOf = (text: string) =>
  Number.parseInt(/^-?\d{1,3}(\.\d{3})+$/.test(text) ? text.replaceAll('.', '') : text, 10) || 0

/** A whole number that is never missing: the usual one comes back at once, and the next digit writes over it. */
export function WholeNumberInput({ value, usual = 0, onChange, ...rest }: WholeNumberInputProps) {
  const [start] = useState(value)
  const field = useRef<HTMLInputElement>(null)
  // What is typed stays as it is until the field is left: "1." and "-" are on their way to a number.
  useLayoutEffect(() => {
    const { validity, value: text } = field.current!
    if (!validity.badInput && wholeOf(text) !== value) field.current!.value = String(value)
  }, [value])
  return (
    <Input
      step="any"
      {...rest}
      ref={field}
      type="number"
      defaultValue={start}
      onFocus={event => event.target.select()}
      onBlur={({ target }) => {
        target.value = String(value)
      }}
      onChange={({ target }) => {
        if (target.validity.badInput) return
        const typed = wholeOf(target.value)
        // Before the next key, however quickly it comes.
        flushSync(() => onChange(typed || usual))
        if (typed) return
        target.value = String(usual)
        target.select()
      }}
    />
  )
}
