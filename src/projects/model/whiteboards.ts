type Text = string | null

export type Whiteboard = {
  id: number
  nombre: string
  descripcion?: Text
  color?: Text
  proyecto_id: number | null
  estado: 'activo' | 'archivado'
  es_plantilla: boolean
  /** Where the server keeps the preview. */
  miniatura?: Text
  /** When it was made. */
  miniatura_at?: Text
  creador_id?: number | null
  invitados_ids: number[]
}

/** As lists get it. */
export type WhiteboardRecord = Omit<Whiteboard, 'miniatura' | 'miniatura_at' | 'invitados_ids'> & {
  proyecto?: { codigo: string } | null
  thumbnail: Text
  creador?: { nombre: string; apellido?: Text } | null
  usuarios_invitados_count: number
  updated_at: string
}

export const WHITEBOARD_COLOURS = [
  { value: '#3B82F6', label: 'Azul' },
  { value: '#10B981', label: 'Verde' },
  { value: '#F59E0B', label: 'Amarillo' },
  { value: '#EF4444', label: 'Rojo' },
  { value: '#8B5CF6', label: 'Púrpura' },
  { value: '#EC4899', label: 'Rosa' },
  { value: '#06B6D4', label: 'Cian' },
  { value: '#F97316', label: 'Naranja' },
]

/** A line, a text, a picture … as the drawing kit has it; every change raises its version. */
export type DrawnElement = {
  id: string
  version: number
  versionNonce: number
  isDeleted?: boolean
  index?: string | null
} & Record<string, unknown>

export type WhiteboardDrawing = {
  /** The board's own id. */
  id: number
  elementos: DrawnElement[]
  /** Pictures, by the id under which elements name them. */
  archivos: Record<string, unknown>
}

const STROKES: unknown[] = ['line', 'arrow', 'freedraw']
const SHAPES: unknown[] = ['rectangle', 'diamond', 'ellipse', 'text', 'image', 'frame']

const isPoint = (one: unknown) =>
  Array.isArray(one) && one.length > 1 && one.slice(0, 2).every(Number.isFinite)
const isListOrNothing = (one: unknown) => one === undefined || one === null || Array.isArray(one)

/** Without any size, as after a press that drew nothing: the kit drops it when it opens the drawing. */
export const isTooSmall = ({ type, width, height, points }: DrawnElement): boolean =>
  STROKES.includes(type) ? (points as unknown[]).length < 2 : width === 0 && height === 0

/**
 * Whether the kit can open it: one line without points would close the whole board. Pages of others within a drawing are
 * none of it: each viewer would call their servers.
 */
function isDrawable(one: DrawnElement): boolean {
  if (
    typeof one?.id !== 'string' ||
    ![one.version, one.x, one.y, one.width, one.height].every(Number.isFinite)
  )
    return false
  if (!isListOrNothing(one.groupIds) || !isListOrNothing(one.boundElements)) return false
  if (STROKES.includes(one.type)) {
    if (!Array.isArray(one.points) || !one.points.every(isPoint)) return false
  } else if (!SHAPES.includes(one.type) || (one.type === 'text' && typeof one.text !== 'string')) return false
  return one.isDeleted === true || !isTooSmall(one)
}

const isPicture = (file: unknown) => {
  const { dataURL } = (file ?? {}) as { dataURL?: unknown }
  return typeof dataURL === 'string' && dataURL.startsWith('data:image/')
}

type Drawing = Pick<WhiteboardDrawing, 'elementos' | 'archivos'>

/** What of a drawing can be opened by everybody. */
export const soundDrawing = ({ elementos = [], archivos = {} }: Partial<Drawing> = {}): Drawing => ({
  elementos: elementos.filter(isDrawable),
  archivos: Object.fromEntries(Object.entries(archivos).filter(([, file]) => isPicture(file))),
})

const isNewer = (one: DrawnElement, other: DrawnElement) =>
  one.version > other.version || (one.version === other.version && one.versionNonce < other.versionNonce)

/** Two people's drawings as one: of each element the newer version, whoever sent it first. */
export function mergeElements(held: readonly DrawnElement[], sent: readonly DrawnElement[]): DrawnElement[] {
  const elements = new Map(held.map(element => [element.id, element]))
  for (const element of sent) {
    const known = elements.get(element.id)
    if (!known || isNewer(element, known)) elements.set(element.id, element)
  }
  // Their places between each other travel with them.
  return [...elements.values()].sort((a, b) => {
    const [one, other] = [a.index ?? '', b.index ?? '']
    return one === other ? 0 : one < other ? -1 : 1
  })
}
