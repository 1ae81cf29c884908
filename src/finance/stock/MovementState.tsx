/*
 * Gives a movement's state its badge and offers the same states as value and label options, both
 * from one table.
 */
import { Badge, type Tone } from '@/ui/Badge'

/**
 * A state not listed here gets an undefined tone, just like 'borrador'. The key order is also the
 * order of `movementStates`.
 */
const TONES: Record<string, Tone | undefined> = {
  borrador: undefined,
  confirmado: 'info',
  completado: 'success',
  cancelado: 'error',
}

/**
 * The label is the key with its first letter raised: 'borrador' becomes 'Borrador'.
 */
export const movementStates = Object.keys(TONES).map(value => ({
  value,
  label: value.charAt(0).toUpperCase() + value.slice(1),
}))

/** A movement's state in its own word. */
export const MovementState = ({ estado }: { estado: string }) => (
  <Badge tone={TONES[estado]} className="capitalize">
    {estado}
  </Badge>
)
