import clsx from 'clsx'
import type { ComponentProps, ReactNode } from 'react'

type ToolBarProps = { className: string; isKept: boolean; children: ReactNode }

/** Beside a message that somebody points at. Fingers point at nothing: phones always show the last tool, and only that. */
export const ToolBar = ({ className, isKept, children }: ToolBarProps) => (
  <div
    className={clsx(
      'absolute z-1 flex rounded-md border border-border bg-card p-0.5 shadow-xs focus-within:opacity-100 group-hover/message:opacity-100',
      'max-phone:border-transparent max-phone:bg-transparent max-phone:shadow-none max-phone:[&>:not(:last-child)]:hidden',
      className,
      !isKept && 'phone:opacity-0',
    )}
  >
    {children}
  </div>
)

type ToolButtonProps = ComponentProps<'button'> & { label: string }

export const ToolButton = ({ label, ...rest }: ToolButtonProps) => (
  <button
    type="button"
    aria-label={label}
    title={label}
    className="flex size-7 items-center justify-center rounded-sm text-muted-foreground hover:bg-muted hover:text-foreground max-phone:size-9 [&>svg]:size-4"
    {...rest}
  />
)

/** Every message has one: its dots are a background, which costs less than a drawing. */
export const MenuButton = ({ onOpen }: { onOpen: (anchor: HTMLElement) => void }) => (
  <ToolButton
    label="Opciones del mensaje"
    aria-haspopup="menu"
    onClick={event => onOpen(event.currentTarget)}
    className="dots size-7 rounded-sm hover:bg-muted max-phone:size-9"
  />
)
