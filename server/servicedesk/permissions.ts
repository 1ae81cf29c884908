/** Who may do what at the service desk. */
export const MAY = {
  /** Follows all of them; agents do. */
  seeIncidents: 'ver incidentes',
  createIncidents: 'crear incidentes',
  editIncidents: 'editar incidentes',
  removeIncidents: 'eliminar incidentes',
  seeMerchants: 'ver comercios',
  /** The people at the merchants. */
  seePeople: 'ver contactos de comercios',
  importMerchants: 'importar comercios',
  importPeople: 'importar contactos de comercios',
  /** The terminals on their way back. */
  seeInventory: 'ver inventario qpl',
  /** Changes the state of terminals. */
  editInventory: 'editar inventario qpl',
  /** The terminals that stand at merchants. */
  seeSerials: 'ver series qpl',
  editSerials: 'editar series qpl',
  /** What visits earn and cost; the prices and parameters behind it too. */
  seeFinancials: 'ver dashboard financiero qpl',
  seeFieldFigures: 'ver dashboard terreno qpl',
  seeCallFigures: 'ver dashboard llamadas qpl',
  seeWhatsAppFigures: 'ver dashboard whatsapp qpl',
  /** How soon incidents have to be answered and solved. */
  keepSla: 'ver sla qpl',
  seeBookings: 'ver calendario qpl',
  seePriorities: 'ver prioridades qpl',
  /** Who hears by mail of overdue tickets, and when. */
  keepAlerts: 'ver acciones qpl',
  /** Providers see and answer those of their company, the desk all of them. */
  seeProviderTickets: 'ver tickets proveedor',
  /** Follows the incidents that technicians have. */
  followField: 'ver terreno',
  /** Follows the technicians' tasks, gives them to somebody and calls them off. */
  seeTasks: 'qpl.tareas.ver',
  /** Makes field work out of an incident. */
  createTasks: 'qpl.tareas.crear',
  /** Corrects the serials and photos of a task. */
  editEquipment: 'qpl.tareas.editar_equipos',
  /** Works on what is their own; technicians do. It opens all of the pages below. */
  work: 'ver mi panel',
  seeDay: 'ver mi jornada',
  planRoutes: 'optimizar rutas',
  seeHistory: 'ver mi historial',
  seeOwnReports: 'ver mis rendiciones',
  seeOwnSerials: 'ver mis series',
  /** What technicians spent. */
  seeReports: 'ver rendiciones',
  /** Field service's too. */
  approveReports: 'aprobar rendiciones',
} as const
