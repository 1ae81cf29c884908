/*
 * Fills the notification categories and one user's history with sample data. Ages are given in
 * hours and turned into dates from the current clock, so the history looks equally recent whenever
 * it is loaded. The list is written newest first but stored from its end.
 */
import { now } from '../core/clock'
import { type NotificationCategory, notificationCategories } from './notificationCategories'
import { notifications } from './notifications'

/**
 * The ids are set by hand, from 1 to 4. The last category has neither emoji nor sound, which shows
 * how the null cases look.
 */
const CATEGORIES: Pick<
  NotificationCategory,
  'id' | 'nombre' | 'descripcion' | 'color' | 'icono_emoji' | 'prioridad_defecto' | 'sonido_predefinido'
>[] = [
  {
    id: 1,
    nombre: 'Tickets',
    descripcion: 'Asignaciones, cierres y cambios de fecha',
    color: '#3B82F6',
    icono_emoji: '🎫',
    prioridad_defecto: 'alta',
    sonido_predefinido: 'notification',
  },
  {
    id: 2,
    nombre: 'Mensajes',
    descripcion: 'WhatsApp y chat interno',
    color: '#10B981',
    icono_emoji: '💬',
    prioridad_defecto: 'media',
    sonido_predefinido: 'pop',
  },
  {
    id: 3,
    nombre: 'Aprobaciones',
    descripcion: 'Solicitudes que esperan tu decisión',
    color: '#F59E0B',
    icono_emoji: '✅',
    prioridad_defecto: 'media',
    sonido_predefinido: 'chime',
  },
  {
    id: 4,
    nombre: 'Sistema',
    descripcion: 'Exportaciones y avisos de Velora',
    color: '#8B5CF6',
    icono_emoji: null,
    prioridad_defecto: 'baja',
    sonido_predefinido: null,
  },
]

/**
 * The same user that the notification tests sign in as 'agente'.
 */
const AGENT = 4

/** What the agent was told during the last days, newest first. */
const HISTORY: [hoursAgo: number, tipo: string, titulo: string, mensaje: string, url?: string][] = [
  [
    0.4,
    'nuevo_mensaje',
    'Nuevo mensaje de WhatsApp',
    'Minimarket El Roble: ¿Lo cambian ustedes?',
    '/textmebot/chat',
  ],
  [1, 'ticket_creado', '🎫 Nuevo Ticket Asignado', 'Ticket QPL-20418 creado para Panadería San Camilo'],
  [1.2, 'tecnico_asignado', '👤 Técnico Asignado', 'Técnico Matías Araya asignado al ticket QPL-20418'],
  [3, 'fechas_actualizadas', '📅 Fechas Actualizadas', 'Se actualizaron las fechas del ticket QPL-20411'],
  [5, 'ticket_cerrado', '✅ Ticket Cerrado (Exitoso)', 'Ticket QPL-20398 cerrado: equipo reemplazado'],
  [21, 'mencion', 'Te mencionaron', 'Camila Muñoz te mencionó en Terreno Santiago'],
  [23, 'ventana_expirando', 'Ventana por vencer', 'Quedan 60 minutos para responder a Farmacia Los Boldos'],
  [26, 'aprobacion', 'Solicitud aprobada', 'Tu cambio de turno del viernes fue aprobado'],
  [29, 'export_completado', 'Exportación lista', 'Incidentes de la semana: 128 filas'],
  [47, 'ticket_cerrado', '⚠️ Ticket Cerrado (Sin Éxito)', 'Ticket QPL-20391 cerrado: local cerrado al llegar'],
  [50, 'alerta', 'SLA por vencer', 'Tres incidentes vencen en la próxima hora'],
  [74, 'rechazo', 'Solicitud rechazada', 'La devolución del terminal PX1002 fue rechazada'],
]

export default function demo() {
  for (const category of CATEGORIES) notificationCategories.create(category)
  // Ids follow the order in which things happened.
  for (const [hours, tipo, titulo, mensaje, url] of HISTORY.toReversed()) {
    // An age of 0.4 hours becomes 1,440,000 ms, so that message is dated 24 minutes ago. Whatever
    // is older than 12 hours counts as read: the five entries up to 5 hours stay unread, those
    // from 21 hours on are read. Only an entry with a url gets one in datos, and url_accion stays
    // null, so a reader has to look in datos for the link.
    notifications.create({
      usuario_id: AGENT,
      tipo,
      titulo,
      mensaje,
      datos: url ? { url } : {},
      url_accion: null,
      icono: null,
      leida: hours > 12,
      created_at: new Date(now() - hours * 3_600_000).toISOString(),
    })
  }
}
