/** A company's switch for a part of the platform. */
export type TenantModule = {
  id: number
  /** Dotted for a sub-module: `qpl.tickets` belongs to `qpl`. */
  modulo_slug: string
  modulo_nombre: string
  modulo_padre_id: number | null
  activo: boolean
  permisos: string[]
  configuracion?: string | { descripcion_permisos?: string } | null
}
