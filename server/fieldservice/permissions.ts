/** Who may do what in field service. */
export const MAY = {
  seeDashboard: 'ver coordinador field service',
  /** Follows all of them; coordinators do. */
  seeTickets: 'ver tickets field service',
  editTickets: 'editar tickets field service',
  /** Works on what is their own; technicians do. It opens all of the pages below. */
  work: 'ver panel técnico field service',
  seeDay: 'ver jornada field service',
  planRoutes: 'ver rutas field service',
  seeHistory: 'ver historial field service',
  /** What technicians spent. */
  seeReports: 'ver rendiciones field service',
  seeMap: 'ver mapa field service',
  /** Where technicians have been. */
  seeTrails: 'ver recorridos field service',
  configureTracking: 'configurar gps field service',
  seeCoverage: 'ver cobertura field service',
  seeZones: 'ver zonas field service',
  seeSettings: 'ver configuración field service',
  editSettings: 'editar configuración field service',
  /** The documents that customers sign. */
  designOrders: 'crear plantillas ot field service',
  /** The lists behind a ticket: whoever sees them changes them. */
  seeServices: 'ver servicios field service',
  seeCategories: 'ver categorías field service',
  seeEquipment: 'ver tipos de equipo field service',
  seeFields: 'ver campos field service',
  /** Clients and their sites: whoever sees them changes them. */
  seeClients: 'ver clientes field service',
  seeSites: 'ver puntos de servicio field service',
  /** Who signs in to the customers' portal, and with which password. */
  seePortalUsers: 'ver usuarios portal field service',
  seeRates: 'ver tarifas field service',
  editRates: 'configurar tarifas field service',
  /** Equipment, its places and movements. */
  seeInventory: 'ver inventario field service',
  editInventory: 'gestionar inventario field service',
} as const

/** Whoever moves equipment has to find it first. */
export const READS_INVENTORY = [MAY.seeInventory, MAY.editInventory]
