import { Link } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { type ActivityOwner, OWNER_LINKS } from '@/crm/model/activities'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'

type RecordLinkProps = {
  to: ActivityOwner
  id: number | null | undefined
  className?: string
  children: ReactNode
}

/** The name of a company, contact or deal, which leads to its page where there is one and its reader may see it. */
export function RecordLink({ to, id, className, children }: RecordLinkProps) {
  const { family, permission } = OWNER_LINKS[to]
  const mayOpen = can(useUser(), permission)
  const page = id && mayOpen ? routeIfKnown(`crm.${family}.show`, [id]) : undefined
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
