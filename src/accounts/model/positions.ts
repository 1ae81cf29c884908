/** A department of the company. */
export type Area = {
  id: number
  nombre_area: string
  descripcion_area?: string | null
  estado: boolean
}

/** A job position, inside one area. */
export type Position = {
  id: number
  id_area: number
  nombre_cargo: string
  descripcion_cargo?: string | null
  estado: boolean
  /** Sent with the list, as is how many people hold it. */
  area?: Area | null
  personas_count?: number
}
