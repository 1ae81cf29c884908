import clsx from 'clsx'
import { createContext, type ReactNode, use } from 'react'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

type TitleLevel = 'h1' | 'h2' | 'h3'

/** Of the cards on a page. Customers' portals say h2: there the page's own name is the first heading. */
export const CardTitles = createContext<TitleLevel>('h3')

type CardProps = {
  title?: ReactNode
  /** `h1` where the card's title is the page's name too. */
  titleLevel?: TitleLevel
  action?: ReactNode
  /** A card without contents is one line, with these words beside its title where they fit. */
  empty?: string | false
  /** The contents scroll within the height that `className` leaves them. */
  scrolls?: boolean
  className?: string
  children: ReactNode
}

export function Card({ title, titleLevel, action, empty, scrolls, className, children }: CardProps) {
  const usual = use(CardTitles)
  const Title = titleLevel ?? usual
  const heading = <Title className="wrap-anywhere min-w-0 font-semibold">{title}</Title>
  return (
    <section className="card">
      {title && (
        <header
          className={clsx(
            'flex min-h-11 items-center justify-between gap-3 px-4 py-2',
            !empty && 'border-border border-b',
          )}
        >
          {empty ? (
            <div className="flex h-[1lh] flex-1 flex-wrap gap-x-3 overflow-hidden">
              {heading}
              <p className="text-muted-foreground">{empty}</p>
            </div>
          ) : (
            heading
          )}
          {action}
        </header>
      )}
      {/* The same element either way: a dialog in it stays open when the first entry arrives. */}
      <div
        {...(scrolls && scrollsByKeyboard)}
        className={empty ? 'contents' : clsx('p-4', scrolls && 'overflow-y-auto', className)}
      >
        {children}
      </div>
    </section>
  )
}
