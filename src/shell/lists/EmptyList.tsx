import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { EmptyState } from '@/ui/EmptyState'

type EmptyListProps = {
  icon?: LucideIcon
  /** "No hay contactos" */
  none: string
  /** One sentence: what the list is for, or how it fills. */
  purpose: string
  /** How its first row comes: the page's own main button, for whoever may press it. */
  action?: ReactNode
  /** Of `useServerList`: a search that nothing fits says something else than a list without any row. */
  isFiltered?: boolean
  /** "No se encontraron contactos" */
  notFound?: string
}

/** In place of a list's rows. On a company's first day it says how to begin. */
export function EmptyList({ icon, none, purpose, action, isFiltered = false, notFound }: EmptyListProps) {
  if (isFiltered) return <EmptyState icon={icon} title={notFound ?? none} />
  return <EmptyState icon={icon} title={none} description={purpose} action={action} />
}
