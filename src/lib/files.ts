import { formatFileSize } from '@/lib/format'

export type FileRules = {
  /** As an input takes it: `.xlsx,.xls`, `image/*`, `application/pdf`. Anything, when left out. */
  accept?: string
  maxMB?: number
  /** How many there may be together. */
  most?: number
  /** Said of a file of another kind, in the place of the common words. */
  otherKind?: string
}

/** Devices often don't know the kind of a file, and its name has to do. */
const PICTURE = /\.(jpe?g|png|gif|webp|heic|heif|bmp|svg|ico)$/i

export const isPicture = ({ name, type }: { name: string; type?: string | null }) =>
  type ? type.startsWith('image/') : PICTURE.test(name)

export function isAccepted(file: File, accept = ''): boolean {
  const kinds = accept
    .toLowerCase()
    .split(',')
    .map(kind => kind.trim())
    .filter(Boolean)
  const type = file.type.toLowerCase()
  return (
    kinds.length === 0 ||
    kinds.some(kind => {
      if (kind.startsWith('.')) return file.name.toLowerCase().endsWith(kind)
      if (kind === 'image/*') return isPicture(file)
      return kind.endsWith('/*') ? type.startsWith(kind.slice(0, -1)) : type === kind
    })
  )
}

/** Why a file can't be taken, in a word to its person; nothing when it can. */
export function complaintAbout(
  file: File,
  { accept, maxMB = Number.POSITIVE_INFINITY, otherKind }: FileRules,
): string | undefined {
  if (!isAccepted(file, accept))
    return otherKind ?? `"${file.name}" no es un archivo permitido (${namesOf(accept)})`
  if (file.size === 0) return `"${file.name}" está vacío`
  if (file.size > maxMB * 1024 * 1024)
    return `"${file.name}" pesa ${formatFileSize(file.size)}; el máximo es ${maxMB} MB`
  return undefined
}

/** The files that keep the rules, beside `held` others, and what there is to say about the rest. */
export function takeFiles(files: File[], rules: FileRules, held = 0): { taken: File[]; complaint?: string } {
  const complaints = files.flatMap(file => complaintAbout(file, rules) ?? [])
  const good = files.filter(file => !complaintAbout(file, rules))
  const taken = good.slice(0, Math.max(0, (rules.most ?? Number.POSITIVE_INFINITY) - held))
  if (taken.length < good.length)
    complaints.push(`Máximo ${rules.most} ${rules.most === 1 ? 'archivo' : 'archivos'}`)
  return { taken, complaint: complaints.join('. ') || undefined }
}

/** "XLSX, XLS, hasta 10 MB" */
export const describeRules = ({ accept, maxMB }: FileRules) =>
  [namesOf(accept), maxMB && `hasta ${maxMB} MB`].filter(Boolean).join(', ')

const KINDS = new Map([
  ['image/*', 'imágenes'],
  ['video/*', 'videos'],
  ['audio/*', 'audios'],
])

/** Endings say it all: kinds such as `text/csv` beside them are there for files whose name has none. */
function namesOf(accept = ''): string {
  const kinds = accept.split(',').map(kind => kind.trim())
  const hasEndings = kinds.some(kind => kind.startsWith('.'))
  return kinds
    .filter(kind => kind && !(hasEndings && kind.includes('/') && !KINDS.has(kind)))
    .map(kind => KINDS.get(kind) ?? kind.replace(/^(\.|.*\/)/, '').toUpperCase())
    .join(', ')
}
