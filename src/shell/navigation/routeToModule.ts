/*
 * Maps a route name to a menu group and subgroup through an ordered table. The first rule with a
 * fitting beginning is taken, then the first of its sections that holds refines the place. Names
 * that no rule covers go to the admin configuration if they contain "config", and otherwise get no
 * place. The lookup keeps no state, so the order of the table alone settles overlaps.
 */
import type { ModuleGroupId } from './moduleGroups'

/**
 * The subgroup carries its group as prefix, as in "qpl-tickets". It can be null beside a known
 * group, but a null group comes with a null subgroup.
 */
type ModulePlace = { group: ModuleGroupId | null; subgroup: string | null }

/**
 * One row of the table. A rule that fits is final: when none of its sections holds, the search
 * doesn't go on to later rules.
 */
type Rule = {
  /** The beginnings of the route names that the rule decides about. */
  starts: string[]
  group: ModuleGroupId
  /** The subgroup where no section holds. */
  subgroup?: string
  /** Tried in order: a section holds when the name contains one of its words. */
  sections?: Section[]
}

/**
 * A section holds by one of its words or by the exact whole name. Its group replaces that of the
 * rule, which is how "finanzas.productos.index" ends up in inventario. A section without a
 * subgroup gives none, even if its rule has one.
 */
type Section = { words: string[]; exact?: string; group?: ModuleGroupId; subgroup?: string }

/** The first rule whose beginning fits decides, so the narrow ones stand before the wide ones. */
const RULES: Rule[] = [
  { starts: ['qpl.dashboard-llamadas'], group: 'central', subgroup: 'monitoreo_xcally' },
  { starts: ['qpl.mi-panel'], group: 'mipanel' },
  { starts: ['textmebot.'], group: 'whatsapp', subgroup: 'chats' },
  {
    starts: ['whatsapp.'],
    group: 'whatsapp',
    sections: [
      { words: ['business-profile', 'contactos-bloqueados'], subgroup: 'config_whatsapp' },
      { words: ['template', 'flujos', 'plantilla'], subgroup: 'configuracion' },
      { words: ['chat', 'whatsapp-oficial', 'textmebot'], subgroup: 'chats' },
      { words: ['calendario', 'resultados'], subgroup: 'gestion_wa' },
    ],
  },
  {
    starts: ['qpl.'],
    group: 'qpl',
    sections: [
      { words: ['dashboard'], subgroup: 'dashboards' },
      { words: ['incidente', 'agendamiento', 'rendicion', 'inventario', 'ticket'], subgroup: 'tickets' },
      { words: ['serie', 'contacto', 'comercio'], subgroup: 'basedatos' },
      { words: ['importar', 'import', 'acciones', 'sla', 'calendario'], subgroup: 'herramientas' },
    ],
  },
  {
    starts: ['users.access-logs', 'users.sessions', 'users.password-policy'],
    group: 'admin',
    subgroup: 'seguridad',
  },
  { starts: ['users.', 'roles.'], group: 'admin', subgroup: 'usuarios' },
  { starts: ['empresas.', 'areas.', 'cargos.'], group: 'admin', subgroup: 'empresas' },
  { starts: ['paises.', 'ciudades.', 'regiones.'], group: 'admin', subgroup: 'geografia' },
  { starts: ['inventario.'], group: 'inventario' },
  {
    starts: ['finanzas.'],
    group: 'finanzas',
    sections: [
      { words: ['dashboard', 'cuenta-corriente'], subgroup: 'reportes' },
      { words: ['producto'], group: 'inventario' },
      { words: ['presupuesto'], group: 'crm' },
      { words: ['proveedor'], subgroup: 'proveedores_fin' },
      { words: ['gasto', 'facturacion', 'proforma'], subgroup: 'operaciones' },
      { words: ['categoria', 'flujo', 'aprobacion', 'centros-costos'], subgroup: 'configuracion_finanzas' },
    ],
  },
  { starts: ['soporte.admin.'], group: 'soporte' },
  { starts: ['mi-panel.'], group: 'mipanel' },
  {
    starts: ['crm.'],
    group: 'crm',
    sections: [
      { words: ['herramientas'], subgroup: 'herramientas_crm' },
      { words: ['apollo'], subgroup: 'apollo' },
    ],
  },
  { starts: ['fieldservice.tecnico'], group: 'mipanel' },
  {
    starts: ['fieldservice.'],
    group: 'fieldservice',
    sections: [
      { words: ['puntos-servicio'], subgroup: 'puntos_servicio_fs' },
      { words: ['coordinador.dashboard', 'ticket'], subgroup: 'coordinador_fs' },
      { words: ['categoria', 'servicio', 'tipo', 'campo'], subgroup: 'configuracion_fs' },
      { words: ['inventario'], subgroup: 'inventario_fs' },
      { words: ['gps', 'mapa', 'ubicacion', 'estadistica', 'tracking'], subgroup: 'gps_fs' },
    ],
  },
  {
    starts: ['rrhh.'],
    group: 'rrhh',
    sections: [
      { words: ['noticia', 'documento', 'evento'], exact: 'rrhh.dashboard', subgroup: 'portal' },
      { words: ['colaborador', 'configuracion'], subgroup: 'colaboradores' },
      { words: ['curso'], subgroup: 'capacitacion' },
      { words: ['convenio', 'link'], subgroup: 'beneficios' },
      {
        words: ['herramienta', 'generador', 'calculadora', 'firma', 'wifi', 'credencial'],
        subgroup: 'herramientas_rrhh',
      },
    ],
  },
  {
    starts: ['proyectos.'],
    group: 'proyectos',
    sections: [
      {
        words: ['proyectos.index', 'proyectos.show', 'proyectos.create', 'proyectos.edit'],
        exact: 'proyectos.dashboard',
        subgroup: 'proyectos_list',
      },
      { words: ['calculadora'], subgroup: 'calculadora' },
      { words: ['tarea'], subgroup: 'tareas' },
      { words: ['recurso'], subgroup: 'recursos' },
      { words: ['cronograma'], subgroup: 'cronograma' },
      { words: ['documento'], subgroup: 'documentos_proy' },
      { words: ['hito'], subgroup: 'hitos' },
    ],
  },
  {
    starts: ['contabilidad.'],
    group: 'contabilidad',
    sections: [
      { words: ['plan-cuentas'], subgroup: 'cuentas_cont' },
      { words: ['diarios', 'asientos', 'periodos'], subgroup: 'operaciones_cont' },
      { words: ['reportes'], subgroup: 'reportes_cont' },
      { words: ['bancos', 'transferencias'], subgroup: 'bancos_cont' },
      { words: ['configuracion'], subgroup: 'config_cont' },
    ],
  },
  { starts: ['digitalizacion.'], group: 'digitalizacion' },
  {
    starts: ['admin.central.'],
    group: 'central',
    subgroup: 'config_xcally',
    sections: [
      { words: ['dashboard', 'agentes', 'colas'], subgroup: 'monitoreo_xcally' },
      { words: ['campanas', 'chat', 'sms', 'voicemail'], subgroup: 'comunicacion_xcally' },
      { words: ['cdr', 'recording', 'analytics'], subgroup: 'reportes_xcally' },
    ],
  },
  { starts: ['admin.', 'configuraciones.'], group: 'admin', subgroup: 'configuracion_admin' },
]

/** The module to which a page belongs, by the name of its route. */
export function routeToModule(routeName: string | null | undefined): ModulePlace {
  // A missing or empty name gives no place, and nothing is looked up.
  if (!routeName) return { group: null, subgroup: null }
  // find stops at the first fit. "qpl.dashboard-llamadas" fits both its own rule and "qpl."; it
  // reaches central just because its own rule stands earlier. A new narrow beginning has to go
  // above the wide one that covers it.
  const rule = RULES.find(({ starts }) => starts.some(start => routeName.startsWith(start)))
  if (rule) return placeWithin(rule, routeName)
  // Reached when no beginning fits, as with "notificaciones.config". The names covered by a rule
  // don't get here, even if they contain "config".
  if (routeName.includes('config')) return place('admin', 'configuracion_admin')
  return { group: null, subgroup: null }
}

/**
 * Refines a rule that already fits, so it yields a group in any case; just the subgroup can stay
 * null.
 */
function placeWithin(rule: Rule, routeName: string): ModulePlace {
  // Words are searched in the whole name, including its beginning, and as plain parts of it:
  // "hito" holds for "proyectos.hitos.index". Order decides between several hits:
  // "fieldservice.puntos-servicio.index" also contains "servicio", the word of a later section. A
  // word that is part of the rule's own beginning would hold for all its names and shut out the
  // sections below.
  const section = rule.sections?.find(
    ({ words, exact }) => exact === routeName || words.some(word => routeName.includes(word)),
  )
  // The rule's subgroup serves just where no section holds. "admin.central.colas" takes
  // monitoreo_xcally from its section, while "admin.central.troncales" falls back to
  // config_xcally. Using ?? for the subgroup as well would give a section without one the subgroup
  // of its rule.
  return place(section?.group ?? rule.group, section ? section.subgroup : rule.subgroup)
}

/**
 * Builds the prefix from the final group, after a section may have replaced it. A missing subgroup
 * becomes null rather than undefined, as the type and the strict comparison of callers with null
 * require.
 */
const place = (group: ModuleGroupId, subgroup?: string): ModulePlace => ({
  group,
  subgroup: subgroup ? `${group}-${subgroup}` : null,
})
