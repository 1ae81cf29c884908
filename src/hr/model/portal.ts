/**
 * Describes the records that a staff portal shows: birthdays, news, events, courses, documents,
 * agreements and personal links. Their optional texts use this nullable type, and PortalLists
 * gathers the records, one optional array for each kind. Nothing here runs, so incoming data isn't
 * checked against these shapes.
 */
type Text = string | null

export type PortalBirthdayEntry = {
  id: number
  nombre: string
  /** Of the month. */
  dia: number
  cumple_hoy: boolean
  cargo?: Text
  area?: Text
}

export type PortalNews = {
  id: number
  tipo: string
  titulo: string
  resumen: string
  imagen?: Text
  color?: Text
  prioridad?: Text
  destacado: boolean
  vistas: number
  fecha: Text
  autor?: Text
}

export type PortalEvent = {
  id: number
  titulo: string
  tipo_label: string
  color?: Text
  fecha_inicio: string
  fecha_inicio_formateada: string
  todo_el_dia: boolean
  ubicacion?: Text
  confirmados: number
  requiere_confirmacion: boolean
  mi_respuesta?: Text
}

export type PortalCourse = {
  id: number
  titulo: string
  descripcion?: Text
  modalidad: string
  modalidad_label: string
  obligatorio: boolean
  instructor?: Text
  fecha_inicio?: Text
  duracion_horas?: number | null
  /**
   * Must be present but may be null, so test for null before comparing: 0 and null are different
   * values here.
   */
  cupos_restantes: number | null
  tiene_cupos: boolean
  certificado: boolean
  inscrito: boolean
}

export type PortalDocument = {
  id: number
  titulo: string
  categoria: string
  extension: string
  tamanio?: Text
  descargas: number
  destacado: boolean
}

export type PortalAgreement = {
  id: number
  categoria: string
  categoria_label: string
  logo?: Text
  empresa_convenio: string
  descuento?: Text
  descripcion?: Text
}

/** A link of one person's own. */
export type FavoriteLinkRecord = { id: number; titulo: string; url: string }

/**
 * A missing list and an empty one are different states, so a reader has to allow for undefined
 * before mapping.
 */
export type PortalLists = {
  cumpleanios?: PortalBirthdayEntry[]
  noticias?: PortalNews[]
  eventos?: PortalEvent[]
  cursos?: PortalCourse[]
  documentos?: PortalDocument[]
  convenios?: PortalAgreement[]
  favoritos?: FavoriteLinkRecord[]
}
