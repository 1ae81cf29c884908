/*
 * Describes a document of human resources and how its category, file extension and size are shown.
 * The extension comes out in lower case, so "Informe.PDF" gives "pdf", and a name without a point
 * gives an empty text. A size of zero is turned into null before formatting and so counts as no
 * size.
 */
import type { Tint } from '@/hr/model/tints'
import { formatFileSize } from '@/lib/format'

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
export const documentSize = (bytes: number | null | undefined) =>
  formatFileSize(bytes || null, { exact: true, smallest: 'KB', empty: '-' })
