import clsx from 'clsx'
import type { ComponentProps } from 'react'

type GrowingFieldProps = ComponentProps<'textarea'> & { onEnter: () => void }

/** One line that grows with its text. Enter sends it, with Shift it begins another line. */
export const GrowingField = ({ onEnter, onKeyDown, className, ...rest }: GrowingFieldProps) => (
  <textarea
    rows={1}
    onKeyDown={event => {
      onKeyDown?.(event)
      const isSending = event.key === 'Enter' && !event.shiftKey && !event.nativeEvent.isComposing
      if (!isSending || event.defaultPrevented) return
      event.preventDefault()
      onEnter()
    }}
    className={clsx(
      'control field-sizing-content resize-none py-[calc((var(--control-height)-1.25rem)/2-1px)]',
      className,
    )}
    {...rest}
  />
)

/** For a field that just appeared: people write on behind what they left there. On phones only once they tap it. */
export function writeOn(field: HTMLTextAreaElement | null): void {
  if (!field || !matchMedia('(hover: hover)').matches) return
  field.focus({ preventScroll: true })
  field.setSelectionRange(field.value.length, field.value.length)
}
