/*
 * Checks how stored favorites are read, how the choice changes within its limit of three, and
 * which shortcuts somebody gets without having chosen. The helpers build favorites and menu
 * entries whose href and label match, so that an entry can be recognised as the one chosen.
 */
import { Circle } from 'lucide-react'
import { expect, test } from 'vitest'
import type { MenuGroup } from '../menu'
import { type MobileFavorite, normalizeFavorites, shortcutsFor, toggleItem, toggleModule } from './favorites'

const module = (moduleId: string): MobileFavorite => ({ type: 'module', moduleId })
const section = (moduleId: string, label: string): MobileFavorite => ({
  type: 'item',
  moduleId,
  href: `/${moduleId}/${label}`,
  label,
})
const entry = (moduleId: string, name: string) => ({
  name,
  href: `/${moduleId}/${name}`,
  icon: Circle,
  current: false,
})
/**
 * Repeats the unexported defaults by value; a change there has to be made here too.
 */
const defaults = [module('crm'), module('whatsapp'), module('finanzas')]

// Anything but a filled list gives the defaults. A list whose first element has no type is rebuilt
// as whole modules, where an element without a module id becomes crm.
test.each([
  [undefined, defaults],
  ['rrhh', defaults],
  [[], defaults],
  [['rrhh'], [module('rrhh')]],
  [
    [{ moduleId: 'rrhh' }, {}],
    [module('rrhh'), module('crm')],
  ],
  [[section('qpl', 'series')], [section('qpl', 'series')]],
])('stored %j is read as %j', (stored, favorites) => {
  expect(normalizeFavorites(stored)).toEqual(favorites)
})

test('a module is chosen and dropped as a whole, while there is room', () => {
  expect(toggleModule([module('crm')], 'qpl')).toEqual([module('crm'), module('qpl')])
  expect(toggleModule([section('qpl', 'series'), module('crm')], 'qpl')).toEqual([module('crm')])
  expect(toggleModule(defaults, 'qpl')).toEqual(defaults)
})

// The replacement works at three because the old choice of that module gives up its place; the new
// one goes to the end. An entry of a fourth module leaves the choice unchanged.
test('an entry replaces what was chosen of its module, also when the choice is full', () => {
  const full = [module('qpl'), module('crm'), module('rrhh')]
  const replaced = toggleItem(full, 'qpl', entry('qpl', 'series'))
  expect(replaced).toEqual([module('crm'), module('rrhh'), section('qpl', 'series')])
  expect(toggleItem(replaced, 'qpl', entry('qpl', 'series'))).toEqual([module('crm'), module('rrhh')])
  expect(toggleItem(full, 'admin', entry('admin', 'areas'))).toEqual(full)
})

// Having crm means a desk: crm and finanzas come from the defaults, and mipanel fills the place of
// whatsapp ahead of rrhh. Without crm and whatsapp, mipanel leads, and its second appearance in
// the list is skipped.
test.each([
  ['at a desk', ['crm', 'finanzas', 'rrhh', 'mipanel'], ['crm', 'finanzas', 'mipanel']],
  ['on the road', ['finanzas', 'rrhh', 'mipanel'], ['mipanel', 'finanzas', 'rrhh']],
])('the usual shortcuts of somebody %s begin with their work', (_, open, shown) => {
  const modules = open.map(id => ({ id, name: id, subtitle: '', icon: Circle }) as MenuGroup)
  expect(shortcutsFor(undefined, modules).map(({ module }) => module.id)).toEqual(shown)
})
