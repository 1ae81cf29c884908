/** Who may do what in human resources. Each menu entry opens with its own; writing takes more. */
export const MAY = {
  /** The portal of all who work here. */
  seePortal: 'ver rrhh',
  seeNews: 'ver noticias rrhh',
  writeNews: 'gestionar noticias rrhh',
  seeEvents: 'ver eventos rrhh',
  seeDocuments: 'ver documentos rrhh',
  writeDocuments: 'gestionar documentos rrhh',
  seeCourses: 'ver cursos rrhh',
  writeCourses: 'gestionar cursos rrhh',
  seeAgreements: 'ver convenios rrhh',
  writeAgreements: 'gestionar convenios rrhh',
  seeLinks: 'ver links rrhh',
  writeLinks: 'gestionar links rrhh',

  seeEmployees: 'ver colaboradores',
  editEmployees: 'editar colaboradores',
  editPension: 'editar previsión de colaboradores',
  editPay: 'editar sueldos de colaboradores',
  configure: 'configurar rrhh',
  makeCards: 'generar credenciales',
  calculatePay: 'calcular sueldos',
  seePanel: 'ver panel rrhh',
  payTechnicians: 'ver facturación de técnicos',
  /** Hands in one's own receipts, nobody else's. */
  seeOwnReceipts: 'ver mi facturación',

  /** One's own clock and days. */
  clockIn: 'ver mi asistencia',
  manageAttendance: 'gestionar asistencia rrhh',
  exportAttendance: 'exportar asistencia rrhh',
  configureAttendance: 'configurar asistencia rrhh',
} as const
