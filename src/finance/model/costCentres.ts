type Text = string | null

/** What expenses are charged to: a part of the company, with a monthly budget. */
export type CentroCosto = {
  id: number
  codigo: string
  nombre: string
  descripcion?: Text
  parent_id?: number | null
  responsable_id?: number | null
  /** In `moneda`; nothing or 0 sets none. */
  presupuesto_mensual?: number | null
  moneda?: Text
  banco?: Text
  activo: boolean
}
