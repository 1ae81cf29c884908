/*
 * Small badges that show an equipment movement, state or condition in the same way wherever they
 * are used.
 */
import { ArrowDownToLine, ArrowLeftRight, ArrowUpFromLine, type LucideIcon, RotateCcw } from 'lucide-react'
import { conditions, equipmentStates, movementKinds } from '@/fieldservice/model/equipment'
import { Badge } from '@/ui/Badge'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Keyed by the movement's tipo; each entry pairs an icon with its colour class.
 */
const ICONS: Record<string, [icon: LucideIcon, ink: string]> = {
  ingreso: [ArrowDownToLine, 'text-success-ink'],
  egreso: [ArrowUpFromLine, 'text-error-ink'],
  transferencia: [ArrowLeftRight, 'text-info-ink'],
  devolucion: [RotateCcw, 'text-warning-ink'],
}

/**
 * A tipo without an entry in ICONS falls back to an empty pair, so the icon is left out and the
 * badge is still drawn.
 */
export function MovementKind({ tipo }: { tipo: string }) {
  const [Icon, ink] = ICONS[tipo] ?? []
  return (
    <span className="inline-flex items-center gap-1.5">
      {Icon && <Icon className={`size-4 shrink-0 ${ink}`} aria-hidden />}
      <StatusBadge of={movementKinds} value={tipo} />
    </span>
  )
}

export const EquipmentState = ({ estado }: { estado: string }) => (
  <StatusBadge of={equipmentStates} value={estado} />
)
/**
 * Shows the condition's label in a plain badge without an icon.
 */
export const Condition = ({ condicion }: { condicion: string }) => (
  <Badge icon={null}>{conditions.label(condicion)}</Badge>
)
