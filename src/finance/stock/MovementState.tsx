import { Badge, type Tone } from '@/ui/Badge'

const TONES: Record<string, Tone> = {
  confirmado: 'info',
  completado: 'success',
  cancelado: 'error',
}

/** A movement's state in its own word. */
export const MovementState = ({ estado }: { estado: string }) => (
  <Badge tone={TONES[estado]} className="capitalize">
    {estado}
  </Badge>
)
