import clsx from 'clsx'
import type { ComponentProps } from 'react'

type CheckboxProps = Omit<ComponentProps<'input'>, 'type' | 'onChange'> & {
  /** Some of what this box stands for is chosen. */
  mixed?: boolean
  onCheckedChange?: (checked: boolean) => void
}

/** The browser's own box: a table holds fifty of them. */
export function Checkbox({ mixed = false, onCheckedChange, className, ...rest }: CheckboxProps) {
  return (
    <input
      type="checkbox"
      ref={box => {
        if (box) box.indeterminate = mixed
      }}
      onChange={event => onCheckedChange?.(event.target.checked)}
      className={clsx('checkbox', className)}
      {...rest}
    />
  )
}
