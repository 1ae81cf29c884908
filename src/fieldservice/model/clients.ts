type Text = string | null

/** A business at whose premises work is done. It is linked to one record of the CRM at most. */
export type FieldServiceClientRecord = {
  id: number
  /** Of the CRM: a contact, or else a company. */
  contacto_id?: number | null
  empresa_id?: number | null
  nombre: string
  razon_social?: Text
  direccion?: Text
  telefono?: Text
  email?: Text
  latitud?: number | string | null
  longitud?: number | string | null
  horario_atencion?: Text
  instrucciones_acceso?: Text
  activo: boolean
}
