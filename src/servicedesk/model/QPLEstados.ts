/*
 * Holds the wording, tone and icon of the states an incident, its closing and its field visit can
 * have, and looks them up for display. Short rows are expanded into full entries once, when the
 * module loads, with the badge classes taken from TONES. The lookup functions at the end search
 * these catalogues by id. They give some text and some badge for an empty or unknown id too, so
 * callers needn't check first.
 */
import { TONES, type ToneName } from './tones'

export type EstadoEntry = {
  id: string
  label: string
  /** The classes of the entry's tone. */
  badge: string
  /**
   * The name of the tone from which the badge classes were taken.
   */
  badgeVariant: ToneName
  badgeNoTheme: string
  icon: string
  description: string
}
/**
 * Adds whether this result closes the ticket.
 */
export type CloseResult = EstadoEntry & { cierraTicket: boolean }
/**
 * Says in addition whether the state is the incident's own or that of its task, and goes without
 * badgeNoTheme.
 */
type EstadoTerreno = Omit<EstadoEntry, 'badgeNoTheme'> & { group: 'incidente' | 'tarea' }

/**
 * The order matters, since entry takes the row apart by position.
 */
type Words = [label: string, tone: ToneName, icon: string, description: string]

/**
 * Spreading the tone supplies badge and badgeNoTheme, which is why the rows don't list them.
 */
const entry = (id: string, [label, badgeVariant, icon, description]: Words): EstadoEntry => ({
  id,
  label,
  ...TONES[badgeVariant],
  badgeVariant,
  icon,
  description,
})

/**
 * Keeps the literal ids in the type, so a misspelt state read from a catalogue fails to compile.
 * Object.fromEntries loses them, hence the cast.
 */
function catalogue<Id extends string>(words: Record<Id, Words>): Record<Id, EstadoEntry> {
  const entries = Object.entries<Words>(words).map(([id, row]) => [id, entry(id, row)])
  return Object.fromEntries(entries) as Record<Id, EstadoEntry>
}

export const estadosIncidente = catalogue({
  abierto: ['Abierto', 'info', '📂', 'Recién ingresado, sin gestión'],
  en_proceso: ['En Proceso', 'info', '⚙️', 'Un agente lo está gestionando'],
  coordinado: ['Coordinado', 'indigo', '📅', 'Visita acordada con el comercio'],
  pendiente_llamada: ['Pendiente Llamada', 'warning', '📞', 'Hay que volver a llamar'],
  buscando_datos: ['Buscando Datos', 'warning', '🔎', 'Faltan datos de contacto'],
  asignado_proveedor: ['Asignado Proveedor', 'purple', '🤝', 'Lo atiende un proveedor'],
  enviado_a_qpl: ['Enviado a QPL', 'cyan', '📤', 'Informado a Pavrel'],
  escalado_qpl: ['Escalado QPL', 'purple', '⬆️', 'Pavrel tiene que decidir'],
  pendiente_cliente: ['Pendiente Cliente', 'warning', '⏳', 'El comercio tiene que responder'],
  equipo_retirado_qpl: ['Equipo Retirado QPL', 'success', '🚚', 'Pavrel ya retiró el equipo'],
  equipo_retirado_call: ['Equipo Retirado Call', 'success', '📦', 'Retiro gestionado por teléfono'],
  irrecuperable: ['Irrecuperable', 'error', '💔', 'El equipo no se puede recuperar'],
  cerrado: ['Cerrado', 'success', '✅', 'Sin gestión pendiente'],
})

export const resultadosCierre: Record<string, CloseResult> = closeResults({
  exitoso: ['Exitoso', 'success', '✅', 'Cliente confirmó retiro del equipo'],
  sin_exito: ['Sin Éxito', 'error', '❌', 'No se logró contactar/cerrar'],
  equipo_retirado_qpl: ['Equipo Retirado QPL', 'error', '🚚', 'Pavrel retiró el equipo'],
  equipo_retirado_call: ['Equipo Retirado Call', 'success', '📞', 'Call center gestionó retiro'],
  irrecuperable: ['Irrecuperable', 'error', '💔', 'Equipo no se puede recuperar'],
  equipo_perdido_robado: ['Equipo Perdido/Robado', 'violet', '🚨', 'Equipo fue perdido o robado'],
  incomunicable: ['Incomunicable', 'error', '📵', 'No hay contacto ni datos validados'],
  no_recibio_equipo: ['No Recibió Equipo', 'rose', '📦', 'El cliente no recibió el equipo'],
  terreno_con_exito: ['Terreno Con Éxito', 'emerald', '🏠', 'Técnico de terreno cerró exitosamente'],
  terreno_sin_exito: ['Terreno Sin Éxito', 'rose', '🏚️', 'Técnico de terreno cerró sin éxito'],
  escalado_qpl: ['Escalado QPL', 'purple', '⬆️', 'Requiere atención de Pavrel (no cierra)'],
  mantener_equipo: ['Mantener Equipo', 'amber', '🛡️', 'Cliente mantiene el equipo (no cierra)'],
})

/**
 * Has to be a function declaration: resultadosCierre calls it further up while the module loads,
 * where a const would not be initialised yet.
 */
function closeResults(words: Record<string, Words>): Record<string, CloseResult> {
  // Results close the ticket unless they are named here, so a new one that leaves it open must be
  // added to this list as well as to the rows.
  const leavesOpen = ['escalado_qpl', 'mantener_equipo']
  const entries = Object.entries(words).map(([id, row]) => [
    id,
    { ...entry(id, row), cierraTicket: !leavesOpen.includes(id) },
  ])
  return Object.fromEntries(entries)
}

/** By which incidents are filtered for their field visit: its own states, then those of its task. */
export const estadosTerreno: Record<string, EstadoTerreno> = {
  ...fieldStates('incidente', {
    terreno_coordinado: ['Coordinado', 'indigo', '📅', 'Visita de técnico coordinada'],
    bot_coordinado: ['BOT Coordinado', 'violet', '🤖', 'Coordinado automáticamente por el BOT'],
    terreno_con_exito: ['Con Éxito', 'emerald', '✅', 'Técnico cerró exitosamente'],
    terreno_sin_exito: ['Sin Éxito', 'rose', '❌', 'Técnico cerró sin éxito'],
  }),
  ...fieldStates('tarea', {
    asignado: ['Tarea Asignada', 'info', '👤', 'Tarea asignada a técnico'],
    en_ruta: ['Tarea En Ruta', 'warning', '🚗', 'Técnico en camino'],
    en_sitio: ['Tarea En Sitio', 'purple', '📍', 'Técnico trabajando en sitio'],
    finalizado: ['Tarea Finalizada', 'success', '✔️', 'Tarea completada'],
    sin_exito: ['Tarea Sin Éxito', 'error', '❌', 'Tarea cerrada sin éxito'],
    en_espera: ['Tarea En Espera', 'orange', '⏸️', 'Técnico debe volver'],
  }),
}

function fieldStates(
  group: EstadoTerreno['group'],
  words: Record<string, Words>,
): Record<string, EstadoTerreno> {
  const entries = Object.entries(words).map(([id, row]) => {
    // Takes badgeNoTheme out and keeps the rest; the group is then added to each state.
    const { badgeNoTheme: _, ...state } = entry(id, row)
    return [id, { ...state, group }]
  })
  return Object.fromEntries(entries)
}

/** How far the technician's visit has come. */
export const estadosTecnico = catalogue({
  pendiente_asignacion: ['Pendiente', 'muted', '🕓', 'Sin técnico'],
  asignado: ['Asignado', 'info', '👤', 'El técnico aún no sale'],
  en_ruta: ['En Ruta', 'info', '🚗', 'Camino al comercio'],
  en_sitio: ['En Sitio', 'accent', '📍', 'En el comercio'],
  diagnostico: ['Diagnóstico', 'warning', '🔍', 'Revisando el equipo'],
  reparacion: ['Reparación', 'warning', '🔧', 'Reparando el equipo'],
  en_espera: ['En Espera', 'warning', '⏳', 'Hay que volver'],
  finalizado: ['Finalizado', 'success', '✅', 'Visita cerrada'],
  cancelado: ['Cancelado', 'error', '🚫', 'Visita anulada'],
})

type Id = string | null | undefined
type Catalogue = Record<string, EstadoEntry>

/**
 * The first catalogue that has the id wins. Object.hasOwn keeps an id such as "constructor" from
 * matching what every object inherits.
 */
const find = (id: string, catalogues: Catalogue[]) =>
  catalogues.find(entries => Object.hasOwn(entries, id))?.[id]

/**
 * The order decides for ids that occur twice: equipo_retirado_qpl is found among the incident
 * states with the tone success, before the closing result with the tone error.
 */
const everywhere = [estadosIncidente, resultadosCierre, estadosTecnico]

/**
 * An id that no catalogue has is made readable instead of being hidden: "visita_doble" becomes
 * "Visita Doble".
 */
export function getEstadoLabel(id: Id): string {
  return id ? (find(id, everywhere)?.label ?? capitalise(id)) : 'Sin Estado'
}

/**
 * Empty and unknown ids share the muted badge.
 */
export function getEstadoBadgeClass(id: Id): string {
  return (id && find(id, everywhere)?.badge) || TONES.muted.badge
}

/**
 * Looks among the visit states alone, so an incident state isn't recognised here. No id at all
 * means that nobody is assigned.
 */
export function getEstadoTecnicoLabel(id: Id): string {
  return id ? (find(id, [estadosTecnico])?.label ?? capitalise(id)) : 'Sin Asignar'
}

/**
 * With the visit states alone, "cerrado" gets the muted badge here but the success one from
 * getEstadoBadgeClass.
 */
export function getEstadoTecnicoBadge(id: Id): string {
  return (id && find(id, [estadosTecnico])?.badge) || TONES.muted.badge
}

/**
 * Other results of a closed incident are shown as plain "Cerrado".
 */
const CLOSED_LABELS = new Map([
  ['exitoso', 'Cerrado - Con Éxito'],
  ['sin_exito', 'Cerrado - Sin Éxito'],
])

/**
 * The result matters only once the incident is closed: "cerrado" with "sin_exito" gives "Cerrado -
 * Sin Éxito", while "en_proceso" with the same result stays "En Proceso". A closed incident
 * without a result takes its label from the catalogue.
 */
export function getEstadoCierreLabel(estado: Id, resultado?: Id): string {
  if (!estado) return 'DESCONOCIDO'
  if (estado === 'cerrado' && resultado) return CLOSED_LABELS.get(resultado) ?? 'Cerrado'
  return getEstadoLabel(estado)
}

/**
 * Underscores go first, because a regular expression counts them as part of a word: otherwise
 * "en_ruta" would get only its first capital.
 */
const capitalise = (id: string) =>
  id.replaceAll('_', ' ').replace(/\b\w/g, character => character.toUpperCase())
