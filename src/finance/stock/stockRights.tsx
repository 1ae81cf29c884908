import { ArrowDownToLine, ArrowLeftRight, ArrowUpFromLine } from 'lucide-react'
import type { PageHeaderAction } from '@/shell/PageHeader'

const create = (tipo: string) => route('inventario.movimientos.create', { tipo })

/** The three ways to write a movement, beside the lists that show them. */
export const movementActions = (): PageHeaderAction[] => [
  { label: 'Nueva Entrada', icon: <ArrowDownToLine />, href: create('entrada'), variant: 'outline' },
  { label: 'Nueva Salida', icon: <ArrowUpFromLine />, href: create('salida'), variant: 'outline' },
  { label: 'Transferencia', icon: <ArrowLeftRight />, href: create('transferencia') },
]
