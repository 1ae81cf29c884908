export type DocContentBlock = { subtitulo?: string; texto?: string; lista?: string[] }
export type DocSection = {
  id: number
  slug: string
  titulo: string
  descripcion: string
  icono: string | null
  orden: number
  activo: boolean
  contenido: DocContentBlock[]
  actualizado_por: { nombre: string; apellido: string } | null
  updated_at: string
}

/** The names of the pictures that a section may have; the first one stands in for any other. */
export const SECTION_ICON_NAMES = [
  'BookOpenIcon',
  'Cog6ToothIcon',
  'ChatBubbleBottomCenterTextIcon',
  'TicketIcon',
  'ShieldCheckIcon',
  'QuestionMarkCircleIcon',
] as const
