/*
 * Checks which switches turn together, which modules count as main ones and how the settings' text
 * is read. One small family of modules serves the first two, with links made by parent id, by key
 * or by both.
 */
import { expect, it } from 'vitest'
import { cascade, isMainModule, isWithin } from '@/accounts/modules/cascade'
import { permissionsText } from '@/accounts/modules/settings'

const module = (id: number, modulo_slug: string, modulo_padre_id: number | null = null) => ({
  id,
  modulo_slug,
  modulo_padre_id,
})
const qpl = module(1, 'qpl')
const tickets = module(2, 'qpl.tickets', 1)
/**
 * Its parent is `tickets`; only the key ties it to `qpl`.
 */
const expenses = module(3, 'qpl.tickets.rendiciones', 2)
const crm = module(4, 'crm')
/**
 * No parent id: the dot in the key alone makes it a sub-module.
 */
const apollo = module(5, 'crm.apollo')
/**
 * The reverse case, with a parent id but no dot.
 */
const strange = module(6, 'gps', 1)
const all = [qpl, tickets, expenses, crm, apollo, strange]

// Turning on climbs one level only: `expenses` takes `tickets` along, but not `qpl`.
it.each([
  ['a main module takes all levels along', qpl, false, { 1: false, 2: false, 3: false, 6: false }],
  ['a main module finds its own by their keys too', crm, true, { 4: true, 5: true }],
  ['a sub-module needs its parent', tickets, true, { 2: true, 1: true }],
  ['a parent may itself be a sub-module', expenses, true, { 3: true, 2: true }],
  ['a parent may be known by the key alone', apollo, true, { 5: true, 4: true }],
  ['a sub-module goes off alone', tickets, false, { 2: false }],
])('%s', (_, turned, active, expected) => {
  // Compares the whole result, so one switch too many fails as well.
  expect(Object.fromEntries(cascade(all, turned, active))).toEqual(expected)
})

it('lists deeper levels under their main module', () => {
  expect(all.filter(isMainModule)).toEqual([qpl, crm])
  expect(all.filter(other => isWithin(qpl, other))).toEqual([tickets, expenses, strange])
})

it.each([
  ['{"descripcion_permisos":"Leer chats"}', 'Leer chats'],
  [{ descripcion_permisos: 'Leer chats' }, 'Leer chats'],
  ['   ', undefined],
  ['{descripcion', undefined],
  ['null', undefined],
  [null, undefined],
])('reads the settings %j as %s', (configuracion, expected) => {
  // Fills in what `TenantModule` requires beyond the three fields of the helper.
  const plain = { ...qpl, modulo_nombre: 'Pavrel', activo: true, permisos: [] }
  expect(permissionsText({ ...plain, configuracion })).toBe(expected)
})
