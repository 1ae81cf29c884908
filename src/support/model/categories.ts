/** A kind of problem, by which tickets are sorted. */
export type SupportCategory = {
  id: number
  nombre: string
  descripcion?: string | null
  /** A key of `CATEGORY_ICONS`. */
  icono: string
  color: string
  orden: number
  activo: boolean
  tickets_count?: number
}

export const CATEGORY_ICONS: Record<string, string> = {
  tag: '🏷️',
  settings: '⚙️',
  'help-circle': '❓',
  'credit-card': '💳',
  truck: '🚚',
  'alert-triangle': '⚠️',
  users: '👥',
  'file-text': '📄',
  shield: '🛡️',
  package: '📦',
}

export const CATEGORY_COLOURS = [
  '#3B82F6',
  '#10B981',
  '#F59E0B',
  '#EF4444',
  '#8B5CF6',
  '#EC4899',
  '#6B7280',
  '#14B8A6',
  '#F97316',
  '#06B6D4',
] as const
