/*
 * Pins down how Spanish policy sentences are matched to tests, and how the outcomes add up to a
 * percentage and a label.
 */
import { describe, expect, it } from 'vitest'
import { checkRequirements, strengthOf } from '@/accounts/password/requirements'

const LENGTH = 'Mínimo 12 caracteres'
const UPPER = 'Al menos una mayúscula'
const NUMBER = 'Al menos un número'
const REUSE = 'No puedes reutilizar tus últimas 5 contraseñas'

describe('checkRequirements', () => {
  // Null stands for a rule that is known but can't be tested, undefined for a sentence no rule
  // knows, where the result is an empty list.
  it.each<[string, string, boolean | null | undefined]>([
    [LENGTH, 'Abcdefghij1', false],
    [LENGTH, 'Abcdefghij12', true],
    ['MÍNIMO de caracteres', 'abcdefg', false],
    ['MÍNIMO de caracteres', 'abcdefgh', true],
    ['Mínimo 2 caracteres especiales', 'ab', true],
    [UPPER, 'Ñandú', false],
    ['Un carácter especial', 'Ñandu', true],
    ['Un símbolo', 'dos palabras', true],
    ['Una minúscula', 'ABC', false],
    [REUSE, 'x', null],
    ['La contraseña vence cada 90 días', 'x', undefined],
  ])('%s, tested with "%s"', (requirement, password, met) => {
    expect(checkRequirements(password, [requirement])[0]?.met).toBe(met)
  })
})

describe('strengthOf', () => {
  // Untestable rows leave the divisor: in the fourth case five sentences go in, four can be tested
  // and three are met, which gives 75. With the reuse rule alone the divisor is raised to 1, so
  // the result is 0 and not NaN.
  it.each([
    ['Abcdefghij1', [LENGTH, UPPER, NUMBER], 67, 'Buena'],
    ['Abcdefghij12', [LENGTH, UPPER, NUMBER], 100, 'Fuerte'],
    ['abc1', [LENGTH, UPPER, NUMBER], 33, 'Débil'],
    ['Abcdefghij12', [LENGTH, UPPER, NUMBER, 'Un símbolo', REUSE], 75, 'Buena'],
    ['abcdefghijkl', [LENGTH, UPPER, NUMBER, 'Una minúscula'], 50, 'Media'],
    ['Abcdefghij12', [REUSE], 0, 'Débil'],
  ])('%s against %j is %i %%', (password, requirements, percent, label) => {
    expect(strengthOf(checkRequirements(password, requirements))).toEqual({ percent, label })
  })
})
