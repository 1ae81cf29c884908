/*
 * Declares the CRM's entries in the navigation, keyed by the permission that goes with each. Two
 * small builders fill in what most entries share, and the rest are written out because their route
 * names follow another scheme.
 */
import {
  BellRing,
  Building2,
  CalendarDays,
  ChartNoAxesColumn,
  Coins,
  Contact,
  FileSignature,
  Handshake,
  LayoutDashboard,
  type LucideIcon,
  Milestone,
  ScanSearch,
  Sparkles,
  Users,
} from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

/**
 * The last argument is the route family, not the label: `deals` for "Negocios" gives
 * `crm.deals.*`.
 */
const entry = (label: string, subtitle: string, icon: LucideIcon, route: string) =>
  ({ label, subtitle, icon, group: 'crm', routePattern: `crm.${route}.*` }) as const
/**
 * Like `entry`, but for routes one level deeper and with a subgroup: `alertas` gives
 * `crm.herramientas.alertas.*`.
 */
const tool = (label: string, subtitle: string, icon: LucideIcon, route: string) =>
  ({
    label,
    subtitle,
    icon,
    group: 'crm',
    subgroup: 'herramientas_crm',
    routePattern: `crm.herramientas.${route}.*`,
  }) as const

/**
 * The keys must match the permission strings used elsewhere, accents included. Where an entry is
 * spread, its own `routePattern` has to come after the spread to win: the dashboard is the single
 * route `crm.dashboard`, and contacts also cover the clinical history, with `|` between the two
 * patterns.
 */
export default defineMenu({
  'ver crm dashboard': {
    ...entry('Dashboard', 'Cómo va el mes', LayoutDashboard, 'dashboard'),
    routeName: 'crm.dashboard',
    routePattern: 'crm.dashboard',
  },
  'ver crm contactos': {
    ...entry('Contactos', 'Personas y su etapa', Contact, 'contactos'),
    routePattern: 'crm.contactos.*|crm.historia-clinica.*',
  },
  'ver crm empresas': entry('Empresas', 'Clientes y prospectos', Building2, 'empresas'),
  'ver crm negocios': entry('Negocios', 'Oportunidades de venta', Handshake, 'deals'),
  'ver crm propuestas': entry('Propuestas', 'Ofertas a clientes', FileSignature, 'propuestas'),
  'ver crm agenda': entry('Agenda', 'Tareas y reuniones', CalendarDays, 'agenda'),
  'ver crm etapas': entry('Etapas', 'El camino de una venta', Milestone, 'etapas'),
  'ver crm monedas': entry('Monedas', 'Para precios y ofertas', Coins, 'monedas'),
  'ver crm alertas': tool('Alertas', 'Lo que se está enfriando', BellRing, 'alertas'),
  'ver crm duplicados': tool('Duplicados', 'Registros repetidos', Users, 'duplicados'),
  'ver crm métricas': tool('Métricas', 'Conversión y pronóstico', ChartNoAxesColumn, 'metricas'),
  'ver crm búsqueda': {
    label: 'Buscar Prospectos',
    subtitle: 'Personas y organizaciones',
    icon: ScanSearch,
    group: 'crm',
    subgroup: 'apollo',
    routePattern: 'crm.apollo.search.*',
  },
  'ver crm enriquecimiento': {
    label: 'Enriquecimiento',
    subtitle: 'Datos que faltan',
    icon: Sparkles,
    group: 'crm',
    subgroup: 'apollo',
    routePattern: 'crm.apollo.enrichment.*',
  },
})
