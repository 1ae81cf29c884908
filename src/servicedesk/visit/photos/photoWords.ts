/*
 * Sets the rules and texts for photos by the result of an incident or task visit, and for tickets.
 * `addPhotos` reads them while a pick is on its way, and an optional text that a list leaves out
 * is not shown. The lists share two styles of complaint, one that names the file and one that does
 * not.
 */
import { ONE_MEGABYTE } from '@/lib/device/comprimirImagen'
import type { VisitResult } from '@/servicedesk/model/incident'
import type { Fate, PhotoRules } from '@/shell/files/shelf/photoShelf'

/** A list of photos: what may join it, and what is said on the way. */
export type PhotoList = PhotoRules & {
  /** What is told while a pick is on its way: which photo it is at, or one text for all. */
  progress?: 'each' | 'all'
  /**
   * Undefined means that this trouble is passed over in silence.
   */
  complaint: (fate: Exclude<Fate, { kind: 'uploaded' | 'gone' }>, name: string) => string | undefined
  nothingKept?: string
  success?: (count: number) => string
  unexpected: string
}

type Trouble = Parameters<PhotoList['complaint']>[0]

/**
 * A photo skipped for any other reason gets the last sentence, the same as a failed one.
 */
function inFull(fate: Trouble, name: string): string {
  if (fate.kind === 'skipped' && fate.reason === 'notAnImage') return `"${name}" no es una imagen válida.`
  if (fate.kind === 'skipped' && fate.reason === 'tooBig') return `"${name}" sigue siendo muy grande.`
  return `Error con "${name}": ${fate.cause}`
}

/**
 * Files that are not images are dropped without a word; other trouble is told by its cause,
 * without the file's name.
 */
const inShort = (fate: Trouble) =>
  fate.kind === 'skipped' && fate.reason === 'notAnImage' ? undefined : `Error: ${fate.cause}`

/**
 * A count of 3 gives "✅ 3 fotos subidas", and 1 gives "✅ Foto subida".
 */
const uploaded = (count: number) => (count > 1 ? `✅ ${count} fotos subidas` : '✅ Foto subida')

const evidence: PhotoList = {
  limit: ONE_MEGABYTE,
  progress: 'each',
  complaint: inFull,
  nothingKept: 'No se pudieron procesar las fotos.',
  success: count => `${uploaded(count)} exitosamente`,
  unexpected: 'Error procesando las fotos. Por favor, intenta de nuevo.',
}

export const INCIDENT_PHOTOS: Record<VisitResult, PhotoList> = {
  exitoso: evidence,
  sin_exito: evidence,
  en_espera: {
    takesAnything: true,
    progress: 'each',
    complaint: inFull,
    success: uploaded,
    unexpected: 'Error procesando las fotos.',
  },
}

const brief: PhotoList = {
  progress: 'all',
  complaint: inShort,
  success: () => '✅ Fotos subidas',
  unexpected: 'Error procesando fotos.',
}

export const TASK_PHOTOS: Record<VisitResult, PhotoList> = {
  exitoso: {
    limit: ONE_MEGABYTE,
    progress: 'each',
    complaint: inFull,
    success: uploaded,
    unexpected: 'Error procesando las fotos.',
  },
  sin_exito: brief,
  en_espera: { ...brief, takesAnything: true },
}

export const TICKET_PHOTOS: PhotoList = {
  limit: ONE_MEGABYTE,
  // The full text is for files that the technician can exchange for a better one; a broken or
  // failed photo is named without its cause.
  complaint: (fate, name) =>
    fate.kind === 'skipped' && fate.reason !== 'broken' ? inFull(fate, name) : `Error subiendo "${name}".`,
  unexpected: 'Error procesando las fotos.',
}
