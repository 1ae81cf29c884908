import { type ComponentProps, useLayoutEffect, useRef, useState } from 'react'
import { Input } from '@/ui/Field'

type StepInInputProps = Omit<ComponentProps<typeof Input>, 'value' | 'onChange' | 'type'> & {
  value: number
  /** What was typed as a whole number, or what steps in for nothing. */
  read: (typed: string) => number
  onValueChange: (value: number) => void
}

/**
 * A count that is never empty. What steps in when somebody clears the field stands selected, so that the next key takes
 * its place.
 */
export function StepInInput({ value, read, onValueChange, ...rest }: StepInInputProps) {
  const field = useRef<HTMLInputElement>(null)
  const [steps, setSteps] = useState(0)
  useLayoutEffect(() => {
    if (steps > 0) field.current?.select()
  }, [steps])
  return (
    <Input
      ref={field}
      type="number"
      inputMode="numeric"
      value={value}
      onChange={event => {
        const typed = event.target.value
        const next = read(typed)
        onValueChange(next)
        if (!Math.trunc(Number(typed))) setSteps(steps + 1)
      }}
      {...rest}
    />
  )
}
