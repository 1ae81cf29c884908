/** The history has signs of its own, which tell more kinds apart than those of the centre. */
const KINDS: Record<string, [emoji: string, label: string]> = {
  nuevo_mensaje: ['💬', 'Mensaje nuevo'],
  whatsapp: ['💬', 'WhatsApp'],
  asignacion: ['👤', 'Asignación'],
  mencion: ['📌', 'Mención'],
  ventana_expirando: ['⏰', 'Ventana por vencer'],
  estado_cambiado: ['🔄', 'Cambio de estado'],
  ticket_creado: ['🎫', 'Ticket creado'],
  ticket: ['🎫', 'Ticket'],
  ticket_cerrado: ['✅', 'Ticket cerrado'],
  proveedor_confirmacion: ['✅', 'Proveedor confirmó'],
  aprobacion: ['✅', 'Aprobación'],
  flujo_aprobacion: ['✅', 'Flujo de aprobación'],
  proveedor_rechazo: ['❌', 'Proveedor rechazó'],
  rechazo: ['❌', 'Rechazo'],
  cliente_aprobo: ['✓', 'Cliente aprobó'],
  exito: ['✓', 'Éxito'],
  success: ['✓', 'Éxito'],
  exportacion: ['🔔', 'Exportación'],
  tecnico_asignado: ['👨‍🔧', 'Técnico asignado'],
  alerta: ['⚠️', 'Alerta'],
  warning: ['⚠️', 'Alerta'],
  error: ['🚫', 'Error'],
}

export const historyEmoji = (tipo: string): string => KINDS[tipo]?.[0] ?? '🔔'

/** Kinds that the table lacks read as the server calls them: `fechas_actualizadas` → "Fechas actualizadas". */
export function kindLabel(tipo: string): string {
  const plain = tipo.replaceAll('_', ' ')
  return KINDS[tipo]?.[1] ?? plain.charAt(0).toUpperCase() + plain.slice(1)
}
