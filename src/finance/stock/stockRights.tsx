import { ArrowDownToLine, ArrowLeftRight, ArrowUpFromLine } from 'lucide-react'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import type { PageHeaderAction } from '@/shell/PageHeader'

/** Whether somebody writes down deliveries and counts, and keeps products and warehouses; others look at them. */
export const useMayWriteStock = () => can(useUser(), 'gestionar inventario')

const create = (tipo: string) => route('inventario.movimientos.create', { tipo })

/** The three ways to write a movement, beside the lists that show them. */
export function useMovementActions(): PageHeaderAction[] {
  if (!useMayWriteStock()) return []
  return [
    { label: 'Nueva Entrada', icon: <ArrowDownToLine />, href: create('entrada'), variant: 'outline' },
    { label: 'Nueva Salida', icon: <ArrowUpFromLine />, href: create('salida'), variant: 'outline' },
    { label: 'Transferencia', icon: <ArrowLeftRight />, href: create('transferencia') },
  ]
}
