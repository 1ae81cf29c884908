/** Who may do what with the accounts of people and companies. */
export const MAY = {
  seeUsers: 'ver usuarios',
  createUsers: 'crear usuarios',
  editUsers: 'editar usuarios',
  removeUsers: 'eliminar usuarios',
  seeRoles: 'ver roles',
  /** Makes roles, and gives them what its holder has too. */
  writeRoles: 'crear roles',
  seeCompanies: 'ver empresas',
  createCompanies: 'crear empresas',
  /** Its data, look, coverage and modules. */
  editCompanies: 'editar empresas',
  removeCompanies: 'eliminar empresas',
  seeAccessLog: 'ver log accesos',
  seeSessions: 'ver sesiones',
  /** The lists behind many fields: whoever sees them changes them. */
  seeAreas: 'ver areas',
  seePositions: 'ver cargos',
  seeCountries: 'ver paises',
  seeRegions: 'ver regiones',
  seeCities: 'ver ciudades',
  seeCommunes: 'ver comunas',
  /** One's own company's colours and logo. */
  changeLook: 'ver tema',
} as const
