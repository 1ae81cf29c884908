type Text = string | null

/** A person of the CRM, usually of one of its companies. */
export type CrmContact = {
  id: number
  nombre: string
  apellido?: Text
  email?: Text
  telefono?: Text
  whatsapp?: Text
  cargo?: Text
  rut?: Text
  linkedin?: Text
  crm_empresa_id?: number | null
  es_principal: boolean
  /** Keys of catalogues that each company keeps. */
  etapa?: Text
  sub_etapa?: Text
  tipo_contacto?: Text
  rol_decision?: Text
  usuario_asignado_id?: number | null
  ultimo_contacto_at?: Text
  valores_custom: { crm_campo_custom_id: number; valor: string }[]
  created_at: string
}

/** A line of what a contact bought. */
export type ContactPurchase = {
  id: number
  crm_contacto_id: number
  producto_id: number
  precio_compra: number | null
  cantidad: number | null
  moneda: string
  fecha_compra?: Text
  notas?: Text
  crm_deal_id?: number | null
}
