/** Who may do what in sales. Whoever sees a kind of record changes it too, patients’ excepted. */
export const MAY = {
  seeDashboard: 'ver crm dashboard',
  seeCompanies: 'ver crm empresas',
  seeContacts: 'ver crm contactos',
  seeDeals: 'ver crm negocios',
  seeProposals: 'ver crm propuestas',
  seeAgenda: 'ver crm agenda',
  seeStages: 'ver crm etapas',
  seeCurrencies: 'ver crm monedas',
  /** The lists behind selects, and fields of its own. */
  configure: 'configurar crm',
  /** Finds new companies and people in a directory, and takes them over. */
  search: 'ver crm búsqueda',
  /** Fills in what the directory knows of a record. */
  enrich: 'ver crm enriquecimiento',
  seeAlerts: 'ver crm alertas',
  /** Merges them too. */
  seeDuplicates: 'ver crm duplicados',
  seeFigures: 'ver crm métricas',
  seePatients: 'ver historia clinica',
  createPatients: 'crear historia clinica',
  editPatients: 'editar historia clinica',
  removePatients: 'eliminar historia clinica',
} as const
