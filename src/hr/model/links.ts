import type { Tint } from '@/hr/model/tints'
import { grouped } from '@/lib/grouped'

type Text = string | null

export type UsefulLinkRecord = {
  id: number
  titulo: string
  descripcion?: Text
  url: string
  categoria?: Text
  icono?: Text
  orden?: number | null
  activo?: boolean
  abrir_nueva_ventana?: boolean
  autor?: { nombre: string; apellido: string } | null
  created_at?: string
}

const COLOURS: Record<string, Tint> = {
  rrhh: 'info',
  finanzas: 'success',
  comunicaciones: 'accent',
  ti: 'cyan',
  externo: 'warning',
}

/** Letter case counts: only the known keys have a colour. */
export const linkTint = (category: string | null | undefined): Tint =>
  (category && Object.hasOwn(COLOURS, category) && COLOURS[category]) || 'muted'

/** Categories in the order in which they first occur, each with its links in the list's order. */
export const byCategory = (links: readonly UsefulLinkRecord[]): [string, UsefulLinkRecord[]][] => [
  ...grouped(links, ({ categoria }) => categoria || 'Otros'),
]
