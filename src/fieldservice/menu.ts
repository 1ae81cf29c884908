/*
 * Lists the menu entries of field service and hands them to defineMenu, keyed by strings such as
 * 'ver tarifas field service'. Small helpers turn a short tuple into a full entry by adding the
 * group, the subgroup and the route pattern. They read the tuple's last item in two ways:
 * coordinating, tracking and working take a full route name, while serving and configuring take
 * just the part after "fieldservice.". An item moved from one helper to another therefore needs
 * its last part rewritten.
 */
import {
  ArrowLeftRight,
  BadgeDollarSign,
  Briefcase,
  Building2,
  CalendarCheck,
  ClipboardList,
  FolderTree,
  Gauge,
  History,
  type LucideIcon,
  Map as MapIcon,
  MapPinned,
  Navigation,
  Package,
  Radar,
  Receipt,
  Route,
  Satellite,
  Settings2,
  Store,
  TextCursorInput,
  UserRound,
  UsersRound,
  Wrench,
} from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

/**
 * The last item is a plain string to the type checker, so a full route name given to serving or
 * configuring compiles, yet yields a pattern with "fieldservice." in it twice.
 */
type Entry = [label: string, subtitle: string, icon: LucideIcon, route: string]

/**
 * The default pattern is built from the tuple's own route name, which works because parameters are
 * filled from left to right: 'fieldservice.rendiciones.index' becomes
 * 'fieldservice.rendiciones.index*'. Tickets passes its own pattern, since closing a ticket has a
 * route that doesn't begin with the name of the list.
 */
const coordinating = ([label, subtitle, icon, routeName]: Entry, routePattern = `${routeName}*`) =>
  ({
    label,
    subtitle,
    icon,
    routeName,
    routePattern,
    group: 'fieldservice',
    subgroup: 'coordinador_fs',
  }) as const
/**
 * Sets no routeName, just a pattern: 'tarifas' becomes 'fieldservice.tarifas.*'. The dot before
 * the star keeps out names that merely begin alike. The subgroup is a parameter because these
 * entries are spread over several.
 */
const serving = (
  [label, subtitle, icon, name]: Entry,
  subgroup: 'puntos_servicio_fs' | 'portal_fs' | 'inventario_fs' | 'configuracion_fs',
) =>
  ({
    label,
    subtitle,
    icon,
    routePattern: `fieldservice.${name}.*`,
    group: 'fieldservice',
    subgroup,
  }) as const
/**
 * Gives the same shape as serving, with the subgroup fixed. Tarifas stands in this subgroup too,
 * but gets there through serving.
 */
const configuring = ([label, subtitle, icon, name]: Entry) =>
  ({
    label,
    subtitle,
    icon,
    routePattern: `fieldservice.${name}.*`,
    group: 'fieldservice',
    subgroup: 'configuracion_fs',
  }) as const
/**
 * Like coordinating without a pattern of its own: 'fieldservice.mapa' becomes
 * 'fieldservice.mapa*', with no dot before the star, so the name itself fits as well as longer
 * ones.
 */
const tracking = ([label, subtitle, icon, routeName]: Entry) =>
  ({
    label,
    subtitle,
    icon,
    routeName,
    routePattern: `${routeName}*`,
    group: 'fieldservice',
    subgroup: 'gps_fs',
  }) as const
/**
 * These entries go into the group 'mipanel', not 'fieldservice', although their routes begin with
 * "fieldservice.". Mis Tickets names three exact routes joined by "|", because viewing and closing
 * a ticket share no longer prefix with its list.
 */
const working = ([label, subtitle, icon, routeName]: Entry, routePattern = `${routeName}*`) =>
  ({ label, subtitle, icon, routeName, routePattern, group: 'mipanel', subgroup: 'mi_terreno' }) as const

/**
 * Inventario spreads the result of serving first and then overrides it, so the order of those
 * properties matters. Its own pattern lists four parts of the inventory one by one; the default
 * 'fieldservice.inventario.*' would also take in the movements, which have an entry of their own.
 */
export default defineMenu({
  'ver coordinador field service': coordinating([
    'Panel del Coordinador',
    'Lo que espera y lo que vence',
    Gauge,
    'fieldservice.coordinador.dashboard',
  ]),
  'ver tickets field service': coordinating(
    ['Tickets', 'Trabajos por despachar y en curso', ClipboardList, 'fieldservice.coordinador.tickets'],
    'fieldservice.coordinador.tickets*|fieldservice.coordinador.cerrar-ticket',
  ),
  'ver rendiciones field service': coordinating([
    'Rendiciones de Terreno',
    'Gastos de viaje por aprobar y pagar',
    Receipt,
    'fieldservice.rendiciones.index',
  ]),
  'ver panel técnico field service': working(
    ['Mis Tickets', 'Los que te asignaron', Briefcase, 'fieldservice.tecnico.mis-incidentes'],
    'fieldservice.tecnico.mis-incidentes|fieldservice.tecnico.ver-ticket|fieldservice.tecnico.cerrar-ticket',
  ),
  'ver jornada field service': working([
    'Mi Jornada',
    'El orden del día',
    CalendarCheck,
    'fieldservice.tecnico.mi-jornada',
  ]),
  'ver rutas field service': working([
    'Optimizar Rutas',
    'El mejor camino por tus visitas',
    Route,
    'fieldservice.tecnico.optimizar-rutas',
  ]),
  'ver historial field service': working([
    'Historial',
    'Trabajos terminados',
    History,
    'fieldservice.tecnico.historial',
  ]),
  'ver configuración field service': configuring([
    'Servicios y Formularios',
    'Tipos de ticket, campos y órdenes',
    Settings2,
    'configuracion',
  ]),
  'ver categorías field service': configuring([
    'Categorías de Servicio',
    'Cómo se ordenan los servicios',
    FolderTree,
    'categorias',
  ]),
  'ver servicios field service': configuring(['Servicios', 'Lo que se ofrece', Wrench, 'servicios']),
  'ver tipos de equipo field service': configuring([
    'Tipos de Equipo',
    'Lo que se instala y repara',
    Radar,
    'tipos-equipo',
  ]),
  'ver campos field service': configuring([
    'Campos Dinámicos',
    'Preguntas de cada tipo de ticket',
    TextCursorInput,
    'campos-dinamicos',
  ]),
  'ver zonas field service': configuring([
    'Zonas de Proximidad',
    'Distancias y recargos',
    Navigation,
    'zonas',
  ]),
  'ver cobertura field service': configuring([
    'Cobertura de Técnicos',
    'Quién atiende qué comunas',
    UsersRound,
    'cobertura-tecnicos',
  ]),
  'ver mapa field service': tracking([
    'Mapa en Vivo',
    'Técnicos y trabajos de hoy',
    MapIcon,
    'fieldservice.mapa',
  ]),
  'ver recorridos field service': tracking([
    'Recorridos',
    'Por dónde anduvo cada técnico',
    MapPinned,
    'fieldservice.gps.recorridos',
  ]),
  'configurar gps field service': tracking([
    'Configuración GPS',
    'A quién se sigue, y cuándo',
    Satellite,
    'fieldservice.gps.configuracion',
  ]),
  'ver clientes field service': serving(
    ['Clientes', 'Para quién se trabaja', Building2, 'clientes'],
    'puntos_servicio_fs',
  ),
  'ver puntos de servicio field service': serving(
    ['Puntos de Servicio', 'Locales, horarios y contactos', Store, 'puntos-servicio'],
    'puntos_servicio_fs',
  ),
  'ver usuarios portal field service': serving(
    ['Usuarios del Portal', 'Quién entra por cada local', UserRound, 'usuarios-portal'],
    'portal_fs',
  ),
  'ver tarifas field service': serving(
    ['Tarifas', 'Precios por región y zona', BadgeDollarSign, 'tarifas'],
    'configuracion_fs',
  ),
  'ver inventario field service': {
    ...serving(['Inventario', 'Equipos, dónde están y cómo', Package, 'inventario'], 'inventario_fs'),
    routeName: 'fieldservice.inventario.dashboard',
    routePattern: ['dashboard', 'equipos.*', 'ubicaciones.*', 'campos-custom.*']
      .map(name => `fieldservice.inventario.${name}`)
      .join('|'),
  },
  // For those who write them, all day long.
  'gestionar inventario field service': serving(
    ['Movimientos de Equipos', 'Ingresos, egresos y traslados', ArrowLeftRight, 'inventario.movimientos'],
    'inventario_fs',
  ),
})
