/*
 * Supplies the notification admin with record shapes, fixed choice lists, a catalogue of watchable
 * records and two helpers for template text. Templates carry placeholders such as {fecha}: one
 * helper lists their names, the other puts values in their place, and the sample values here can
 * serve as those values. The record types keep priorities, events and recipient kinds as plain
 * strings, so a stored value outside the lists still type-checks and a lookup has to cope with
 * finding nothing.
 */
import { defineVocabulary } from '@/ui/vocabulary'

export type Prioridad = 'alta' | 'media' | 'baja'
/**
 * A category can carry both an uploaded file and a predefined sound. The category list plays the
 * uploaded one first, so the predefined name matters there only when sonido_archivo is empty.
 */
export type NotificationCategory = {
  id: number
  nombre: string
  descripcion?: string | null
  color: string
  /**
   * Typed as string, not Prioridad, so the compiler won't catch an unlisted value. The category
   * list then prints the raw text in place of a label.
   */
  prioridad_defecto: string
  sonido_archivo?: string | null
  /** As its owner named the file. */
  sonido_nombre?: string | null
  sonido_predefinido?: string | null
  /**
   * Optional: the screens count a missing value as 0 templates.
   */
  templates_count?: number
  updated_at?: string
}
export type NotificationTemplate = {
  id: number
  tipo: string
  titulo_template: string
  mensaje_template: string
  categoria_id: number | null
  /**
   * Null or absent leaves the template without a colour of its own, and its dot then takes
   * NO_CATEGORY_COLOR.
   */
  categoria?: { id: number; color: string } | null
  variables: string[]
  updated_at: string
}
export type NotificationStats = {
  total_templates: number
  total_categorias: number
  categorias_con_sonido: number
  total_usuarios_preferencias: number
}

export const CATEGORY_PRIORITIES = [
  { value: 'alta', label: 'Alta', description: 'Sonido + vibración + popup' },
  { value: 'media', label: 'Media', description: 'Sonido + visual' },
  { value: 'baja', label: 'Baja', description: 'Solo visual' },
] as const
/**
 * The first preset is also the colour a new category starts with in its form, where it is written
 * out again, so change both together.
 */
export const CATEGORY_COLOR_PRESETS = [
  '#3B82F6',
  '#EF4444',
  '#10B981',
  '#F59E0B',
  '#8B5CF6',
  '#F97316',
  '#06B6D4',
  '#84CC16',
]
/**
 * Bare names, without folder or extension. The playing code builds the address from them, so
 * 'bell' becomes /sounds/bell.mp3, and a new name needs a file to match.
 */
export const PREDEFINED_SOUNDS = [
  'alert',
  'bell',
  'chime',
  'default',
  'ding',
  'notification',
  'pop',
  'success',
  'whoosh',
] as const
/** Of a template that belongs to no category. */
export const NO_CATEGORY_COLOR = '#6B7280'

/** The kinds of notice that the system words itself, and in whose place a company's template of that kind comes. */
export const WORDED_KINDS = ['asignacion', 'aprobacion', 'rechazo', 'exportacion']

/**
 * Written without braces, as extractTemplateVariables returns them. Each has an entry of the same
 * name in EXAMPLES; nothing in the types enforces that, so add to both.
 */
export const COMMON_TEMPLATE_VARIABLES = [
  'usuario_nombre',
  'empresa_nombre',
  'contacto_nombre',
  'ticket_numero',
  'flujo_nombre',
  'monto',
  'fecha',
  'hora',
  'mensaje_contenido',
]
export const EXAMPLES: Record<string, string> = {
  usuario_nombre: 'Camila Muñoz',
  empresa_nombre: 'Servicios Andes',
  contacto_nombre: 'Minimarket El Roble',
  ticket_numero: 'QPL-20418',
  flujo_nombre: 'Bienvenida',
  monto: '$125.000',
  fecha: '07-03-2027',
  hora: '15:30',
  mensaje_contenido: '¿A qué hora viene el técnico?',
}

/**
 * The g flag is required: matchAll throws without it, and replace would stop at the first match.
 * The name is captured exactly as written, so "{ fecha }" keeps its spaces and doesn't match
 * fecha, while "{}" is left alone. In filledTemplate the replacement is a function because a plain
 * string such as "$125.000" could have its "$1" read as a group reference. Its own-property check
 * keeps {constructor} from picking up an inherited member, and an empty value falls back to the
 * bracketed name too.
 */
const VARIABLE = /\{([^}]+)\}/g

/** The names between braces, each once, as they first appear. */
export const extractTemplateVariables = (...texts: string[]): string[] => [
  ...new Set(texts.flatMap(text => [...text.matchAll(VARIABLE)].map(([, name]) => name!))),
]

/** What nobody knows stays readable as a name: "[sucursal]". */
export const filledTemplate = (text: string, values: Record<string, string | undefined>) =>
  text.replace(VARIABLE, (_, name: string) => (Object.hasOwn(values, name) && values[name]) || `[${name}]`)

export type NotificationTrigger = {
  id: number
  nombre: string
  descripcion: string | null
  modelo: string
  evento: string
  campo_condicion: string | null
  valor_anterior: string | null
  valor_nuevo: string | null
  template_id: number | null
  tipo_destinatario: string
  destinatario_config: string | null
  activo: boolean
  notificar_app: boolean
  notificar_email: boolean
  notificar_whatsapp: boolean
  updated_at?: string
}

type WatchedField = { label: string; values: readonly string[] }
type WatchedModel = {
  nombre: string
  emoji: string
  fields: Record<string, WatchedField>
  /** Fields that hold a user, with their labels. */
  people: Record<string, string>
}
/**
 * Builds a whole fields object with the single key estado, keeping the values in the order given.
 * It can be used as it is or spread beside further fields, as the incident entry does with
 * sub_estado and prioridad.
 */
const estado = (...values: string[]) => ({ estado: { label: 'Estado', values } })

/** The records whose changes can be told, by the name that the server knows them by. */
export const TriggerModelCatalogue: Record<string, WatchedModel> = {
  'Modules\\Finanzas\\Models\\Gasto': {
    nombre: 'Gastos',
    emoji: '💰',
    people: { creador_id: 'Quien lo ingresó' },
    fields: {
      estado_aprobacion: {
        label: 'Estado de Aprobación',
        values: ['pendiente', 'aprobado', 'rechazado', 'revision'],
      },
      estado_pago: { label: 'Estado de Pago', values: ['pendiente', 'pagado', 'parcial'] },
      etapa_actual: { label: 'Etapa Actual', values: ['borrador', 'aprobacion', 'pago', 'completado'] },
    },
  },
  'Modules\\Finanzas\\Models\\Facturacion': {
    nombre: 'Facturación',
    emoji: '🧾',
    people: { creador_id: 'Quien la ingresó' },
    fields: estado('borrador', 'emitida', 'pagada', 'anulada'),
  },
  'Modules\\QPL\\Models\\QplIncidente': {
    nombre: 'Tickets/Incidentes QPL',
    emoji: '🎫',
    people: { agente_id: 'Agente', tecnico_qpl_id: 'Técnico', creado_por_id: 'Quien lo abrió' },
    fields: {
      ...estado('nuevo', 'contacto', 'agendado', 'confirmado', 'en_ruta', 'cerrado', 'cancelado'),
      sub_estado: { label: 'Sub-Estado', values: ['esperando_confirmacion', 'sin_respuesta', 'reagendado'] },
      prioridad: { label: 'Prioridad', values: ['baja', 'media', 'alta', 'urgente'] },
    },
  },
  'App\\Models\\QplTicketProveedor': {
    nombre: 'Tickets Proveedor',
    emoji: '📋',
    people: { tecnico_id: 'Técnico' },
    fields: estado('pendiente', 'asignado', 'en_proceso', 'completado', 'cancelado'),
  },
  'Modules\\CRM\\Models\\CrmDeal': {
    nombre: 'Negocios CRM',
    emoji: '📊',
    people: { asignado_a: 'Responsable' },
    fields: {
      etapa: {
        label: 'Etapa',
        values: ['lead', 'calificado', 'propuesta', 'negociacion', 'ganado', 'perdido'],
      },
    },
  },
  'Modules\\CRM\\Models\\CrmEmpresa': {
    nombre: 'Empresas CRM',
    emoji: '🏢',
    people: {},
    fields: estado('activo', 'inactivo', 'prospecto'),
  },
  'App\\Models\\WhatsAppOficialConversacion': {
    nombre: 'Conversaciones WhatsApp',
    emoji: '💬',
    people: { asignado_a: 'Agente' },
    fields: estado('abierta', 'cerrada', 'pendiente'),
  },
}

/**
 * The literal values come from as const, whereas tipo_destinatario on a trigger is any string, so
 * finding a stored kind in this list can fail.
 */
export const TRIGGER_RECIPIENT_KINDS = [
  { value: 'creador', label: 'Creador del registro', description: 'Usuario que creó el registro' },
  { value: 'asignado', label: 'Usuario asignado', description: 'Usuario asignado al registro' },
  { value: 'rol', label: 'Usuarios con rol', description: 'Todos los usuarios con un rol específico' },
  {
    value: 'permiso',
    label: 'Usuarios con permiso',
    description: 'Todos los usuarios con un permiso específico',
  },
  { value: 'campo_usuario', label: 'Campo específico', description: 'Usuario en un campo del modelo' },
] as const

export const triggerEvents = defineVocabulary({
  created: { label: 'Se crea', tone: 'neutral' },
  updated: { label: 'Cambia', tone: 'neutral' },
  deleted: { label: 'Se elimina', tone: 'neutral' },
})
