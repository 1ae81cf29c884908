/*
 * Defines the accounting section of the navigation menu. Each item is stored under the name of a
 * permission, such as the one EntryNumber checks before it links to an entry. The helper entry
 * fills in the shared group and derives the route pattern from a short route name; items whose
 * routes don't fit that scheme override parts of the result.
 */
import {
  ArrowLeftRight,
  BookMarked,
  CalendarRange,
  ChartNoAxesColumn,
  Landmark,
  ListTree,
  type LucideIcon,
  NotebookPen,
  Scale,
  SlidersHorizontal,
} from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

type Subgroup = 'cuentas_cont' | 'operaciones_cont' | 'reportes_cont' | 'config_cont' | 'bancos_cont'

/**
 * Given 'diarios', the pattern becomes 'contabilidad.diarios.*'. The const assertion keeps group
 * as a literal type.
 */
const entry = (label: string, subtitle: string, icon: LucideIcon, subgroup: Subgroup, route: string) =>
  ({
    label,
    subtitle,
    icon,
    group: 'contabilidad',
    subgroup,
    routePattern: `contabilidad.${route}.*`,
  }) as const

/**
 * Overrides have to follow the spread, as the later key wins. Bancos lists its three routes one by
 * one because 'contabilidad.bancos.*' would also cover those of Conciliación.
 */
export default defineMenu({
  'ver plan de cuentas': entry(
    'Plan de Cuentas',
    'Cuentas y sus niveles',
    ListTree,
    'cuentas_cont',
    'plan-cuentas',
  ),
  'ver diarios contables': entry(
    'Diarios',
    'Dónde se archivan los asientos',
    BookMarked,
    'operaciones_cont',
    'diarios',
  ),
  'ver asientos contables': entry('Asientos', 'Cargos y abonos', NotebookPen, 'operaciones_cont', 'asientos'),
  'ver periodos fiscales': entry(
    'Períodos Fiscales',
    'Abiertos y cerrados',
    CalendarRange,
    'operaciones_cont',
    'periodos',
  ),
  'ver reportes contables': entry(
    'Reportes',
    'Balance y resultados',
    ChartNoAxesColumn,
    'reportes_cont',
    'reportes',
  ),
  'ver bancos contables': {
    ...entry('Bancos', 'Cuentas vinculadas', Landmark, 'bancos_cont', 'bancos'),
    routePattern: 'contabilidad.bancos.index|contabilidad.bancos.conectar|contabilidad.bancos.show',
    routeName: 'contabilidad.bancos.index',
  },
  'conciliar bancos': {
    ...entry('Conciliación', 'Movimientos con sus asientos', Scale, 'bancos_cont', 'bancos.conciliacion'),
    routeName: 'contabilidad.bancos.conciliacion',
    routePattern: 'contabilidad.bancos.conciliacion|contabilidad.bancos.conciliacion.*',
  },
  'ver transferencias bancarias': entry(
    'Transferencias',
    'Pagos desde el banco',
    ArrowLeftRight,
    'bancos_cont',
    'transferencias',
  ),
  'configurar contabilidad': {
    ...entry('Mapeo de Cuentas', 'Las del sistema', SlidersHorizontal, 'config_cont', 'configuracion'),
    routeName: 'contabilidad.configuracion.mapeo-cuentas',
  },
})
