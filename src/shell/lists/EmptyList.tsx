import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { useStore } from '@/lib/store'
import { mainAction } from '@/shell/mainAction'
import { Button, ButtonLink } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

type EmptyListProps = {
  icon?: LucideIcon
  /** "No hay contactos" */
  none: string
  /** One sentence: what the list is for, or how it fills. */
  purpose: string
  /** How its first row comes, where that isn't the main button of the page's header; `null` for lists that fill themselves. */
  action?: ReactNode
  /** Of `useServerList`: a search that nothing fits says something else than a list without any row. */
  isFiltered?: boolean
  /** "No se encontraron contactos" */
  notFound?: string
}

/** In place of a page's rows: on a company's first day it says what they are for, and begins with the page's main button. */
export function EmptyList({ icon, none, purpose, action, isFiltered, notFound = none }: EmptyListProps) {
  if (isFiltered) return <EmptyState icon={icon} title={notFound} />
  return (
    <EmptyState
      icon={icon}
      title={none}
      description={purpose}
      action={action === undefined ? <MainButton /> : action}
    />
  )
}

function MainButton() {
  const main = useStore(mainAction)
  if (!main) return null
  const { label, icon, href, onClick, disabled } = main
  if (href && !onClick && !disabled)
    return (
      <ButtonLink href={href}>
        {icon} {label}
      </ButtonLink>
    )
  return (
    <Button disabled={disabled} onClick={onClick}>
      {icon} {label}
    </Button>
  )
}
