type Text = string | null

export type HrEventRecord = {
  id: number
  titulo: string
  descripcion?: Text
  tipo: string
  modalidad: string
  /** Local time, as `2025-03-07T09:30:00`. */
  fecha_inicio: string
  fecha_fin?: Text
  todo_el_dia: boolean
  ubicacion?: Text
  color?: Text
  obligatorio: boolean
  requiere_confirmacion: boolean
}
