/*
 * Tables of colours with their expected text, lightness shifts and light or dark verdicts for the
 * helpers in `./colors`.
 */
import { expect, test } from 'vitest'
import { darkenHsl, hexToHslText, isLightColor, lightenHsl } from './colors'

// The hash is optional and case does not matter, but three digits are refused here. '#ff0001' has
// a hue of 359.76, which rounds to 360, not 0.
test.each([
  ['#3b82f6', '217 91% 60%'],
  ['3B82F6', '217 91% 60%'],
  ['#808080', '0 0% 50%'],
  ['#22c55e', '142 71% 45%'],
  ['#ff0001', '360 100% 50%'],
  ['#fff', undefined],
  ['', undefined],
  [null, undefined],
])('%s is %s', (hex, hsl) => {
  expect(hexToHslText(hex)).toBe(hsl)
})

test('lightness moves within its bounds', () => {
  expect(lightenHsl('217 91% 95%')).toBe('217 91% 100%')
  expect(darkenHsl('217 91% 60%', 5)).toBe('217 91% 55%')
  expect(darkenHsl('217 91% 5%')).toBe('217 91% 0%')
  expect(lightenHsl(undefined)).toBeUndefined()
})

// Unlike the conversion, this check takes three digits as well. No colour at all counts as light.
test.each([
  ['#fff', true],
  ['#1e293b', false],
  ['00ff00', true],
  ['#00f', false],
  [undefined, true],
])('whether %s is light: %s', (hex, light) => {
  expect(isLightColor(hex)).toBe(light)
})
