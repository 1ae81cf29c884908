import type { RealtimeNotificationEvent } from '@/shell/notifications/notification'

/** `.whatsapp.mensaje.recibido`: a message that went through the gateway, in either direction. */
export type GatewayMessageEvent = {
  mensaje?: { direccion?: string; contenido?: string | null } | null
  conversacion?: {
    id: number
    empresa_id?: number
    asignado_a?: number | null
    nombre_contacto?: string | null
    telefono?: string
  } | null
}

/** An entry for incoming messages of the user's own and of nobody's conversations. */
export function gatewayNotification(
  { mensaje, conversacion }: GatewayMessageEvent,
  user: { id: number; tenant: number },
): RealtimeNotificationEvent | null {
  if (!mensaje || !conversacion) return null
  const { id, empresa_id, asignado_a, nombre_contacto, telefono } = conversacion
  if (mensaje.direccion !== 'entrante' || empresa_id !== user.tenant) return null
  if (asignado_a && asignado_a !== user.id) return null
  return {
    tipo: 'nuevo_mensaje',
    titulo: 'Nuevo mensaje de WhatsApp',
    mensaje: `${nombre_contacto || (telefono ?? '')}: ${mensaje.contenido?.slice(0, 50) || 'Archivo adjunto'}`,
    data: { conversacion_id: id, telefono, url: '/textmebot/chat' },
  }
}
