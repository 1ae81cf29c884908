/*
 * Passes `defineMenu` the five entries of the projects group, each with its label, subtitle, icon
 * and route pattern.
 */
import { Brush, Calculator, ChartPie, FolderKanban, Settings } from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

/**
 * Spread into every entry; `as const` keeps the group a literal type instead of any string.
 */
const place = { group: 'proyectos' } as const

/**
 * Only the first two entries have a `routeName`; the other three have just a pattern ending in
 * `*`. The first pattern joins four route names with `|`.
 */
export default defineMenu({
  'ver proyectos': {
    ...place,
    label: 'Proyectos',
    subtitle: 'Lista y avance',
    icon: FolderKanban,
    routeName: 'proyectos.index',
    routePattern: 'proyectos.index|proyectos.show|proyectos.create|proyectos.edit',
  },
  'ver dashboard proyectos': {
    ...place,
    label: 'Dashboard',
    subtitle: 'Cifras de todos los proyectos',
    icon: ChartPie,
    routeName: 'proyectos.dashboard',
    routePattern: 'proyectos.dashboard',
  },
  'ver calculadora proyectos': {
    ...place,
    label: 'Calculadora',
    subtitle: 'Costos antes de comenzar',
    icon: Calculator,
    routePattern: 'proyectos.calculadora.*',
  },
  'ver pizarrones': {
    ...place,
    label: 'Pizarrón',
    subtitle: 'Dibujos compartidos',
    icon: Brush,
    routePattern: 'proyectos.pizarron.*',
  },
  'configurar proyectos': {
    ...place,
    label: 'Configuración',
    subtitle: 'Campos y catálogos',
    icon: Settings,
    routePattern: 'proyectos.config.*',
  },
})
