import { ArrowDownToLine, ArrowLeftRight, ArrowUpFromLine } from 'lucide-react'
import type { ReactNode } from 'react'
import { useWidthClass } from '@/lib/useMediaQuery'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import type { PageHeaderAction } from '@/shell/PageHeader'
import { ButtonLink } from '@/ui/Button'

/** Whether somebody writes down deliveries and counts, and keeps products and warehouses; others look at them. */
export const useMayWriteStock = () => can(useUser(), 'gestionar inventario')

const create = (tipo: string) => route('inventario.movimientos.create', { tipo })

/** For lists without any goods: there is nothing to move or to take away yet. */
export function FirstDelivery() {
  if (!useMayWriteStock()) return null
  return (
    <ButtonLink href={create('entrada')}>
      <ArrowDownToLine /> Nueva Entrada
    </ButtonLink>
  )
}

/**
 * The three ways to write a movement, beside the lists that show them. On phones and tablets, which storekeepers have at
 * hand, they stand below the header, where there is room for their words.
 */
export function useMovementActions(): PageHeaderAction[] | ReactNode {
  const isDesk = useWidthClass() === 'wide'
  if (!useMayWriteStock()) return []
  const actions: (PageHeaderAction & { href: string })[] = [
    { label: 'Nueva Entrada', icon: <ArrowDownToLine />, href: create('entrada'), variant: 'outline' },
    { label: 'Nueva Salida', icon: <ArrowUpFromLine />, href: create('salida'), variant: 'outline' },
    { label: 'Transferencia', icon: <ArrowLeftRight />, href: create('transferencia') },
  ]
  if (isDesk) return actions
  return (
    <div className="flex gap-2 max-phone:grid max-phone:w-full max-phone:grid-cols-3">
      {actions.map(({ label, icon, href, variant }) => (
        <ButtonLink
          key={label}
          href={href}
          variant={variant}
          className="max-phone:h-auto max-phone:flex-col max-phone:gap-1 max-phone:whitespace-normal max-phone:px-1 max-phone:py-2.5 max-phone:text-center max-phone:text-xs max-phone:leading-tight"
        >
          {icon}
          {label}
        </ButtonLink>
      ))}
    </div>
  )
}
