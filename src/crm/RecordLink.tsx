import { Link } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { type ActivityOwner, OWNER_LINKS } from '@/crm/model/activities'
import { routeIfKnown } from '@/lib/routes'

type RecordLinkProps = {
  to: ActivityOwner
  id: number | null | undefined
  className?: string
  children: ReactNode
}

/** The name of a company, contact or deal, which leads to its page where this server has one. */
export function RecordLink({ to, id, className, children }: RecordLinkProps) {
  const page = id ? routeIfKnown(`crm.${OWNER_LINKS[to].family}.show`, [id]) : undefined
  if (!page) return <span className={className}>{children}</span>
  return (
    <Link
      href={page}
      className={className ?? 'font-medium text-primary-ink underline-offset-2 hover:underline'}
    >
      {children}
    </Link>
  )
}
