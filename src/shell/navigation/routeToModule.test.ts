/*
 * Pins the group and subgroup for sample route names, chiefly those where the order of the rules
 * or sections decides.
 */
import { expect, test } from 'vitest'
import { routeToModule } from './routeToModule'

// "users.sessions.index" also fits the wider "users." rule, and "whatsapp.chat-oficial.plantillas"
// also contains "chat"; both rows fail if the narrower case moves down. "rrhh.dashboard" holds by
// exact name, so "rrhh.dashboard.otro" keeps the group without a subgroup. "notificaciones.config"
// fits no rule and is placed by the word "config", while "soporte.tickets.index" finds no place at
// all.
test.each([
  ['qpl.dashboard-llamadas', 'central', 'central-monitoreo_xcally'],
  ['qpl.dashboard-financiero', 'qpl', 'qpl-dashboards'],
  ['qpl.mi-panel.ver-ticket', 'mipanel', null],
  ['qpl.incidentes.index', 'qpl', 'qpl-tickets'],
  ['qpl.acciones.masivas', 'qpl', 'qpl-herramientas'],
  ['textmebot.chat', 'whatsapp', 'whatsapp-chats'],
  ['whatsapp.chat-oficial.plantillas', 'whatsapp', 'whatsapp-configuracion'],
  ['whatsapp.chat-oficial.index', 'whatsapp', 'whatsapp-chats'],
  ['users.sessions.index', 'admin', 'admin-seguridad'],
  ['users.index', 'admin', 'admin-usuarios'],
  ['areas.edit', 'admin', 'admin-empresas'],
  ['finanzas.productos.index', 'inventario', null],
  ['finanzas.presupuestos.index', 'crm', null],
  ['finanzas.gastos.index', 'finanzas', 'finanzas-operaciones'],
  ['fieldservice.tecnico.tickets', 'mipanel', null],
  ['fieldservice.coordinador.dashboard', 'fieldservice', 'fieldservice-coordinador_fs'],
  ['fieldservice.puntos-servicio.index', 'fieldservice', 'fieldservice-puntos_servicio_fs'],
  ['rrhh.dashboard', 'rrhh', 'rrhh-portal'],
  ['rrhh.dashboard.otro', 'rrhh', null],
  ['proyectos.hitos.index', 'proyectos', 'proyectos-hitos'],
  ['admin.central.colas', 'central', 'central-monitoreo_xcally'],
  ['admin.central.troncales', 'central', 'central-config_xcally'],
  ['admin.theme', 'admin', 'admin-configuracion_admin'],
  ['notificaciones.config', 'admin', 'admin-configuracion_admin'],
  ['soporte.admin.index', 'soporte', null],
  ['soporte.tickets.index', null, null],
  [undefined, null, null],
])('%s belongs to %s, %s', (route, group, subgroup) => {
  expect(routeToModule(route)).toEqual({ group, subgroup })
})
