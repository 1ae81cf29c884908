type Text = string | null | undefined

/** The parts of the customers' portal; roles say who sees which. */
export const SECTIONS = [
  { key: 'dashboard', label: 'Inicio', icon: 'layout-dashboard' },
  { key: 'tickets', label: 'Mis Tickets', icon: 'ticket' },
  { key: 'chat', label: 'Chat', icon: 'message-square' },
  { key: 'mis-facturas', label: 'Mis Facturas', icon: 'file-text' },
  { key: 'mis-cotizaciones', label: 'Cotizaciones', icon: 'file-text' },
  { key: 'mis-propuestas', label: 'Propuestas', icon: 'file-text' },
  { key: 'mi-empresa', label: 'Mi Empresa', icon: 'layout-dashboard' },
  { key: 'mis-proyectos', label: 'Mis Proyectos', icon: 'layout-dashboard' },
  { key: 'admin-usuarios', label: 'Usuarios', icon: 'shield' },
  { key: 'admin-roles', label: 'Roles', icon: 'shield' },
] as const
export type SectionKey = (typeof SECTIONS)[number]['key']

/** What every page of the portal knows of the customer who reads it. */
export type SupportPortalCurrentUser = {
  id?: number
  id_empresa?: number | null
  nombre?: Text
  apellido?: Text
  nombre_completo?: Text
  email?: Text
  telefono?: Text
  cargo?: Text
  empresa?: Text
  empresa_nombre?: Text
  empresa_logo?: Text
  rol_portal?: Text
  /** Missing: everything. */
  items_permitidos?: string[] | null
}

export type SupportPortalRole = {
  id: number
  nombre: string
  descripcion?: Text
  /** Made with the portal: it can't be deleted. */
  es_sistema: boolean
  /** For customers without a role of their own. */
  es_default: boolean
  usuarios_count?: number
  items_permitidos: string[]
}
