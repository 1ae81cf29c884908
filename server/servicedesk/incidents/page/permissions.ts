/**
 * Names the permissions for seeing incidents and for editing them.
 */
export const SEE = 'ver incidentes'
export const EDIT = 'editar incidentes'
