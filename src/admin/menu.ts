/*
 * Declares the menu entries of the administration area and of a few company-wide pages, and
 * exports them through defineMenu. An entry carries its texts and icon, the group it is listed
 * under, and a pattern for the routes that belong to it.
 */
import { BellRing, BookOpen, GitBranch, LibraryBig, PlugZap, ScanText } from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

/**
 * Each key must stay unique, since a repeated one would replace the earlier entry. The subgroup is
 * optional: Documentos sits directly in its group. The patterns end in a wildcard, covering a
 * whole family of route names rather than one page.
 */
export default defineMenu({
  'ver configuraciones': {
    label: 'Configuraciones',
    subtitle: 'Servicios conectados de la empresa',
    icon: PlugZap,
    group: 'admin',
    subgroup: 'configuracion_admin',
    routePattern: 'admin.configuraciones.*',
  },
  'gestionar notificaciones': {
    label: 'Notificaciones',
    subtitle: 'Categorías, textos y reglas',
    icon: BellRing,
    group: 'admin',
    subgroup: 'configuracion_admin',
    routePattern: 'admin.notificaciones.*',
  },
  'gestionar repositorios': {
    label: 'Repositorios',
    subtitle: 'GitHub y los hitos de proyectos',
    icon: GitBranch,
    group: 'admin',
    subgroup: 'configuracion_admin',
    routePattern: 'admin.github-integraciones.*',
  },
  'ver digitalizacion': {
    label: 'Documentos',
    subtitle: 'Archivos y su texto',
    icon: ScanText,
    group: 'digitalizacion',
    routePattern: 'digitalizacion.*',
  },
  'ver wiki': {
    label: 'Wiki',
    subtitle: 'Artículos y novedades',
    icon: LibraryBig,
    group: 'mipanel',
    subgroup: 'mi_empresa',
    routePattern: 'wiki.*',
  },
  'ver documentacion': {
    label: 'Documentación',
    subtitle: 'Guía del sistema',
    icon: BookOpen,
    group: 'mipanel',
    subgroup: 'mi_empresa',
    routePattern: 'documentacion.*',
  },
})
