/*
 * Turns a window's flag and expiry into one of four levels and a short text for the time left. The
 * present is passed in, so the same input gives the same result; VentanaTimer calls `windowLevel`
 * while rendering and looks up the badge's words and tone in `WINDOW_LEVELS`.
 */
import type { Tone } from '@/ui/Badge'

export type WindowInfo = {
  ventana_activa?: boolean | null
  ventana_expira?: string | null
  ventana_inicio?: string | null
}
type WindowLevel = 'verde' | 'amarillo' | 'rojo' | 'expirada'

export const WINDOW_LEVELS: Record<WindowLevel, { text: string; tone: Tone }> = {
  verde: { text: 'Ventana activa', tone: 'success' },
  amarillo: { text: 'Ventana por expirar', tone: 'warning' },
  rojo: { text: '¡Ventana expirando pronto!', tone: 'error' },
  expirada: { text: 'Ventana expirada', tone: 'neutral' },
}

/** How long a company may still write freely, and how pressing that is. An expiry that can't be read is past. */
export function windowLevel(
  { ventana_activa, ventana_expira }: WindowInfo,
  now: number,
): { level: WindowLevel; left?: string } {
  if (!ventana_activa) return { level: 'expirada' }
  // Active with no known end: there is no `left`, and so VentanaTimer starts no ticking.
  if (!ventana_expira) return { level: 'verde' }
  const seconds = Math.floor((Date.parse(ventana_expira) - now) / 1000)
  // Negated on purpose of NaN: an unreadable date makes every comparison false, so it ends here,
  // as zero and negative values do.
  if (!(seconds > 0)) return { level: 'expirada' }
  const hours = Math.floor(seconds / 3600)
  // Whole hours decide: 21,599 seconds are 5 hours and `amarillo`, 7,199 are 1 hour and `rojo`.
  return { level: hours >= 6 ? 'verde' : hours >= 2 ? 'amarillo' : 'rojo', left: timeLeft(seconds) }
}

function timeLeft(seconds: number): string {
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60)]
  if (hours > 0) return `${hours}h ${minutes}m`
  // Seconds appear below one hour: 90 gives `1m 30s`, while 3,600 gives `1h 0m`.
  return minutes > 0 ? `${minutes}m ${seconds % 60}s` : `${seconds}s`
}
