/*
 * Builds a text of group, subgroup and label for each entry; a text whose first index isn't its
 * own is a repeat.
 */
import { expect, test } from 'vitest'
import { PERMISSION_MENU_META } from './permissionMenuMeta'

test('entries of one name stand under headings that tell them apart', () => {
  const places = Object.values(PERMISSION_MENU_META).map(
    entry => entry && `${entry.group}, ${entry.subgroup ?? 'without a heading'}: ${entry.label}`,
  )
  expect(places.filter((place, index) => places.indexOf(place) !== index)).toEqual([])
})
