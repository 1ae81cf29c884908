/*
 * Holds the tables behind the steps of a flow: which types exist, how each is drawn and which
 * categories a company may pick from. `TYPES` lists the types as short rows grouped by category,
 * and is flattened once, when the module loads, into `TIPOS_NODO`, keyed by type. `lookOfType`
 * reads that record to draw a step, with a fallback for types it lacks, and
 * `getNodeTypesByCategory` walks it to list what can be added. `getCategoriesForModules` filters
 * `CATEGORIAS_NODO` alone, so the two tables meet only in their category keys, which have to be
 * spelled alike.
 */
import { START } from '@/messaging/model/flows'

export type NodeCatalogueEntry = {
  emoji: string
  label: string
  /** A key of the node box's colours. */
  color: string
  /**
   * A key of `CATEGORIAS_NODO`. It is empty for the start and for unknown types, which belong to
   * no category.
   */
  categoria: string
  /** Another name of a type that is offered: drawn like it, never offered itself. */
  hidden?: boolean
}

/**
 * Position alone tells the four strings apart, so a row with two of them swapped still compiles.
 * The optional fifth word becomes `hidden: true` in the catalogue.
 */
type Line = [tipo: string, emoji: string, label: string, color: string, hidden?: 'hidden']

/** The kinds of steps, by category. */
const TYPES: Record<string, Line[]> = {
  mensajes: [
    ['mensaje_simple', '💬', 'Mensaje Simple', 'blue'],
    ['mensaje_interactivo_botones', '🔘', 'Mensaje con Botones', 'purple'],
    ['mensaje_interactivo_lista', '📋', 'Mensaje con Lista', 'indigo'],
    ['mensaje_cta', '🔗', 'Mensaje CTA', 'teal'],
    ['mensaje_media', '🖼️', 'Mensaje Media', 'pink'],
  ],
  entrada_datos: [
    ['esperar_respuesta', '⏸️', 'Esperar Respuesta', 'yellow'],
    ['formulario', '📝', 'Formulario', 'yellow'],
    ['captura_ia', '🧠', 'Captura con IA', 'violet'],
  ],
  logica: [
    ['condicion', '🔀', 'Condición', 'amber'],
    ['bifurcacion', '🔱', 'Bifurcación', 'amber'],
    ['switch_case', '🔀', 'Switch / Case', 'orange'],
    ['clasificador_ia', '🤖', 'Clasificador IA', 'violet'],
    ['ir_a_nodo', '↪️', 'Ir a Nodo', 'lime'],
    ['delay', '⏰', 'Esperar (delay)', 'slate'],
    ['fin', '🏁', 'Fin del Flujo', 'gray'],
  ],
  qpl: [
    ['qpl_crear_incidente', '🆕', 'Crear Incidente', 'green'],
    ['accion_crear_incidente', '🆕', 'Crear Incidente', 'green', 'hidden'],
    ['qpl_actualizar_incidente', '✏️', 'Actualizar Incidente', 'teal'],
    ['accion_actualizar_incidente', '✏️', 'Actualizar Incidente', 'teal', 'hidden'],
    ['qpl_cerrar_incidente', '✅', 'Cerrar Incidente', 'green'],
    ['accion_cerrar_incidente', '✅', 'Cerrar Incidente', 'green', 'hidden'],
    ['qpl_buscar_incidente', '🔎', 'Buscar Incidente', 'orange'],
    ['qpl_agregar_nota', '📝', 'Agregar Nota', 'amber'],
    ['accion_agregar_nota_incidente', '📝', 'Agregar Nota', 'amber', 'hidden'],
    ['qpl_buscar_comercio', '🏪', 'Buscar Comercio', 'teal'],
    ['qpl_validar_contacto', '✅', 'Validar/Crear Contacto', 'teal'],
    ['qpl_listar_contactos', '👥', 'Listar Contactos QPL', 'cyan'],
    ['qpl_listar_series', '📟', 'Listar Series', 'cyan'],
  ],
  soporte: [['accion_crear_ticket_soporte', '🎫', 'Crear Ticket Soporte', 'cyan']],
  calendario: [
    ['accion_generar_calendario', '📅', 'Obtener Slots', 'violet'],
    ['calendario_verificar_disponibilidad', '✅', 'Verificar Disponibilidad', 'green'],
    ['calendario_extraer_fecha_ia', '🧠', 'Extraer Fecha con IA', 'violet'],
    ['calendario_crear_reserva', '📝', 'Crear Reserva', 'blue'],
    ['calendario_confirmar_reserva', '✅', 'Confirmar Reserva', 'green'],
    ['calendario_cancelar_reserva', '❌', 'Cancelar Reserva', 'red'],
  ],
  crm: [
    ['crm_buscar_empresa', '🏢', 'Buscar Empresa', 'blue'],
    ['crm_crear_empresa', '🏗️', 'Crear Empresa', 'green'],
    ['crm_buscar_contacto', '🔎', 'Buscar Contacto', 'blue'],
    ['crm_crear_contacto', '👤', 'Crear Contacto', 'green'],
  ],
  finanzas: [['finanzas_crear_gasto', '💸', 'Crear Gasto', 'red']],
  ia: [
    ['tovix_agente', '🤖', 'Agente IA (Tovix)', 'violet'],
    ['tovix_generar_respuesta', '✨', 'Generar Respuesta IA', 'violet'],
    ['tovix_analizar_sentimiento', '😊', 'Analizar Sentimiento', 'pink'],
  ],
  utilidades: [
    ['accion_variable', '🧮', 'Guardar Variable', 'fuchsia'],
    ['accion_tag', '🏷️', 'Aplicar Tag', 'pink'],
    ['accion_asignar', '👤', 'Asignar Agente', 'green'],
    ['accion_consulta_bd', '🔍', 'Consultar BD', 'orange'],
    ['validacion', '✔️', 'Validar Dato', 'green'],
    ['http_request', '🌐', 'HTTP Request', 'cyan'],
  ],
}

/**
 * The category of an entry comes from the key of its group, so a row under `utilidades` gets
 * `categoria: 'utilidades'`. Types must be unique across all groups: of two rows with the same
 * type only the later would survive. The order of the rows is kept and becomes the order in which
 * a category lists its types. `Partial` makes a lookup possibly undefined, so that callers have to
 * deal with unknown types.
 */
export const TIPOS_NODO: Partial<Record<string, NodeCatalogueEntry>> = Object.fromEntries(
  Object.entries(TYPES).flatMap(([categoria, lines]) =>
    lines.map(([tipo, emoji, label, color, hidden]) => [
      tipo,
      { emoji, label, color, categoria, ...(hidden && { hidden: true }) },
    ]),
  ),
)

/** Names under which older flows hold some types; they open the same panels. */
export const OTHER_NAMES = [
  'aplicar_tag',
  'asignar_agente',
  'calendario_obtener_slots',
  'consulta_bd_generica',
  'tovix',
  'variable_guardar',
]

/** How a step looks whose type the catalogue doesn't hold. */
export const UNKNOWN_TYPE: NodeCatalogueEntry = { emoji: '📦', label: 'Nodo', color: 'gray', categoria: '' }

/**
 * `lookOfType` tests for `START` before it looks in the catalogue; otherwise the start would be
 * drawn as `UNKNOWN_TYPE`.
 */
const FIRST: NodeCatalogueEntry = { emoji: '▶️', label: 'Comienzo del flujo', color: 'green', categoria: '' }

/** How a step of this type is drawn. The start can't be chosen, so the catalogue doesn't hold it. */
export const lookOfType = (tipo: string): NodeCatalogueEntry =>
  tipo === START ? FIRST : (TIPOS_NODO[tipo] ?? UNKNOWN_TYPE)

/**
 * The texts for a group of step types and the condition for offering it. With `requiereModulo`
 * null the group is open to every company.
 */
export type NodeCategory = {
  emoji: string
  label: string
  description: string
  /** The module that a company needs for it. */
  requiereModulo: string | null
}

/**
 * The keys are those of `TYPES`: a group missing here would never come out of
 * `getCategoriesForModules`. A category and its module may differ in name, as `calendario` needs
 * `qpl`.
 */
export const CATEGORIAS_NODO: Record<string, NodeCategory> = {
  mensajes: {
    emoji: '💬',
    label: 'Mensajes',
    description: 'Enviar mensajes al usuario',
    requiereModulo: null,
  },
  entrada_datos: {
    emoji: '📥',
    label: 'Entrada de Datos',
    description: 'Recopilar información del usuario',
    requiereModulo: null,
  },
  logica: {
    emoji: '🔀',
    label: 'Lógica y Control',
    description: 'Condiciones, delays y flujo',
    requiereModulo: null,
  },
  qpl: { emoji: '🎫', label: 'QPL', description: 'Incidentes, comercios y equipos', requiereModulo: 'qpl' },
  soporte: {
    emoji: '🛠️',
    label: 'Soporte Técnico',
    description: 'Tickets de soporte interno',
    requiereModulo: null,
  },
  calendario: {
    emoji: '📅',
    label: 'Calendario',
    description: 'Agendamiento y reservas',
    requiereModulo: 'qpl',
  },
  crm: { emoji: '🏢', label: 'CRM', description: 'Empresas y contactos', requiereModulo: 'crm' },
  finanzas: { emoji: '💰', label: 'Finanzas', description: 'Gastos y cobros', requiereModulo: 'finanzas' },
  ia: {
    emoji: '🤖',
    label: 'Inteligencia Artificial',
    description: 'Tovix, Gemini y análisis',
    requiereModulo: null,
  },
  utilidades: {
    emoji: '🔧',
    label: 'Utilidades',
    description: 'Variables, tags, BD y más',
    requiereModulo: null,
  },
}

/** The types that a category offers. */
export const getNodeTypesByCategory = (categoria: string) =>
  Object.entries(TIPOS_NODO).flatMap(([tipo, entry]) => {
    // Hidden types are dropped only from this list. They stay in `TIPOS_NODO`, so a step saved as
    // `accion_cerrar_incidente` keeps its look. An unknown category gives an empty list.
    if (!entry || entry.hidden || entry.categoria !== categoria) return []
    const { emoji, label, color } = entry
    return { tipo, emoji, label, color, categoria }
  })

/**
 * Modules may come as plain slugs or as objects that carry one; empty entries and objects without
 * a slug are tolerated and open nothing.
 */
type ModuleName = string | { slug?: string | null } | null | undefined

/** The categories that are open to a company with these modules. `qpl.incidentes` counts as `qpl`. */
export function getCategoriesForModules(modules?: readonly ModuleName[] | null) {
  // No list at all counts as no modules, which leaves the categories whose `requiereModulo` is
  // null.
  const slugs = (modules ?? []).map(one => (typeof one === 'string' ? one : one?.slug))
  // From `['qpl.incidentes', { slug: 'crm' }, null]` the set holds `qpl` and `crm`. That opens
  // `qpl`, `calendario` and `crm` beside the unrestricted categories, while `finanzas` stays out.
  const held = new Set(slugs.flatMap(slug => (typeof slug === 'string' ? slug.split('.')[0]! : [])))
  // The record is new, but its values are the very objects of `CATEGORIAS_NODO`, so changing one
  // would change it for everybody.
  return Object.fromEntries(
    Object.entries(CATEGORIAS_NODO).filter(
      ([, { requiereModulo }]) => requiereModulo === null || held.has(requiereModulo),
    ),
  )
}
