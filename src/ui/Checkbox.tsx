import clsx from 'clsx'
import type { ComponentProps, ReactNode } from 'react'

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

type CheckboxFieldProps = Omit<CheckboxProps, 'className'> & { label: ReactNode; className?: string }

/** A box with its words beside it, which answer a press too. */
export function CheckboxField({ label, className, ...box }: CheckboxFieldProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside
    <label className={clsx('flex items-center gap-2 max-phone:min-h-9', className)}>
      <Checkbox {...box} />
      <span className="min-w-0">{label}</span>
    </label>
  )
}
