/*
 * Lays out a wide button with an icon, a label, an optional second line and an arrow, and shows a
 * spinner in place of the icon while its action runs.
 */
import clsx from 'clsx'
import { ChevronRight, LoaderCircle } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button, type ButtonVariant } from '@/ui/Button'

type ActionButtonProps = {
  icon: ReactNode
  label: string
  description?: string
  onClick: () => void
  variant?: ButtonVariant
  disabled?: boolean
  loading?: boolean
  className?: string
}

/** Something to do at the merchant's, as wide as the phone. */
export function ActionButton({
  icon,
  label,
  description,
  onClick,
  variant = 'default',
  disabled = false,
  loading = false,
  className,
}: ActionButtonProps) {
  // `loading` disables the button as well, so a second tap cannot start the action again. The
  // caller must set it back, as nothing here tracks when `onClick` has finished.
  return (
    <Button
      variant={variant}
      disabled={disabled || loading}
      aria-busy={loading}
      onClick={onClick}
      className={clsx(
        'h-auto min-h-14 w-full justify-start gap-3 px-4 py-2.5 text-left text-base',
        className,
      )}
    >
      {loading ? <LoaderCircle className="animate-spin" aria-hidden /> : icon}
      <span className="min-w-0 flex-1">
        {label}
        {description && <span className="block font-normal text-xs opacity-80">{description}</span>}
      </span>
      <ChevronRight aria-hidden />
    </Button>
  )
}
