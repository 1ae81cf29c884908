type Text = string | null

/** A chatbot: what sets it off and how it runs. Its steps are `FlowNode`s. */
export type FlowRecord = {
  id: number
  nombre: string
  descripcion?: Text
  trigger_tipo: TriggerKind
  trigger_config: TriggerConfig
  /** `manual` goes from step to step as it was drawn. */
  modo: 'manual' | 'agente_ia'
  ia_instrucciones?: Text
  /** Names out of `AI_TOOLS`. */
  ia_herramientas?: string[] | null
  ia_temperatura?: number | null
  ia_max_tokens?: number | null
  /** Only then does the server run it. */
  activo: boolean
}

export type TriggerKind =
  'palabra_clave' | 'respuesta_template' | 'tag' | 'manual' | 'estado_conversacion' | 'webhook'

/** Which of these there are depends on the kind. */
export type TriggerConfig = {
  palabras?: string[]
  match_exact?: boolean
  case_sensitive?: boolean
  template_names?: string[]
  cualquier_template?: boolean
  tag_id?: number | null
  condicion?: string
}

/** What a step does, by keys that belong to its type; those of `flowLinks.ts` say where the flow goes on. */
export type NodeConfig = Record<string, unknown>

export type FlowNode = {
  id: number
  nombre: string
  tipo: string
  configuracion: NodeConfig
  posicion_x: number
  posicion_y: number
  /** Of the last change: by it the server knows what its sender has seen. */
  updated_at?: string
}

/** Where each flow begins. The server makes it, and nothing leads back to it. */
export const START = 'inicio'

/** The settings with which a kind of trigger begins. */
export function defaultTriggerConfig(kind: TriggerKind): TriggerConfig {
  switch (kind) {
    case 'palabra_clave':
      return { palabras: [''], match_exact: false, case_sensitive: false }
    case 'respuesta_template':
      return { template_names: [''], cualquier_template: false }
    case 'tag':
      return { tag_id: null }
    case 'estado_conversacion':
      return { condicion: 'primer_mensaje' }
    default:
      return {}
  }
}

const filled = (texts: string[] | undefined) => (texts ?? []).map(text => text.trim()).filter(Boolean)

/** Without blank words: every message holds an empty text, and the bot would answer them all. */
export function tidyTrigger(
  kind: TriggerKind,
  config: TriggerConfig,
): { config: TriggerConfig; complaint?: string } {
  if (kind === 'palabra_clave') {
    const palabras = filled(config.palabras)
    const complaint = palabras.length ? undefined : 'Agrega al menos una palabra o frase.'
    return { config: { ...config, palabras }, complaint }
  }
  if (kind === 'respuesta_template') {
    const template_names = filled(config.template_names)
    const isOpen = config.cualquier_template || template_names.length > 0
    return {
      config: { ...config, template_names },
      complaint: isOpen ? undefined : 'Agrega al menos un template.',
    }
  }
  return { config }
}

export const NEW_FLOW_DEFAULTS = {
  nombre: '',
  descripcion: '',
  trigger_tipo: 'palabra_clave' as TriggerKind,
  trigger_config: defaultTriggerConfig('palabra_clave'),
  modo: 'manual' as FlowRecord['modo'],
  ia_instrucciones: '',
  ia_herramientas: [] as string[],
  ia_temperatura: 0.3 as number | '',
  ia_max_tokens: 1024 as number | '',
}

/** What an AI agent may use in a conversation, in groups. */
export const AI_TOOLS = [
  {
    titulo: 'Servicio técnico',
    items: [
      { name: 'buscar_comercio', label: 'Buscar comercios' },
      { name: 'buscar_incidente', label: 'Consultar incidentes' },
      { name: 'crear_incidente', label: 'Crear incidentes' },
    ],
  },
  {
    titulo: 'Calendario',
    items: [
      { name: 'consultar_disponibilidad', label: 'Consultar horarios' },
      { name: 'crear_reserva', label: 'Agendar reservas' },
    ],
  },
  {
    titulo: 'CRM',
    items: [
      { name: 'buscar_contacto', label: 'Buscar contactos' },
      { name: 'crear_contacto', label: 'Crear contactos' },
    ],
  },
  {
    titulo: 'Conversación',
    items: [
      { name: 'aplicar_tag', label: 'Aplicar tags' },
      { name: 'derivar_agente', label: 'Derivar a una persona' },
    ],
  },
] as const

export const AI_TOOL_NAMES: readonly string[] = AI_TOOLS.flatMap(({ items }) => items.map(({ name }) => name))

export type FlowVariable = { variable_facebook: string; descripcion: string; ejemplo?: Text }
/** What texts of a flow can refer to, by category. */
export type VariableCatalogue = Record<
  string,
  { titulo: string; requiere_seleccion?: boolean; variables: FlowVariable[] }
>

/** Whose record a category's variables are read from, once somebody has picked one. */
export const RECORD_BOUND_CATEGORIES: Partial<Record<string, string>> = {
  crm_empresas: 'empresa',
  crm_contactos: 'contacto',
  crm_negocios: 'negocio',
  crm_propuestas: 'propuesta',
  finanzas_gastos: 'gasto',
  finanzas_facturaciones: 'factura',
}

export type AvailableRecord = { id: number; label: string; descripcion: string; [more: string]: unknown }

/** A header of a request to another system. Its value is a key as a rule: the server never sends it back. */
export type RequestHeader = { nombre: string; valor: string; guardado?: boolean }

export const headersOf = ({ cabeceras }: NodeConfig): RequestHeader[] =>
  Array.isArray(cabeceras) ? (cabeceras as (RequestHeader | null)[]).filter(header => header !== null) : []

/** The same without the keys of other systems. */
export const withoutSecrets = (config: NodeConfig): NodeConfig =>
  Array.isArray(config.cabeceras)
    ? {
        ...config,
        cabeceras: headersOf(config).map(({ nombre, valor, guardado }) => ({
          nombre,
          valor: '',
          guardado: Boolean(valor || guardado),
        })),
      }
    : config

/** As it goes to the server: whether a key is stored there is its own business. */
export const sentConfig = (config: NodeConfig): NodeConfig =>
  Array.isArray(config.cabeceras)
    ? { ...config, cabeceras: headersOf(config).map(({ nombre, valor }) => ({ nombre, valor })) }
    : config
