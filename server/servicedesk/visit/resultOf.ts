import type { Incident, Visit } from '../incidents/records'

export type Ending = 'exitoso' | 'sin_exito'

const ENDINGS: Record<string, Ending> = {
  exitoso: 'exitoso',
  terreno_con_exito: 'exitoso',
  sin_exito: 'sin_exito',
  terreno_sin_exito: 'sin_exito',
  proveedor_sin_exito: 'sin_exito',
}

/**
 * How the last visit of an incident ended. The desk may have corrected what the visit's own closing said; what it wrote
 * before the visit was over is older.
 */
export function resultOf({ resultado_cierre, fecha_cierre }: Incident, visit?: Visit): Ending | undefined {
  const own = ENDINGS[visit?.resultado ?? '']
  const corrected = ENDINGS[resultado_cierre ?? '']
  if (!own) return resultado_cierre?.startsWith('terreno_') ? corrected : undefined
  const isLater = Date.parse(visit?.fecha_cierre ?? '') > Date.parse(fecha_cierre ?? '')
  return isLater ? own : (corrected ?? own)
}
