import clsx from 'clsx'
import {
  type ComponentProps,
  type FormEvent,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  useId,
  useState,
} from 'react'
import { afterPress } from '@/lib/afterPress'
import { isBadNumber, NO_NUMBER } from '@/ui/badNumbers'
import { FieldTies, useFieldTie } from '@/ui/fieldTie'

type FieldProps = {
  label: ReactNode
  /** The server's word on this field. */
  error?: string
  hint?: ReactNode
  required?: boolean
  className?: string
  children: ReactNode
}

/** Beside the name of what can't be left out. */
export const Star = () => (
  <span className="text-error-ink" aria-hidden>
    {' *'}
  </span>
)

/** A control with its label above and its error beneath, tied together for screen readers. */
export function Field({ label, error: told, hint, required, className, children }: FieldProps) {
  const id = useId()
  const [isBad, setIsBad] = useState(false)
  const error = isBad ? NO_NUMBER : told
  const look = ({ target }: { target: EventTarget }) => {
    if (isBadNumber(target) !== isBad) afterPress(() => setIsBad(isBadNumber(target)))
  }
  const tellHere = (event: FormEvent) => {
    if (!isBadNumber(event.target)) return
    event.preventDefault()
    setIsBad(true)
  }
  const described = [hint && `${id}hint`, error && `${id}error`].filter(Boolean).join(' ')
  const tie = {
    'aria-labelledby': `${id}label`,
    'aria-describedby': described || undefined,
    'aria-invalid': error ? (true as const) : undefined,
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only looks at what its control says
    <div
      onBlur={look}
      onInput={isBad ? look : undefined}
      onInvalidCapture={tellHere}
      className={clsx('flex min-w-0 flex-col gap-1.5', className)}
    >
      {/* biome-ignore lint/a11y: the controls name it themselves; there may be several */}
      <label id={`${id}label`} onClick={focusControl} className="font-medium text-muted-foreground text-sm">
        {label}
        {required && <Star />}
      </label>
      <FieldTies value={tie}>{children}</FieldTies>
      {hint && (
        <p id={`${id}hint`} className="text-muted-foreground text-xs">
          {hint}
        </p>
      )}
      {error && (
        <div id={`${id}error`} role="alert" className="text-error-ink text-xs">
          {error}
        </div>
      )}
    </div>
  )
}

function focusControl({ currentTarget, target }: MouseEvent<HTMLElement>): void {
  if ((target as Element).closest('button, a, input')) return
  currentTarget.parentElement
    ?.querySelector<HTMLElement>(
      ':is(input, select, textarea, button, [tabindex="0"]):not(:disabled, label *)',
    )
    ?.focus()
}

export function Input({ className, type = 'text', ...rest }: ComponentProps<'input'>) {
  return (
    <input
      type={type}
      {...useFieldTie(rest['aria-label'])}
      className={clsx('control', className)}
      {...rest}
    />
  )
}

export function Textarea({ className, rows = 3, ...rest }: ComponentProps<'textarea'>) {
  return (
    <textarea
      rows={rows}
      {...useFieldTie(rest['aria-label'])}
      className={clsx('control', className)}
      {...rest}
    />
  )
}

type Option = { value: string | number; label: string; disabled?: boolean }
type NativeSelectProps = ComponentProps<'select'> & {
  options: Option[]
  /** The first choice, which stands for no value. */
  placeholder?: string
  /** A choice is sent as soon as it is made: then keys only open the list. */
  writesAtOnce?: boolean
}

/** The browser's own select: the best one on a phone, and quick everywhere for short lists. */
export function NativeSelect({ options, placeholder, className, writesAtOnce, ...rest }: NativeSelectProps) {
  return (
    <select
      {...useFieldTie(rest['aria-label'])}
      className={clsx('control', className)}
      onKeyDown={writesAtOnce ? openByKeys : undefined}
      {...rest}
    >
      {placeholder !== undefined && <option value="">{placeholder}</option>}
      {options.map(({ value, label, disabled }) => (
        <option key={value} value={value} disabled={disabled}>
          {label}
        </option>
      ))}
    </select>
  )
}

/** On a closed select they would choose: whoever types there may not look, and a scanner never does. */
function openByKeys(event: KeyboardEvent<HTMLSelectElement>): void {
  const { key, ctrlKey, metaKey, altKey, currentTarget } = event
  if (ctrlKey || metaKey || altKey || !(key.length === 1 || /^(Arrow|Page|Home|End)/.test(key))) return
  event.preventDefault()
  currentTarget.showPicker?.()
}
