/*
 * Builds a fixed navigation tree for tests: one plain entry, then four groups, two of which list
 * their items directly and two of which sort them into subgroups. `entry` supplies defaults that
 * its second argument overrides, so each item states only what sets it apart. An address is just
 * the name in lower case, so "Cargos" leads to "/cargos" and "Áreas" keeps its accent.
 */
import { Circle } from 'lucide-react'
import type { MenuGroup, MenuItem, Navigation } from './menu'

/** A small menu for the views' tests. */
export const entry = (name: string, more: Partial<MenuItem> = {}): MenuItem => ({
  name,
  href: `/${name.toLowerCase()}`,
  icon: Circle,
  current: false,
  ...more,
})

/**
 * Without items it yields an empty list, as "Proveedores" does below.
 */
const subgroup = (name: string, ...items: MenuItem[]) => ({ name, icon: Circle, items })

/**
 * Covers a large badge, a badge of zero, items without any, and an empty subgroup.
 */
const finanzas: MenuGroup = {
  id: 'finanzas',
  name: 'Finanzas',
  subtitle: 'Control financiero y contable',
  icon: Circle,
  subgroups: {
    reportes: subgroup('Reportes', entry('Cuentas')),
    operaciones: subgroup(
      'Operaciones',
      entry('Facturación', { badge: 150 }),
      entry('Gastos', { subtitle: 'Boletas y facturas' }),
      entry('Proformas', { badge: 0 }),
    ),
    proveedores_fin: subgroup('Proveedores'),
  },
}

/**
 * "Contactos" is the one entry marked as current in the whole menu.
 */
const crm: MenuGroup = {
  id: 'crm',
  name: 'CRM',
  subtitle: 'Gestión de relaciones con clientes',
  icon: Circle,
  children: [entry('Contactos', { current: true }), entry('Empresas')],
}

const admin: MenuGroup = {
  id: 'admin',
  name: 'Admin Panel',
  subtitle: 'Configuraciones del sistema',
  icon: Circle,
  subgroups: { empresas: subgroup('Gestión de Empresas', entry('Áreas'), entry('Cargos')) },
}

const mipanel: MenuGroup = {
  id: 'mipanel',
  name: 'Mi Panel',
  subtitle: 'Mis tareas pendientes',
  icon: Circle,
  children: [entry('Acceder al Portal', { href: '/portal', external: true, badge: 4 })],
}

export const menu: Navigation = [entry('Dashboard'), crm, finanzas, mipanel, admin]
