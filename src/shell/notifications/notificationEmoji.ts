/**
 * Gives each kind of notification an emoji. The table is written by sign, with the kinds that
 * share it, and turned round once at load for lookup by kind; unlisted kinds get the bell.
 */
const KINDS: Record<string, string[]> = {
  '💬': ['nuevo_mensaje', 'whatsapp'],
  '👤': ['asignacion', 'tecnico_asignado'],
  '📌': ['mencion'],
  '⏰': ['ventana_expirando'],
  '🔄': ['estado_cambiado', 'ticket_actualizado'],
  '🎫': ['ticket_creado', 'ticket', 'ticket_qpl_registrado'],
  '✅': ['ticket_cerrado', 'aprobacion', 'flujo_aprobacion'],
  '📅': ['fechas_actualizadas'],
  '❌': ['rechazo'],
  '⚠️': ['alerta', 'warning'],
  '✓': ['exito', 'success'],
  '🚫': ['error'],
  '📥': ['export_completado', 'exportacion'],
}

/**
 * '👤' with its two kinds becomes two pairs, `['asignacion', '👤']` and `['tecnico_asignado', '👤']`.
 */
const EMOJI = new Map(Object.entries(KINDS).flatMap(([emoji, kinds]) => kinds.map(kind => [kind, emoji])))

/** The sign beside an entry of the notification centre. */
export const notificationEmoji = (tipo: string): string => EMOJI.get(tipo) ?? '🔔'
