import type { IncidentChangeEntry } from './incident'

/** How far a visit has come: to be taken, on the way, at the merchant's, to be repeated, closed. */
export type VisitStage = 'inicio' | 'tomar_ticket' | 'en_sitio' | 'en_espera' | 'cerrado'

const BY_STATE: Record<string, VisitStage> = {
  '': 'inicio',
  pendiente: 'inicio',
  pendiente_asignacion: 'inicio',
  asignado: 'inicio',
  en_ruta: 'tomar_ticket',
  en_sitio: 'en_sitio',
  diagnostico: 'en_sitio',
  reparacion: 'en_sitio',
  en_espera: 'en_espera',
  finalizado: 'cerrado',
  cancelado: 'cerrado',
  sin_exito: 'cerrado',
}

const BY_CHANGE: [change: string, stage: VisitStage][] = [
  ['cierre', 'cerrado'],
  ['visita_espera', 'en_espera'],
  ['en_sitio', 'en_sitio'],
  ['tomar_ticket', 'tomar_ticket'],
]

/** A stored state may carry a detail: `en_sitio [reparacion]`. */
export const bareState = (state: string | null | undefined) => (state ?? '').split('[')[0]!.trim()

/** The state decides; what happened before only settles states that nobody here knows. */
export function getEtapaVisita(
  state: string | null | undefined,
  changes: readonly Pick<IncidentChangeEntry, 'tipo_cambio'>[],
): VisitStage {
  const bare = bareState(state)
  return Object.hasOwn(BY_STATE, bare) ? BY_STATE[bare]! : stageByChanges(changes)
}

/** How far a visit has come by what was done alone, whose order doesn't matter. */
export function stageByChanges(changes: readonly Pick<IncidentChangeEntry, 'tipo_cambio'>[]): VisitStage {
  const known = BY_CHANGE.find(([change]) => changes.some(({ tipo_cambio }) => tipo_cambio === change))
  return known?.[1] ?? 'inicio'
}

const BEHIND = {
  take: ['tomar_ticket', 'en_sitio', 'cerrado'],
  arrive: ['en_sitio', 'cerrado'],
  close: ['cerrado'],
}

/** Whether a visit at this stage has the step behind it. */
export const isBehind = (stage: VisitStage, step: keyof typeof BEHIND): boolean =>
  BEHIND[step].includes(stage)
