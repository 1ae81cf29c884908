import { Field as Base } from '@base-ui/react/field'
import clsx from 'clsx'
import type { ComponentProps, ReactNode } from 'react'

type FieldProps = {
  label: ReactNode
  /** The server's word on this field. */
  error?: string
  hint?: ReactNode
  required?: boolean
  className?: string
  children: ReactNode
}

/** A control with its label above and its error beneath, tied together for screen readers. */
export function Field({ label, error, hint, required, className, children }: FieldProps) {
  return (
    <Base.Root invalid={Boolean(error)} className={clsx('flex min-w-0 flex-col gap-1.5', className)}>
      <Base.Label className="font-medium text-muted-foreground text-sm">
        {label}
        {required && (
          <span className="text-error-ink" aria-hidden>
            {' *'}
          </span>
        )}
      </Base.Label>
      {children}
      {hint && <Base.Description className="text-muted-foreground text-xs">{hint}</Base.Description>}
      <FieldError message={error} />
    </Base.Root>
  )
}

function FieldError({ message }: { message?: string }) {
  return (
    <Base.Error match={Boolean(message)} role="alert" className="text-error-ink text-xs">
      {message}
    </Base.Error>
  )
}

export function Input({ className, type = 'text', ...rest }: ComponentProps<'input'>) {
  return <Base.Control type={type} className={clsx('control', className)} {...rest} />
}

export function Textarea({ className, rows = 3, ...rest }: ComponentProps<'textarea'>) {
  return <Base.Control render={<textarea rows={rows} className={clsx('control', className)} {...rest} />} />
}

type Option = { value: string | number; label: string; disabled?: boolean }
type NativeSelectProps = ComponentProps<'select'> & {
  options: Option[]
  /** The first choice, which stands for no value. */
  placeholder?: string
}

/** The browser's own select: the best one on a phone, and quick everywhere for short lists. */
export function NativeSelect({ options, placeholder, className, ...rest }: NativeSelectProps) {
  return (
    <Base.Control
      render={
        <select className={clsx('control', className)} {...rest}>
          {placeholder !== undefined && <option value="">{placeholder}</option>}
          {options.map(({ value, label, disabled }) => (
            <option key={value} value={value} disabled={disabled}>
              {label}
            </option>
          ))}
        </select>
      }
    />
  )
}
