/*
 * Draws the foot of a list and the buttons that lead to its other pages. `PagerBar` lays out the
 * figures and takes the buttons as children, so numbered and previous/next pagers share one frame.
 * `PageButton` makes an Inertia link of an address and passes each visit through `followsQuestion`
 * before it starts.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import type { ReactNode } from 'react'
import { formatNumber } from '@/lib/format'
import { followsQuestion } from '@/shell/lists/useServerList'

type PagerBarProps = {
  from: number | null
  to: number | null
  total: number
  aside?: ReactNode
  /** The buttons that lead to other pages. */
  children: ReactNode
}

export function PagerBar({ from, to, total, aside, children }: PagerBarProps) {
  return (
    <nav
      aria-label="Páginas"
      className="flex items-center justify-between gap-3 phone:flex-wrap text-muted-foreground max-phone:flex-col max-phone:items-stretch"
    >
      <div className="flex items-center gap-4 max-phone:justify-between">
        <p className="tabular-nums">
          Mostrando <Figure value={from} /> a <Figure value={to} /> de <Figure value={total} />
        </p>
        {aside}
      </div>
      <div className="flex flex-wrap items-center gap-1 max-phone:justify-between max-phone:gap-0.5">
        {children}
      </div>
    </nav>
  )
}

function Figure({ value }: { value: number | null }) {
  return <span className="font-medium text-foreground">{formatNumber(value, '')}</span>
}

type PageButtonProps = {
  url?: string | null
  active?: boolean
  /** The accessible name, where the text may be hidden. */
  name?: string
  className?: string
  children: ReactNode
}

/** Leads to another page of the same list; the screen keeps its state and place. */
export function PageButton({ url, active, name, className, children }: PageButtonProps) {
  // Both branches below spread this, so a button keeps its size and accessible name when it loses
  // its address. The caller's `className` is joined to the rest and replaces nothing.
  const look = {
    'aria-label': name,
    className: clsx(
      'button button-small min-w-7 tabular-nums max-phone:h-11 max-phone:min-w-9',
      active ? 'bg-primary-soft text-primary-ink' : 'button-ghost',
      className,
    ),
  }
  // Undefined, null and the empty string all end here, as a disabled button in place of a link.
  if (!url) {
    return (
      <button type="button" disabled {...look}>
        {children}
      </button>
    )
  }
  return (
    <Link
      href={url}
      preserveScroll
      preserveState
      onBefore={visit => followsQuestion(visit.url)}
      aria-current={active ? 'page' : undefined}
      {...look}
    >
      {children}
    </Link>
  )
}
