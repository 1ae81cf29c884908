import clsx from 'clsx'
import type { ReactNode } from 'react'
import type { Tone } from '@/ui/Badge'
import type { Id, Movable, Verdict } from '@/ui/board/useMoves'

export type BoardColumn = {
  id: Id
  title: string
  tone?: Tone
  /** One that people chose themselves, in place of a tone. */
  color?: string | null
  /** Beside the title: a sum, a button that adds a card. */
  aside?: ReactNode
}

export type BoardProps<Card extends Movable> = {
  /** Names the board for screen readers. */
  label: string
  columns: BoardColumn[]
  /** All cards, in the order in which they stand in their columns. */
  cards: Card[]
  columnOf: (card: Card) => Id
  /** What a card is called when it is read aloud. */
  nameOf: (card: Card) => string
  /** What stands on a card. Links and buttons in it keep working. */
  children: (card: Card) => ReactNode
  onOpen?: (card: Card) => void
  /** Saves a move. `order` holds the ids of the card's new column. Answer `false` if the server refused. */
  onMove?: (card: Card, to: { column: Id; index: number; order: Id[] }) => Verdict
  canMove?: (card: Card) => boolean
  /** About how tall cards are, in pixels: so many are drawn before they can be measured. */
  cardHeight?: number
  /** Stands in a column without cards. */
  empty?: ReactNode
  /** For few columns: below each other on phones, two by two on small screens, each as high as its cards. */
  stacked?: boolean
  className?: string
}

/** It fills what a page's header leaves of the window; where columns stand side by side on a phone, they snap. */
export const boardFrame = (
  { stacked, className }: Pick<BoardProps<never>, 'stacked' | 'className'>,
  snaps = true,
) =>
  clsx(
    stacked
      ? 'grid items-start gap-3 sm:grid-cols-2 xl:grid-cols-4'
      : 'flex h-[calc(100dvh-12rem)] min-h-96 gap-3 overflow-x-auto pb-2',
    !stacked && snaps && 'max-phone:snap-x max-phone:snap-mandatory',
    className,
  )
