/*
 * Gives buttons and links one look: both get their classes from `buttonClass`, and the submit
 * button builds on the plain one.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import type { ComponentProps, ReactNode } from 'react'

export type ButtonVariant = 'default' | 'secondary' | 'outline' | 'ghost' | 'destructive' | 'success'
type Look = { variant?: ButtonVariant; size?: 'default' | 'small' | 'icon'; className?: string }

/**
 * Outline and small give "button button-outline button-small"; the default size adds no class. A
 * new variant needs a style of its name.
 */
export function buttonClass({ variant = 'default', size = 'default', className }: Look): string {
  return clsx(
    'button',
    `button-${variant}`,
    size === 'small' && 'button-small',
    size === 'icon' && 'button-icon',
    className,
  )
}

type ButtonProps = ComponentProps<'button'> & Look

/**
 * Without a `type` browsers take a button in a form for its submit button, so sending has to be
 * asked for.
 */
export function Button({ variant, size, className, type = 'button', ...rest }: ButtonProps) {
  return <button type={type} className={buttonClass({ variant, size, className })} {...rest} />
}

type ButtonLinkProps = Omit<ComponentProps<typeof Link>, keyof Look> & Look

/** Looks like a button, visits a page. */
export function ButtonLink({ variant, size, className, ...rest }: ButtonLinkProps) {
  return <Link className={buttonClass({ variant, size, className })} {...rest} />
}

type SubmitButtonProps = ButtonProps & { busy: boolean; busyText?: string; children: ReactNode }

/** Sends its form, and says so while the answer is on its way. */
export function SubmitButton({
  busy,
  busyText = 'Guardando...',
  disabled,
  children,
  ...rest
}: SubmitButtonProps) {
  // `disabled` is taken out of `rest`, so a caller can't lift the lock that `busy` sets against a
  // second press.
  return (
    <Button type="submit" disabled={busy || disabled} aria-busy={busy} {...rest}>
      {busy ? busyText : children}
    </Button>
  )
}
