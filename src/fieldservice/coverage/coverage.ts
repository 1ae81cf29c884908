export type TechnicianCoverageRecord = {
  id: number
  user_id: number
  /** None: all services. */
  servicio_id?: number | null
  id_region: number
  /** None: the whole region. */
  id_comuna?: number | null
  /** The lower the number, the earlier this technician is asked. */
  prioridad: number
  activo?: boolean
  region?: { id_pais?: number; nombre?: string } | null
  tecnico?: string
  servicio?: string | null
  comuna?: string | null
}

export type CoverageChoices = {
  paises: { id: number; nombre_pais: string }[]
  regiones: { id: number; nombre?: string; nombre_region?: string }[]
  tecnicos: { id: number; name: string }[]
  servicios: { id: number; nombre: string }[]
  isFieldService: boolean
  /** Of the module's coverage routes: `<routePrefix>.store` */
  routePrefix: string
  routeParams: Record<string, string | number>
}
