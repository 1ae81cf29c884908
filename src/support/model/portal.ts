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
