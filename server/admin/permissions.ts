/** Who may do what in the administration. The log, the console and what all companies read need a super-administrator. */
export const MAY = {
  seeSettings: 'ver configuraciones',
  configureCompany: 'gestionar configuraciones empresa',
  /** Counts in the platform's own company alone, whose settings are those of everybody. */
  configureAll: 'gestionar configuraciones globales',
  configureNotices: 'gestionar notificaciones',
  linkRepositories: 'gestionar repositorios',
  /** And changes the ones that they uploaded themselves. */
  seeDocuments: 'ver digitalizacion',
  /** Changes and deletes everybody's. */
  keepDocuments: 'gestionar digitalizacion',
  readWiki: 'ver wiki',
  readGuide: 'ver documentacion',
} as const
