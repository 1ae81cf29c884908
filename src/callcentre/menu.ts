/*
 * Builds the call centre's part of the menu as one object handed to `defineMenu`. Most entries
 * come whole from `entry`, which puts them in the same group and derives the pattern of their
 * routes from a short name; the dashboard adds to that and overrides it.
 */
import {
  AudioLines,
  Bot,
  ChartNoAxesColumn,
  Clock,
  Contact,
  History,
  LayoutDashboard,
  ListOrdered,
  type LucideIcon,
  Megaphone,
  MessageSquareText,
  MessagesSquare,
  PlugZap,
  Tags,
  Users,
  Voicemail,
  Workflow,
} from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

/**
 * A closed list, so that a misspelt subgroup fails to compile.
 */
type Subgroup = 'monitoreo_xcally' | 'comunicacion_xcally' | 'reportes_xcally' | 'config_xcally'

/**
 * `route` is just the middle of the name: 'colas' becomes `admin.central.colas.*`. Without `as
 * const`, `group` would widen from 'central' to any string.
 */
const entry = (label: string, subtitle: string, icon: LucideIcon, subgroup: Subgroup, route: string) =>
  ({ label, subtitle, icon, group: 'central', subgroup, routePattern: `admin.central.${route}.*` }) as const

/**
 * The dashboard's own `routePattern` must come after the spread, or `admin.central.dashboard.*`
 * from `entry` would win over the exact name. It is also the one entry here that sets a
 * `routeName`.
 */
export default defineMenu({
  'ver central dashboard': {
    ...entry('Dashboard', 'La central en tiempo real', LayoutDashboard, 'monitoreo_xcally', 'dashboard'),
    routeName: 'admin.central.dashboard',
    routePattern: 'admin.central.dashboard',
  },
  'ver central colas': entry('Colas de Voz', 'Quién espera', ListOrdered, 'monitoreo_xcally', 'colas'),
  'ver central agentes': entry('Agentes', 'Usuarios y extensiones', Contact, 'monitoreo_xcally', 'agentes'),
  'ver central campanas': entry(
    'Campañas',
    'Llamadas salientes',
    Megaphone,
    'comunicacion_xcally',
    'campanas',
  ),
  'ver central chat': entry(
    'Live Chat',
    'Chat de los sitios web',
    MessagesSquare,
    'comunicacion_xcally',
    'chat',
  ),
  'ver central sms': entry('SMS', 'Cuentas y mensajes', MessageSquareText, 'comunicacion_xcally', 'sms'),
  'ver central voicemail': entry(
    'Buzón de Voz',
    'Mensajes de quienes llamaron',
    Voicemail,
    'comunicacion_xcally',
    'voicemail',
  ),
  'ver central cdr': entry('Historial de Llamadas', 'Todas las llamadas', History, 'reportes_xcally', 'cdr'),
  'ver central recordings': entry(
    'Grabaciones',
    'Escuchar y descargar',
    AudioLines,
    'reportes_xcally',
    'recordings',
  ),
  'ver central analytics': entry(
    'Reportes',
    'Llamadas, colas y agentes',
    ChartNoAxesColumn,
    'reportes_xcally',
    'analytics',
  ),
  'ver central config': entry('Conexión', 'Servidor y clave', PlugZap, 'config_xcally', 'config'),
  'ver central teams': entry('Equipos', 'Grupos de agentes', Users, 'config_xcally', 'teams'),
  'ver central tags': entry('Tags y Disposiciones', 'Clasificar llamadas', Tags, 'config_xcally', 'tags'),
  'ver central schedules': entry(
    'Horarios e Intervalos',
    'Cuándo se atiende',
    Clock,
    'config_xcally',
    'schedules',
  ),
  'ver central assistants': entry('Asistentes IA', 'Crear y probar', Bot, 'config_xcally', 'assistants'),
  'ver central automations': entry(
    'Automatizaciones',
    'Lo que ocurre solo',
    Workflow,
    'config_xcally',
    'automations',
  ),
})
