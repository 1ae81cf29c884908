/** Who may do what at the support desk. What customers may do in the portal, their portal roles say. */
export const MAY = {
  seeTickets: 'ver soporte tickets',
  /** Opens a ticket that a link leads to. */
  seeTicket: 'ver soporte ticket detalle',
  editTickets: 'editar soporte tickets',
  removeTickets: 'eliminar soporte tickets',
  seeActions: 'ver soporte acciones',
  seeRatings: 'ver soporte calificaciones',
  seeCategories: 'ver soporte categorías',
  configure: 'ver soporte configuración',
  /** Customers' accounts too. */
  writePortalRoles: 'ver soporte roles portal',
} as const
