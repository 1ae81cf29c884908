/*
 * Declares the support section's menu entries and hands them to `defineMenu`. Each entry is keyed
 * by a permission name and carries its texts, icon, group and routes.
 */
import { ChartNoAxesColumn, History, LifeBuoy, Settings, ShieldCheck, Tags } from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

/**
 * The keys are more than labels: `ver soporte tickets` is the very string the ticket screen checks
 * with `can`, so renaming one means changing the permission everywhere. `routeName` is the page an
 * entry opens, while `routePattern` spans its whole area: `soporte.admin.tickets.*` also fits
 * `soporte.admin.tickets.show`. Icons are passed as components, not as rendered elements.
 */
export default defineMenu({
  'ver soporte tickets': {
    label: 'Tickets de Soporte',
    subtitle: 'Lo que piden los clientes',
    icon: LifeBuoy,
    group: 'soporte',
    routeName: 'soporte.admin.tickets.index',
    routePattern: 'soporte.admin.tickets.*',
  },
  'ver soporte calificaciones': {
    label: 'Calificaciones',
    subtitle: 'Lo que opinan los clientes',
    icon: ChartNoAxesColumn,
    group: 'soporte',
    routeName: 'soporte.admin.calificaciones.index',
    routePattern: 'soporte.admin.calificaciones.*',
  },
  'ver soporte acciones': {
    label: 'Acciones',
    subtitle: 'Quién hizo qué en los tickets',
    icon: History,
    group: 'soporte',
    routeName: 'soporte.admin.acciones-admin.index',
    routePattern: 'soporte.admin.acciones-admin.*',
  },
  'ver soporte categorías': {
    label: 'Categorías',
    subtitle: 'Tipos de problema',
    icon: Tags,
    group: 'soporte',
    routeName: 'soporte.admin.categorias.index',
    routePattern: 'soporte.admin.categorias.*',
  },
  'ver soporte roles portal': {
    label: 'Roles del Portal',
    subtitle: 'Qué ven los clientes',
    icon: ShieldCheck,
    group: 'soporte',
    routeName: 'soporte.admin.roles-portal.index',
    routePattern: 'soporte.admin.roles-portal.*',
  },
  'ver soporte configuración': {
    label: 'Configuración',
    subtitle: 'Numeración y remitente',
    icon: Settings,
    group: 'soporte',
    routeName: 'soporte.admin.configuracion.index',
    routePattern: 'soporte.admin.configuracion.*',
  },
})
