import clsx from 'clsx'
import { ChevronDown } from 'lucide-react'
import type { ReactNode } from 'react'

type FoldingSectionProps = {
  title: ReactNode
  /** Stands at the end of the head: a count, a badge. */
  aside?: ReactNode
  defaultOpen?: boolean
  open?: boolean
  onOpenChange?: (open: boolean) => void
  className?: string
  children: ReactNode
}

/**
 * A part of a page that folds away under its title. The browser's own element: a search within the page finds what is
 * folded, and opens it.
 */
export function FoldingSection({
  title,
  aside,
  defaultOpen = false,
  open,
  onOpenChange,
  className,
  children,
}: FoldingSectionProps) {
  return (
    <details
      open={open ?? defaultOpen}
      onToggle={event => onOpenChange?.(event.currentTarget.open)}
      className="card group/fold"
    >
      <summary className="flex min-h-11 cursor-pointer list-none items-center gap-2 px-4 py-2 font-semibold [&::-webkit-details-marker]:hidden">
        <span className="min-w-0 flex-1">{title}</span>
        {aside && <span className="font-normal">{aside}</span>}
        <ChevronDown
          className="size-4 shrink-0 text-muted-foreground transition-transform group-open/fold:rotate-180"
          aria-hidden
        />
      </summary>
      <div className={clsx('border-border border-t p-4', className)}>{children}</div>
    </details>
  )
}
