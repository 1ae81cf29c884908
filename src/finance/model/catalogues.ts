type Text = string | null

/** What an expense is called; one list spares everybody the typing. */
export type NombreGasto = { id: number; nombre: string; color?: Text; descripcion?: Text }

export type ExpenseKind = { id: number; nombre: string; descripcion?: Text }
export type ExpenseAccount = { id: number; codigo: string; nombre: string }

/** Products and the lines of documents name a unit by its short form. */
export type UnidadMedida = {
  id: number
  nombre: string
  abreviatura: string
  descripcion?: Text
  activo: boolean
}
