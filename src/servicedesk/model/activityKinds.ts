import type { Tone } from '@/ui/Badge'

const KINDS = new Map<string, readonly [label: string, tone?: Tone]>([
  ['comentario', ['Nota']],
  ['cambio_estado', ['Estado', 'warning']],
  ['cambio_asignacion', ['Asignación', 'info']],
  ['cambio_fecha', ['Agenda']],
  ['adjunto', ['Archivo', 'success']],
  ['llamada', ['Llamada']],
  ['visita', ['Visita']],
  ['tarea', ['Tarea de terreno']],
  ['serie', ['Serie']],
  ['numero_qpl', ['N° QPL']],
  ['validacion', ['Ubicación']],
  ['comercio', ['Comercio']],
])

/** The tag of an entry in an incident's history. A kind that is new here is written as people would. */
export function activityTag(kind: string): { label: string; tone: Tone } {
  const [label, tone = 'neutral'] = KINDS.get(kind) ?? [
    kind.charAt(0).toUpperCase() + kind.slice(1).replaceAll('_', ' '),
  ]
  return { label, tone }
}
