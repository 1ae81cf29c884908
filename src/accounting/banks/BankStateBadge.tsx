/*
 * Draws the state of a connection or of a movement as a badge, taking label and tone from the
 * model's terms and the icon from the tables here.
 */
import { Ban, CircleCheck, CircleX, Clock, WifiOff } from 'lucide-react'
import { connectionStates, movementStates } from '@/accounting/model/banks'
import { Badge } from '@/ui/Badge'

/**
 * A state without an entry here gets a badge with no icon.
 */
const CONNECTION_ICONS: Record<string, React.ReactNode> = {
  activa: <CircleCheck />,
  inactiva: <WifiOff />,
  error: <CircleX />,
}

export function ConnectionState({ value }: { value: string }) {
  const { label, tone } = connectionStates.term(value)
  return (
    <Badge tone={tone} icon={CONNECTION_ICONS[value]}>
      {label}
    </Badge>
  )
}

const MOVEMENT_ICONS: Record<string, React.ReactNode> = {
  pendiente: <Clock />,
  conciliado: <CircleCheck />,
  ignorado: <Ban />,
}

/** A state that the client doesn't know counts as pending. */
export function MovementState({ value }: { value: string }) {
  // Term and icon are both looked up by the replaced value, so they can't disagree: an unlisted
  // 'anulado' gets the label, tone and clock of `pendiente`.
  const known = value in MOVEMENT_ICONS ? value : 'pendiente'
  const { label, tone } = movementStates.term(known)
  return (
    <Badge tone={tone} icon={MOVEMENT_ICONS[known]}>
      {label}
    </Badge>
  )
}
