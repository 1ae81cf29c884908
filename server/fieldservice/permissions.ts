/** Coordinators read tickets, and change them. */
export const FOLLOWS = 'ver tickets field service'
export const EDITS = 'editar tickets field service'
/** Technicians work on their own. */
export const WORKS = 'ver panel técnico field service'
