/**
 * Describes a supplier and picks the name to show: `nombre_fantasia`, or `razon_social` where that
 * is missing, null or an empty string.
 */
type Text = string | null

export type Proveedor = {
  id: number
  razon_social: string
  nombre_fantasia?: Text
  giro?: Text
  rut?: Text
  nombre_contacto?: Text
  email?: Text
  telefono?: Text
  sitio_web?: Text
  direccion?: Text
  id_pais?: number | null
  id_region?: number | null
  id_ciudad?: number | null
  notas?: Text
  activo: boolean
  creador_id?: number | null
}

/** What people call a supplier. */
export const supplierName = ({
  nombre_fantasia,
  razon_social,
}: Pick<Proveedor, 'nombre_fantasia' | 'razon_social'>) => nombre_fantasia || razon_social
