/*
 * Builds the options for Leaflet div icons that look like round badges, and keeps a table of
 * ready-made kinds whose entries call statusIcon anew.
 */
import '@/fieldservice/maps/trails/statusIcon.css'
import type { DivIconOptions } from 'leaflet'
import { element } from '@/shell/places/tileMap/element'

/** A round badge whose middle is its place. */
export function statusIcon(color: string, symbol: string, size = 30, border = 'white'): DivIconOptions {
  // The symbol scales with the badge: a size of 30 gives a font of 12px and, below, an anchor of
  // [15, 15].
  const html = element('status-icon', symbol, {
    width: `${size}px`,
    height: `${size}px`,
    fontSize: `${size * 0.4}px`,
    backgroundColor: color,
    border: `3px solid ${border}`,
  })
  return { html, className: 'custom-div-icon', iconSize: [size, size], iconAnchor: [size / 2, size / 2] }
}

/** Each is made when it is shown: an element stands in one place only. */
export const STATUS_ICONS = {
  current: () => statusIcon('#10b981', '📍', 32),
  work: () => statusIcon('#3b82f6', '🏢', 30),
  home: () => statusIcon('#8b5cf6', '🏠', 30),
  break: () => statusIcon('#f59e0b', '☕', 28),
  offline: () => statusIcon('#ef4444', '❌', 28),
  comercio_activo: () => statusIcon('#0ea5e9', '🏪', 34),
  // Alone in taking a colour from the caller; without one it looks just like comercio_activo.
  comercio_usuario: (color = '#0ea5e9') => statusIcon(color, '🏪', 34),
  exitoso: () => statusIcon('#22c55e', '✅', 32),
  no_exitoso: () => statusIcon('#ef4444', '❌', 32),
  coordinado: () => statusIcon('#f59e0b', '📞', 32),
  geofence: () => statusIcon('#06b6d4', '🔒', 28),
} satisfies Record<string, (color?: string) => DivIconOptions>

/**
 * Follows the keys of the table, so a new entry there extends this type by itself.
 */
export type StatusIcon = keyof typeof STATUS_ICONS
