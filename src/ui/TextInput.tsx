import clsx from 'clsx'
import { type ComponentProps, type Ref, useEffect, useImperativeHandle, useRef } from 'react'

export type TextInputHandle = { focus: () => void }

type TextInputProps = Omit<ComponentProps<'input'>, 'ref'> & {
  /** Takes the focus on arrival, and again whenever it turns true. */
  isFocused?: boolean
  ref?: Ref<TextInputHandle>
}

/** The input of the account forms, used with `TextInputLabel` and `TextInputError`. */
export function TextInput({ type = 'text', className, isFocused = false, ref, ...rest }: TextInputProps) {
  const input = useRef<HTMLInputElement>(null)
  useImperativeHandle(ref, () => ({ focus: () => input.current?.focus() }))
  useEffect(() => {
    if (isFocused) input.current?.focus()
  }, [isFocused])
  return <input ref={input} type={type} className={clsx('control shadow-xs', className)} {...rest} />
}

export function TextInputLabel({
  value,
  className,
  children,
  ...rest
}: ComponentProps<'label'> & { value?: string }) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the caller ties it to its input with htmlFor
    <label className={clsx('block font-medium text-sm', className)} {...rest}>
      {value || children}
    </label>
  )
}

export function TextInputError({ message, className, ...rest }: ComponentProps<'p'> & { message?: string }) {
  if (!message) return null
  return (
    <p role="alert" className={clsx('text-error-ink text-sm', className)} {...rest}>
      {message}
    </p>
  )
}
