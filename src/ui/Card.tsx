import clsx from 'clsx'
import type { ReactNode } from 'react'

type CardProps = { title?: ReactNode; action?: ReactNode; className?: string; children: ReactNode }

export function Card({ title, action, className, children }: CardProps) {
  return (
    <section className="card">
      {title && (
        <header className="flex min-h-11 items-center justify-between gap-3 border-border border-b px-4 py-2">
          <h3 className="font-semibold">{title}</h3>
          {action}
        </header>
      )}
      <div className={clsx('p-4', className)}>{children}</div>
    </section>
  )
}
