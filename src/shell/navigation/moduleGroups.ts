/*
 * Defines the modules of the menu and, through their literal types, where an entry may stand.
 * `defineMenu` derives its checks from this object, and `ModuleGroupId` types the ids used by the
 * menu and its styles. A new module therefore also needs an entry in `MODULE_STYLES` before the
 * code compiles.
 */
import {
  BookOpen,
  Boxes,
  CircleUser,
  Contact,
  FolderKanban,
  Headset,
  Landmark,
  LifeBuoy,
  type LucideIcon,
  MessageCircle,
  PhoneCall,
  ScanText,
  Settings,
  Users,
  Wrench,
} from 'lucide-react'
import type { SubgroupKey } from './subgroups'

/**
 * The shape each module is checked against. `satisfies` checks without widening, so the exact
 * subgroup keys survive for `defineMenu`: an entry in `qpl` must name one of its subgroups, one in
 * `crm` may leave it out, and one in `inventario` can't name any.
 */
export type ModuleGroup = {
  name: string
  subtitle: string
  icon: LucideIcon
  /**
   * Has to be `readonly`, because `as const` turns the lists below into readonly tuples, which a
   * mutable array type would refuse.
   */
  subgroups?: readonly SubgroupKey[]
  /** Whether entries may stand in the module itself, outside its subgroups. */
  children?: true
}

/** The modules in the order of the menu, each with the places its entries can take. */
export const ModuleGroups = {
  crm: {
    name: 'CRM',
    subtitle: 'Gestión de relaciones con clientes',
    icon: Contact,
    subgroups: ['herramientas_crm', 'apollo'],
    children: true,
  },
  qpl: {
    name: 'Pavrel',
    subtitle: 'Soporte técnico y atención',
    icon: Headset,
    subgroups: ['dashboards', 'tickets', 'basedatos', 'herramientas'],
  },
  whatsapp: {
    name: 'WhatsApp',
    subtitle: 'Gestión de templates y chats',
    icon: MessageCircle,
    subgroups: ['configuracion', 'chats', 'gestion_wa', 'dashboards_wa', 'config_whatsapp'],
  },
  finanzas: {
    name: 'Finanzas',
    subtitle: 'Control financiero y contable',
    icon: Landmark,
    subgroups: ['reportes', 'operaciones', 'proveedores_fin', 'configuracion_finanzas'],
  },
  inventario: {
    name: 'Inventario',
    subtitle: 'Control de stock y almacenes',
    icon: Boxes,
    children: true,
  },
  contabilidad: {
    name: 'Contabilidad',
    subtitle: 'Libro mayor y partida doble',
    icon: BookOpen,
    subgroups: ['cuentas_cont', 'operaciones_cont', 'reportes_cont', 'config_cont', 'bancos_cont'],
  },
  fieldservice: {
    name: 'Field Service',
    subtitle: 'Gestión de servicios en terreno',
    icon: Wrench,
    subgroups: [
      'coordinador_fs',
      'configuracion_fs',
      'puntos_servicio_fs',
      'gps_fs',
      'inventario_fs',
      'portal_fs',
      'admin_fs',
    ],
  },
  rrhh: {
    name: 'Recursos Humanos',
    subtitle: 'Portal del empleado',
    icon: Users,
    subgroups: [
      'portal',
      'colaboradores',
      'asistencia_rrhh',
      'capacitacion',
      'beneficios',
      'herramientas_rrhh',
      'facturacion_rrhh',
    ],
  },
  proyectos: {
    name: 'Gestión de Proyectos',
    subtitle: 'Administra proyectos y tareas',
    icon: FolderKanban,
    children: true,
  },
  central: {
    name: 'XCally',
    subtitle: 'Central telefónica y comunicaciones',
    icon: PhoneCall,
    subgroups: ['monitoreo_xcally', 'comunicacion_xcally', 'reportes_xcally', 'config_xcally'],
  },
  mipanel: {
    name: 'Mi Panel',
    subtitle: 'Mis tareas pendientes',
    icon: CircleUser,
    subgroups: ['mi_pavrel', 'mi_terreno', 'mi_empresa'],
    children: true,
  },
  soporte: {
    name: 'Soporte Técnico',
    subtitle: 'Sistema de tickets de soporte',
    icon: LifeBuoy,
    children: true,
  },
  digitalizacion: {
    name: 'Digitalización',
    subtitle: 'Gestión de documentos con OCR',
    icon: ScanText,
    children: true,
  },
  admin: {
    name: 'Admin Panel',
    subtitle: 'Configuraciones del sistema',
    icon: Settings,
    subgroups: ['usuarios', 'seguridad', 'empresas', 'geografia', 'configuracion_admin'],
  },
} as const satisfies Record<string, ModuleGroup>

/**
 * Derived from the object, so the ids can't drift away from the modules defined above.
 */
export type ModuleGroupId = keyof typeof ModuleGroups
/**
 * `Object.keys` is typed as `string[]`, hence the cast. It returns these keys in the order they
 * are written, from `crm` to `admin`, so moving a module above also moves it here.
 */
export const MODULE_IDS = Object.keys(ModuleGroups) as ModuleGroupId[]
