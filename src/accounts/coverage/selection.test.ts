/*
 * Checks the selection helpers on three small regions, one of them without communes: completing
 * and clearing, the order of the result, and the search.
 */
import { expect, it } from 'vitest'
import {
  allCommunes,
  isWhole,
  matchingRegions,
  toggleCommune,
  toggleRegion,
} from '@/accounts/coverage/selection'

/**
 * Commune ids are ten times the region's id plus the position: 10, 11 and 12 in the south, 20 and
 * 21 in the north.
 */
const region = (id: number, nombre: string, ...communes: string[]) => ({
  id,
  nombre,
  comunas: communes.map((nombre, index) => ({ id: id * 10 + index, nombre })),
})
const south = region(1, 'Los Ríos', 'Valdivia', 'Corral', 'Lanco')
const north = region(2, 'Tarapacá', 'Iquique', 'Pica')
const empty = region(3, 'Nueva')
const regions = [south, north, empty]

it('completes a region behind what was chosen before, and clears a complete one', () => {
  // 99 is in no region and 20 is in the north, so both must outlast the toggling; 11 keeps its
  // place and is not added twice.
  const completed = toggleRegion(south, [99, 11, 20])
  expect(completed).toEqual([99, 11, 20, 10, 12])
  expect(toggleRegion(south, completed)).toEqual([99, 20])
})

it('never takes a region without communes for a chosen one', () => {
  expect(isWhole(empty, [10])).toBe(false)
  expect(toggleRegion(empty, [10])).toEqual([10])
})

it('chooses one by one, and all in the order of the list', () => {
  expect(toggleCommune(20, [10])).toEqual([10, 20])
  expect(toggleCommune(10, [10, 20])).toEqual([20])
  expect(allCommunes(regions)).toEqual([10, 11, 12, 20, 21])
})

it.each([
  ['', regions],
  ['TARA', [north]],
  ['corr', [south]],
  ['xyz', []],
])('finds regions by "%s"', (search, found) => {
  expect(matchingRegions(regions, search)).toEqual(found)
})
