/*
 * Describes a news item and chooses how it looks. Kinds, priorities and colours each have a table
 * that leads to a tint, the shared vocabulary for colouring. An item's own tint comes from its
 * colour or its priority, not from its kind, which is looked up separately and falls back to
 * `noticia`.
 */
import type { Tint } from '@/hr/model/tints'

type Text = string | null

export type NewsItemRecord = {
  id: number
  titulo: string
  resumen?: Text
  /** HTML. */
  contenido: string
  tipo: string
  categoria?: Text
  prioridad?: Text
  color?: Text
  /** Path or address of a picture. */
  imagen_destacada?: Text
  destacado: boolean
  /** False for a draft. */
  activo: boolean
  archivada: boolean
  /** Local time, as `2025-03-07T09:30`. */
  fecha_publicacion?: Text
  fecha_expiracion?: Text
  vistas?: number
  autor?: { nombre: string; apellido: string } | null
  creado_por?: number | null
  created_at: string
  updated_at: string
}

/**
 * `color` is a key of `NEWS_COLOURS`, and `tint` agrees with the tint found there: `purple` and
 * `accent`, for example. Change them together.
 */
type Kind = { label: string; plural: string; color: string; description: string; tint: Tint }

export const NEWS_KINDS: Record<string, Kind> = {
  noticia: {
    label: 'Noticia',
    plural: 'Noticias',
    color: 'blue',
    description: 'Noticias generales de la empresa',
    tint: 'info',
  },
  comunicado: {
    label: 'Comunicado',
    plural: 'Comunicados',
    color: 'purple',
    description: 'Comunicados oficiales',
    tint: 'accent',
  },
  alerta: {
    label: 'Alerta',
    plural: 'Alertas',
    color: 'red',
    description: 'Alertas importantes',
    tint: 'error',
  },
  aviso: {
    label: 'Aviso',
    plural: 'Avisos',
    color: 'yellow',
    description: 'Avisos informativos',
    tint: 'warning',
  },
  cumpleanos: {
    label: 'Cumpleaños',
    plural: 'Cumpleaños',
    color: 'pink',
    description: 'Cumpleaños del equipo',
    tint: 'pink',
  },
  reconocimiento: {
    label: 'Reconocimiento',
    plural: 'Reconocimientos',
    color: 'green',
    description: 'Reconocimientos y logros',
    tint: 'success',
  },
}

/** What has no kind that we know is plain news. */
export const newsKind = (tipo: string | null | undefined): Kind =>
  (tipo && Object.hasOwn(NEWS_KINDS, tipo) && NEWS_KINDS[tipo]) || NEWS_KINDS.noticia!

export const NEWS_PRIORITIES: Record<string, { label: string; tint: Tint }> = {
  urgente: { label: 'Urgente', tint: 'error' },
  alta: { label: 'Alta', tint: 'warning' },
  normal: { label: 'Normal', tint: 'info' },
  baja: { label: 'Baja', tint: 'muted' },
}

/**
 * Tints are fewer than colours, so yellow and orange both show as `warning`, and the colour can't
 * be told back from the tint.
 */
export const NEWS_COLOURS: Record<string, { label: string; tint: Tint }> = {
  blue: { label: 'Azul', tint: 'info' },
  green: { label: 'Verde', tint: 'success' },
  red: { label: 'Rojo', tint: 'error' },
  yellow: { label: 'Amarillo', tint: 'warning' },
  purple: { label: 'Violeta', tint: 'accent' },
  pink: { label: 'Rosado', tint: 'pink' },
  orange: { label: 'Naranjo', tint: 'warning' },
  cyan: { label: 'Celeste', tint: 'cyan' },
  gray: { label: 'Gris', tint: 'muted' },
}

/** By the colour that its author chose, else by how much it presses. */
export function newsTint({ color, prioridad }: { color?: Text; prioridad?: Text }): Tint {
  // Any colour settles the matter, even an unknown one: "teal" on an urgent item gives `muted`,
  // not `error`.
  if (color) return NEWS_COLOURS[color]?.tint ?? 'muted'
  // Reached with a null, missing or empty colour: `alta` then gives `warning`, and an absent or
  // unknown priority `muted`.
  return (prioridad && NEWS_PRIORITIES[prioridad]?.tint) || 'muted'
}
