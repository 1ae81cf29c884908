import { ArrowDownToLine, ArrowLeftRight, ArrowUpFromLine } from 'lucide-react'
import type { ReactNode } from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import type { PageHeaderAction } from '@/shell/PageHeader'
import { ButtonLink } from '@/ui/Button'

/** Whether somebody writes down deliveries and counts, and keeps products and warehouses; others look at them. */
export const useMayWriteStock = () => can(useUser(), 'gestionar inventario')

const create = (tipo: string) => route('inventario.movimientos.create', { tipo })

/**
 * The three ways to write a movement, beside the lists that show them. On a phone, which a storekeeper has at hand, they
 * stand below the header, where there is room for their words.
 */
export function useMovementActions(): PageHeaderAction[] | ReactNode {
  const isPhone = useMediaQuery('(width < 48rem)')
  if (!useMayWriteStock()) return []
  const actions: (PageHeaderAction & { href: string })[] = [
    { label: 'Nueva Entrada', icon: <ArrowDownToLine />, href: create('entrada'), variant: 'outline' },
    { label: 'Nueva Salida', icon: <ArrowUpFromLine />, href: create('salida'), variant: 'outline' },
    { label: 'Transferencia', icon: <ArrowLeftRight />, href: create('transferencia') },
  ]
  if (!isPhone) return actions
  return (
    <div className="grid w-full grid-cols-3 gap-2">
      {actions.map(({ label, icon, href, variant }) => (
        <ButtonLink
          key={label}
          href={href}
          variant={variant}
          className="h-auto flex-col gap-1 whitespace-normal px-1 py-2.5 text-center text-xs leading-tight"
        >
          {icon}
          {label}
        </ButtonLink>
      ))}
    </div>
  )
}
