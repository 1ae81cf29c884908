/*
 * Describes the request form as data: which questions each kind of request asks, in what order,
 * with which wording and choices. The kind picks a list of steps, and each step with choices is
 * the key to its options and its question. An unknown or missing kind gets no steps.
 */
import type { RequestKind } from '@/support/model/estimate'

export const KIND_TITLES: Record<RequestKind, string> = {
  falla: 'Reportar una falla',
  nuevo: 'Solicitar algo nuevo',
  consulta: 'Consulta de uso',
  ciberseguridad: 'Alerta de ciberseguridad',
}

export type Step = 'subtipo' | 'alcance' | 'urgencia' | 'licencia' | 'descripcion' | 'resumen'
export type Option = { valor: string; label: string; descripcion?: string }

/**
 * The order is the order of asking. 'nuevo' asks neither scope nor urgency, and 'ciberseguridad'
 * no scope, because estimateResponseTime doesn't look at them for these kinds.
 */
const STEPS: Record<RequestKind, Step[]> = {
  falla: ['subtipo', 'alcance', 'urgencia', 'descripcion', 'resumen'],
  nuevo: ['licencia', 'subtipo', 'descripcion', 'resumen'],
  consulta: ['subtipo', 'alcance', 'urgencia', 'descripcion', 'resumen'],
  ciberseguridad: ['urgencia', 'descripcion', 'resumen'],
}

/** The questions of a kind of request, each named by the answer it collects. */
export const stepsForTipo = (tipo: string | null | undefined): Step[] =>
  tipo && Object.hasOwn(STEPS, tipo) ? STEPS[tipo as RequestKind] : []

const SYSTEMS: Option[] = [
  { valor: 'Google Workspace', label: 'Google Workspace (Gmail, G Drive, Sheets, etc)' },
  { valor: 'Dovrel App', label: 'Dovrel App (Facturación, Proyectos, etc)' },
  { valor: 'Infraestructura', label: 'Infraestructura (PC, WiFi, Impresoras, etc)' },
  { valor: 'No lo sé', label: 'No lo sé / Ninguno o varios de los anteriores' },
]

/**
 * The values of alcance and urgencia must match the strings that estimateResponseTime compares;
 * renaming 'alta' only here would lengthen the estimates.
 */
export const OPTIONS: Record<Exclude<Step, 'descripcion' | 'resumen'>, Option[]> = {
  subtipo: SYSTEMS,
  alcance: [
    { valor: 'toda_empresa', label: 'A toda la empresa', descripcion: 'Nadie puede trabajar con normalidad' },
    { valor: 'varios_usuarios', label: 'A varias personas', descripcion: 'Un equipo o una sucursal' },
    { valor: 'solo_yo', label: 'Solo a mí', descripcion: 'Los demás trabajan sin problema' },
  ],
  urgencia: [
    { valor: 'alta', label: 'Alta', descripcion: 'No puedo seguir trabajando' },
    { valor: 'media', label: 'Media', descripcion: 'Puedo trabajar, pero con dificultad' },
    { valor: 'baja', label: 'Baja', descripcion: 'Puede esperar' },
  ],
  licencia: [
    { valor: 'Con licencia', label: 'Ya tengo licencia' },
    { valor: 'Sin licencia', label: 'Necesito una licencia' },
    { valor: 'No requiere', label: 'No requiere licencia' },
    { valor: 'No lo sé', label: 'No lo sé' },
  ],
}

export const QUESTIONS: Record<keyof typeof OPTIONS, { titulo: string; descripcion?: string }> = {
  subtipo: { titulo: '¿Con qué sistema se relaciona?' },
  alcance: { titulo: '¿A quién afecta?' },
  urgencia: { titulo: '¿Qué tan urgente es?', descripcion: 'Con esto estimamos el tiempo de respuesta.' },
  licencia: { titulo: '¿Tienes licencia para lo que solicitas?' },
}

/**
 * The step is needed because values repeat: 'No lo sé' has a longer label under subtipo than under
 * licencia. A value outside the options comes back unchanged.
 */
export const labelOf = (step: keyof typeof OPTIONS, valor: string) =>
  OPTIONS[step].find(option => option.valor === valor)?.label ?? valor
