/** Follows the technicians' tasks, gives them to somebody and calls them off. */
export const SEE = 'qpl.tareas.ver'
/** Makes field work out of an incident. */
export const CREATE = 'qpl.tareas.crear'
/** Corrects the serials and photos of a task. */
export const EDIT_EQUIPMENT = 'qpl.tareas.editar_equipos'
