/** Who may do what with projects. Members and guests of a project need none of these: `access.ts` knows them. */
export const MAY = {
  /** Every project of the company, reading only. */
  see: 'ver proyectos',
  create: 'crear proyectos',
  /** Everything within every project. */
  edit: 'editar proyectos',
  remove: 'eliminar proyectos',
  configure: 'configurar proyectos',
  seeDashboard: 'ver dashboard proyectos',
  calculate: 'ver calculadora proyectos',
  seeWhiteboards: 'ver pizarrones',
} as const
