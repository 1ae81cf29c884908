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
  creador_id?: number | null
  invitados_ids: number[]
}

/** As lists get it. */
export type WhiteboardRecord = Omit<Whiteboard, 'miniatura' | 'invitados_ids'> & {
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
