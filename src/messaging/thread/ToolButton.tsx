/*
 * Draws an icon button whose `label` is both its accessible name and its tooltip; other props are
 * spread last, so a caller's `className` replaces the one here instead of adding to it.
 */
import type { ComponentProps } from 'react'

type ToolButtonProps = ComponentProps<'button'> & { label: string }

/** A small button beside a message. */
export const ToolButton = ({ label, ...rest }: ToolButtonProps) => (
  <button
    type="button"
    aria-label={label}
    title={label}
    className="flex size-7 items-center justify-center rounded-sm text-muted-foreground hover:bg-muted hover:text-foreground max-phone:size-9 [&>svg]:size-4"
    {...rest}
  />
)
