type Text = string | null | undefined

/** A shop of the card acquirer's. Incidents, contacts and terminals hang from its code. */
export type MerchantRecord = {
  id: number
  codigo_comercio: string
  nombre_fantasia: string
  razon_social?: Text
  /** Merchants of one owner share it. */
  rut?: Text
  categoria?: Text
  region?: Text
  comuna?: Text
  ciudad?: Text
  direccion?: Text
  numero?: Text
  local?: Text
  /** The whole address in one text. */
  dir_concat?: Text
  latitud?: number | null
  longitud?: number | null
  contactos?: MerchantContactRecord[]
}

/** Someone at the merchant's. */
export type MerchantContactRecord = {
  id: number
  codigo_comercio: string
  contacto: string
  cargo?: Text
  telefono?: Text
  whatsapp?: Text
  email?: Text
  /** Empty until somebody reached the person; "validado", "no_sirve", or a text of the agent's own. */
  validacion?: Text
  created_at?: string
  comercio?: Pick<MerchantRecord, 'nombre_fantasia' | 'codigo_comercio' | 'region' | 'comuna'> | null
}

export const contactValidations = [
  { value: '', label: 'Sin validar', description: 'Aún no se ha verificado el contacto' },
  { value: 'validado', label: 'Validado', description: 'Contacto verificado y operativo' },
  { value: 'no_sirve', label: 'No sirve', description: 'Contacto no válido o inactivo' },
] as const

/** "C-1001 - Panadería San Camilo" */
export const merchantTitle = ({
  codigo_comercio,
  nombre_fantasia,
}: Pick<MerchantRecord, 'codigo_comercio' | 'nombre_fantasia'>) => `${codigo_comercio} - ${nombre_fantasia}`
