/*
 * Holds the shared frame of the portal sections and the paging used by the longer lists. useLeaves
 * keeps the chosen filter and the page number, and cuts the rows down to what is to be shown. The
 * section draws those rows itself and hands the same result to LeafChips for filtering and
 * LeafPager for turning pages. Everything happens on rows already in the browser, with no request.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button, ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'

type PortalCardProps = {
  title: ReactNode
  /**
   * Hidden on phones; false or an empty string leaves it out, so callers may pass a condition.
   */
  description?: ReactNode
  /** The whole list. */
  href?: string
  /**
   * Has an effect only together with href.
   */
  linkText?: string
  /** Before the link to the whole list. */
  aside?: ReactNode
  /** Then the link stays on phones too: there is nothing else to press. */
  isEmpty?: boolean
  className?: string
  children: ReactNode
}

/** A part of the portal, with the way to everything behind it. */
export function PortalCard(props: PortalCardProps) {
  const { title, description, href, linkText = 'Ver todos', aside, isEmpty, className, children } = props
  return (
    <Card
      title={
        <>
          {title}
          {description && (
            <span className="block font-normal text-muted-foreground text-xs max-phone:hidden">
              {description}
            </span>
          )}
        </>
      }
      action={
        <span className="flex items-center gap-2">
          {aside}
          {href && (
            <ButtonLink
              href={href}
              variant="ghost"
              size="small"
              className={isEmpty ? undefined : 'max-phone:hidden'}
            >
              {linkText}
            </ButtonLink>
          )}
        </span>
      }
      className={className}
    >
      {children}
    </Card>
  )
}

export const Nothing = ({ children }: { children: ReactNode }) => (
  <p className="py-6 text-center text-muted-foreground">{children}</p>
)

/**
 * Shares one state with the real keys, so no row may use this word as its key.
 */
const ALL = 'todos'

/** A short list that is filtered by one of its fields and leafed through on the spot. */
export function useLeaves<Row>(rows: readonly Row[], keyOf: (row: Row) => string, size: number) {
  const [chosen, setChosen] = useState(ALL)
  const [place, setPlace] = useState(0)
  // Keys keep the order of first appearance; rows with an empty key get no chip but still show
  // under the choice of all.
  const keys = [...new Set(rows.map(keyOf).filter(Boolean))]
  const found = chosen === ALL ? rows : rows.filter(row => keyOf(row) === chosen)
  // 14 rows at 6 a page make 3 pages, the last with 2 rows; no rows make 0 pages, and page then
  // stays at 0.
  const pages = Math.ceil(found.length / size)
  // The list may have become shorter since.
  const page = Math.max(0, Math.min(place, pages - 1))
  // A single kind offers nothing to choose, so keys stays empty and the chips vanish.
  return {
    keys: keys.length > 1 ? [ALL, ...keys] : [],
    chosen,
    // A new filter starts at its first page.
    choose: (key: string) => {
      setChosen(key)
      setPlace(0)
    },
    shown: found.slice(page * size, (page + 1) * size),
    page,
    pages,
    // Counts from the corrected page, not from place. If place is 4 and just 2 pages remain, page
    // is 1 and going back leads to 0; counted from place it would be 3, and nothing would move.
    turn: (by: number) => setPlace(page + by),
  }
}

/**
 * Chips and pager leave out shown, so they work for any type of row.
 */
type Leaves = ReturnType<typeof useLeaves>

export function LeafChips({ of, label }: { of: Omit<Leaves, 'shown'>; label: (key: string) => string }) {
  if (!of.keys.length) return null
  return (
    <div className="flex flex-wrap gap-1.5">
      {of.keys.map(key => (
        <button
          key={key}
          type="button"
          aria-pressed={key === of.chosen}
          onClick={() => of.choose(key)}
          className="min-h-7 rounded-full border border-border px-3 text-xs hover:bg-muted aria-pressed:border-transparent aria-pressed:bg-primary-soft aria-pressed:font-medium aria-pressed:text-primary-ink max-phone:min-h-9"
        >
          {key === ALL ? 'Todos' : label(key)}
        </button>
      ))}
    </div>
  )
}

/**
 * Its disabled buttons keep the steps within the first and last page.
 */
export function LeafPager({ of: { page, pages, turn } }: { of: Omit<Leaves, 'shown'> }) {
  if (pages < 2) return null
  return (
    <span className="flex items-center gap-1 tabular-nums">
      <Button
        variant="ghost"
        size="icon"
        aria-label="Página anterior"
        disabled={page === 0}
        onClick={() => turn(-1)}
      >
        <ChevronLeft />
      </Button>
      {page + 1}/{pages}
      <Button
        variant="ghost"
        size="icon"
        aria-label="Página siguiente"
        disabled={page === pages - 1}
        onClick={() => turn(1)}
      >
        <ChevronRight />
      </Button>
    </span>
  )
}
