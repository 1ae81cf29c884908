/*
 * Turns a terminal's state code into a labelled, coloured badge. Label and tone come from the
 * shared state list, the icon from a map kept here.
 */
import { CircleX, Clock, PackageCheck, ShieldCheck, Truck } from 'lucide-react'
import type { ReactNode } from 'react'
import { inventoryStates } from '@/servicedesk/model/inventory'
import { Badge } from '@/ui/Badge'

const ICONS: Record<string, ReactNode> = {
  atendida: <Clock />,
  pendiente: <Clock />,
  verificada: <ShieldCheck />,
  retirada: <PackageCheck />,
  devuelta: <Truck />,
  descartada: <CircleX />,
}

/**
 * A state that `ICONS` doesn't list gives undefined, so its badge goes without an icon.
 */
export const inventoryIcon = (estado: string): ReactNode => ICONS[estado]

/** How far a terminal has come on its way back. */
export function InventoryBadge({ estado }: { estado: string }) {
  const { label, tone } = inventoryStates.term(estado)
  return (
    <Badge tone={tone} icon={inventoryIcon(estado)}>
      {label}
    </Badge>
  )
}
