import clsx from 'clsx'
import type { ReactNode } from 'react'
import { Card } from '@/ui/Card'

type FigureCardProps = {
  title: string
  description?: string
  className?: string
  /** Beside a higher card its chart stands in the middle. */
  isCentred?: boolean
  children: ReactNode
}

/** A chart or table with what it shows. */
export const FigureCard = ({ title, description, className, isCentred, children }: FigureCardProps) => (
  <div
    className={clsx(
      'min-w-0 [&>section]:h-full',
      isCentred && '[&>section]:flex [&>section]:flex-col',
      className,
    )}
  >
    <Card title={title} className={clsx(isCentred && 'flex flex-1 flex-col')}>
      {description && <p className="-mt-1 mb-3 text-muted-foreground text-xs">{description}</p>}
      {isCentred ? <div className="my-auto">{children}</div> : children}
    </Card>
  </div>
)

/** Two cards side by side where there is room. */
export const Pair = ({
  wide = false,
  children,
}: {
  /** The first one twice as wide. */ wide?: boolean
  children: ReactNode
}) => (
  <div className={clsx('grid grid-cols-1 gap-4', wide ? 'lg:grid-cols-[2fr_1fr]' : 'lg:grid-cols-2')}>
    {children}
  </div>
)
