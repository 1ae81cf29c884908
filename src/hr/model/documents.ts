import type { Tint } from '@/hr/model/tints'

type Text = string | null

export type HrDocumentRecord = {
  id: number
  titulo: string
  descripcion?: Text
  categoria: string
  /** Path of a private file. */
  archivo: string
  tipo_archivo?: Text
  tamanio_archivo?: number | null
  tamanio_formateado?: Text
  activo?: boolean
  destacado?: boolean
  descargas?: number
}

export const DOCUMENT_CATEGORIES: Record<string, { label: string; short: string; tint: Tint }> = {
  reglamento: { label: 'Reglamento', short: 'Reglam.', tint: 'info' },
  politica: { label: 'Política', short: 'Política', tint: 'accent' },
  manual: { label: 'Manual', short: 'Manual', tint: 'success' },
  formato: { label: 'Formato', short: 'Formato', tint: 'warning' },
  procedimiento: { label: 'Procedimiento', short: 'Proced.', tint: 'cyan' },
}

/** What is behind the last point of a file's name. */
export const extensionIn = (name: string | null | undefined): string =>
  name?.match(/\.([^./]+)$/)?.[1]?.toLowerCase() ?? ''

/** "0.5 KB", "1.0 MB" */
export function documentSize(bytes: number | null | undefined): string {
  if (!bytes) return '-'
  const kilobytes = bytes / 1024
  return kilobytes < 1024 ? `${kilobytes.toFixed(1)} KB` : `${(kilobytes / 1024).toFixed(1)} MB`
}
