import { Link } from '@inertiajs/react'
import type { ReactNode } from 'react'
import type { MenuItem } from './menu'

type MenuItemLinkProps = { item: MenuItem; onClick?: () => void; className: string; children: ReactNode }

/** Visits the entry's page, or opens it in a tab of its own where it lies outside the client. */
export function MenuItemLink({ item, onClick, className, children }: MenuItemLinkProps) {
  if (item.external) {
    return (
      <a href={item.href} target="_blank" rel="noopener noreferrer" onClick={onClick} className={className}>
        {children}
      </a>
    )
  }
  return (
    <Link
      href={item.href}
      aria-current={item.current ? 'page' : undefined}
      onClick={onClick}
      className={className}
    >
      {children}
    </Link>
  )
}
