/*
 * Two buttons that share one shape and differ in colour and in what they do inside a form. The
 * caller's classes are added to the built-in ones, while other attributes are spread last and win.
 */
import clsx from 'clsx'
import type { ComponentProps } from 'react'

const SHAPE =
  'inline-flex h-control items-center justify-center rounded-sm border px-4 font-semibold text-xs uppercase tracking-widest transition-colors disabled:opacity-25 focus-visible:outline-info'

/** The two buttons of the signed-out pages. */
export function PrimaryButton({ className, ...rest }: ComponentProps<'button'>) {
  return (
    <button
      className={clsx(
        SHAPE,
        'border-transparent bg-slate-800 text-white hover:bg-slate-700 focus:bg-slate-700 active:bg-slate-900',
        className,
      )}
      {...rest}
    />
  )
}

/**
 * Defaults to `button`, since HTML makes a button without a type submit its form, as
 * `PrimaryButton` does.
 */
export function SecondaryButton({ type = 'button', className, ...rest }: ComponentProps<'button'>) {
  return (
    <button
      type={type}
      className={clsx(SHAPE, 'border-input bg-card text-foreground shadow-xs hover:bg-muted', className)}
      {...rest}
    />
  )
}
