import clsx from 'clsx'
import type { ReactNode } from 'react'

type CardProps = {
  title?: ReactNode
  action?: ReactNode
  /** A card without contents is one line, with these words beside its title where they fit. */
  empty?: string | false
  className?: string
  children: ReactNode
}

export function Card({ title, action, empty, className, children }: CardProps) {
  const heading = <h3 className="font-semibold">{title}</h3>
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
      <div className={empty ? 'contents' : clsx('p-4', className)}>{children}</div>
    </section>
  )
}
