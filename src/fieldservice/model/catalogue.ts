/**
 * Describes the records of the service catalogue as plain data: services point to their category
 * through categoria_id, and categories may point to a parent category.
 */
type Text = string | null

export type ServiceCategoryRecord = {
  id: number
  nombre: string
  descripcion?: Text
  categoria_padre_id?: number | null
  color: string
  /** An emoji, or the class of an icon. */
  icono: string
  orden: number
  activo: boolean
  /**
   * Optional, so undefined means that no count came along, which is not the same as 0.
   */
  subcategorias_count?: number
  servicios_count?: number
}

export type ServiceRecord = {
  id: number
  categoria_id: number
  nombre: string
  descripcion?: Text
  orden: number
  activo: boolean
}

export type EquipmentTypeRecord = {
  id: number
  nombre: string
  descripcion?: Text
  fabricante?: Text
  modelo?: Text
  orden: number
  activo: boolean
}

export type TicketTypeRecord = {
  id: number
  nombre: string
  prioridad?: Text
  tipos_equipo?: Pick<EquipmentTypeRecord, 'id' | 'nombre' | 'descripcion'>[]
}
