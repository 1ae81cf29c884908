/*
 * Renders one ticket as a list item: its linked number and title, a line of detail, an optional
 * badge from the caller and its priority. The root is a li, so callers have to place it inside a
 * list.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import type { ReactNode } from 'react'
import { priorities } from '@/lib/priorities'
import { Badge } from '@/ui/Badge'

type TicketLineProps = {
  ticket: { numero_ticket?: string | null; titulo?: string | null; prioridad?: string | null }
  href: string
  badge?: ReactNode
  detail: string
  className?: string
}

/** A ticket among those that ask for attention. */
export function TicketLine({ ticket, href, badge, detail, className }: TicketLineProps) {
  const { numero_ticket, titulo, prioridad } = ticket
  // A priority outside the known terms has no tone to look up, so it keeps its own text in a
  // bordered badge. Without a priority there is no badge.
  const isKnown = priorities.has(prioridad)
  return (
    <li className={clsx('flex flex-wrap items-center gap-x-3 gap-y-1 px-4 py-2.5', className)}>
      <div className="min-w-0 flex-1 basis-64">
        <p className="wrap-anywhere">
          <Link href={href} className="font-medium text-primary-ink hover:underline">
            #{numero_ticket}
          </Link>{' '}
          {titulo}
        </p>
        <p className="text-muted-foreground text-xs">{detail}</p>
      </div>
      {badge}
      {prioridad && (
        <Badge
          className="capitalize"
          {...(isKnown ? { tone: priorities.term(prioridad).tone } : { look: 'border' })}
        >
          {prioridad}
        </Badge>
      )}
    </li>
  )
}
