/*
 * Defines the menu entries of human resources, each under the name of a permission. Two small
 * builders make most of them from a subgroup, some words, an icon and the tail of a route name.
 * `list` points to the family's index and matches every route beneath it, whereas `single` uses
 * one name as both route and pattern. The finished table goes through `defineMenu` and is the
 * module's only export.
 */
import {
  BriefcaseBusiness,
  Calculator,
  CalendarCheck,
  CalendarClock,
  CalendarDays,
  CalendarRange,
  Clock,
  FolderOpen,
  Gift,
  GraduationCap,
  House,
  IdCard,
  Link,
  type LucideIcon,
  Newspaper,
  QrCode,
  Receipt,
  ReceiptText,
  Settings,
  Timer,
  Users,
} from 'lucide-react'
import { defineMenu } from '@/shell/navigation/defineMenu'

/**
 * The subgroups that the two builders accept; a misspelt one fails to compile. Entries written out
 * by hand don't pass through this type.
 */
type Subgroup =
  | 'portal'
  | 'colaboradores'
  | 'asistencia_rrhh'
  | 'capacitacion'
  | 'beneficios'
  | 'herramientas_rrhh'
  | 'facturacion_rrhh'

/** An entry that opens the list of a family of routes. */
const list = (subgroup: Subgroup, label: string, subtitle: string, icon: LucideIcon, family: string) =>
  ({
    label,
    subtitle,
    icon,
    group: 'rrhh',
    subgroup,
    routeName: `rrhh.${family}.index`,
    routePattern: `rrhh.${family}.*`,
  }) as const

/** An entry that opens one page. */
const single = (subgroup: Subgroup, label: string, subtitle: string, icon: LucideIcon, name: string) =>
  ({
    label,
    subtitle,
    icon,
    group: 'rrhh',
    subgroup,
    routeName: `rrhh.${name}`,
    routePattern: `rrhh.${name}`,
  }) as const

/**
 * The keys are the strings that `can` is asked about elsewhere, such as 'configurar rrhh', so they
 * have to match letter for letter. As an example, the family 'eventos' gives the route
 * 'rrhh.eventos.index' and the pattern 'rrhh.eventos.*', which also covers 'rrhh.eventos.show'.
 * The two entries in 'mipanel' are written out because the builders fix the group to 'rrhh'. The
 * pattern for 'Mis Boletas' has two halves, since 'rrhh.mi-facturacion.*' requires a further dot
 * and wouldn't cover the page itself.
 */
export default defineMenu({
  'ver rrhh': single('portal', 'Portal del Empleado', 'Lo que pasa en la empresa', House, 'dashboard'),
  'ver noticias rrhh': list('portal', 'Noticias', 'Novedades y comunicados', Newspaper, 'noticias'),
  'ver eventos rrhh': list('portal', 'Eventos', 'Reuniones y actividades', CalendarDays, 'eventos'),
  'ver documentos rrhh': list('portal', 'Documentos', 'Reglamentos y formatos', FolderOpen, 'documentos'),
  'ver colaboradores': list('colaboradores', 'Colaboradores', 'Fichas del personal', Users, 'colaboradores'),
  'configurar rrhh': list('colaboradores', 'Configuración', 'Tablas maestras', Settings, 'configuracion'),
  'ver asistencia rrhh': list(
    'asistencia_rrhh',
    'Asistencia',
    'Marcas de cada día',
    CalendarCheck,
    'asistencia',
  ),
  'ver horarios rrhh': list('asistencia_rrhh', 'Horarios', 'Jornadas de trabajo', Clock, 'horarios'),
  'ver turnos rrhh': list('asistencia_rrhh', 'Turnos', 'Planificación', CalendarRange, 'turnos'),
  'ver horas extra rrhh': list('asistencia_rrhh', 'Horas Extra', 'Solicitudes', Timer, 'horas-extra'),
  'ver puntos qr rrhh': list('asistencia_rrhh', 'Puntos QR', 'Dónde se marca', QrCode, 'qr-ubicaciones'),
  'ver cursos rrhh': list('capacitacion', 'Cursos', 'Formación del equipo', GraduationCap, 'cursos'),
  'ver convenios rrhh': list('beneficios', 'Convenios', 'Descuentos y beneficios', Gift, 'convenios'),
  'ver links rrhh': list('beneficios', 'Links Útiles', 'Recursos y sistemas', Link, 'links'),
  'generar credenciales': single(
    'herramientas_rrhh',
    'Generador de Credenciales',
    'Una a una o por lote',
    IdCard,
    'generador-credenciales',
  ),
  'calcular sueldos': single(
    'herramientas_rrhh',
    'Calculadora de Sueldos',
    'Del bruto al líquido',
    Calculator,
    'calculadora-sueldos',
  ),
  'ver facturación de técnicos': list(
    'facturacion_rrhh',
    'Facturación de Técnicos',
    'Visitas, bonos y boletas',
    Receipt,
    'facturacion-tecnicos',
  ),
  'ver mi facturación': {
    label: 'Mis Boletas',
    subtitle: 'Tu boleta de cada mes',
    icon: ReceiptText,
    group: 'mipanel',
    subgroup: 'mi_empresa',
    routeName: 'rrhh.mi-facturacion',
    routePattern: 'rrhh.mi-facturacion|rrhh.mi-facturacion.*',
  },
  'marcar asistencia': {
    label: 'Mi Asistencia',
    subtitle: 'Marca tu jornada',
    icon: CalendarClock,
    group: 'mipanel',
    subgroup: 'mi_empresa',
    routeName: 'mi-panel.mi-asistencia.index',
    routePattern: 'mi-panel.mi-asistencia.*',
  },
  'ver panel rrhh': single('colaboradores', 'Panel de RRHH', 'Todo en un lugar', BriefcaseBusiness, 'index'),
})
