// @vitest-environment node
import { expect, it } from 'vitest'
import { type CustomField, writeChoices } from '@/shell/customFields/customField'
import { customFieldLabels, customFieldRules } from './customFields'
import { InvalidInput } from './refusals'
import { validate } from './validation'

const opciones = ['Wifi', 'Batería']
/**
 * `2026-02-30` has the right shape but is no real day. For `select` the text is compared whole, so
 * `["Wifi"]` is not the option `Wifi`; `multiselect` fails if one choice is missing from
 * `opciones`.
 */
const cases: [tipo: string, value: string, isTaken: boolean][] = [
  ['casilla', '1', true],
  ['checkbox', 'quizás', false],
  ['numero', '10.5', true],
  ['numero', 'diez', false],
  ['fecha', '2026-02-30', false],
  ['select', 'Wifi', true],
  ['select', '["Wifi"]', false],
  ['multiselect', writeChoices(opciones), true],
  ['multiselect', writeChoices(['Wifi', 'Bluetooth']), false],
  ['url', 'javascript:alert(1)', false],
  ['unknown', 'a text', true],
]

it.each(cases)('a field of the kind %s: is "%s" taken? %s', (tipo, value, isTaken) => {
  const fields: CustomField[] = [{ id: 7, nombre: 'Extra', tipo, opciones }]
  // Nothing is held already: a value equal to the held one would skip the kind's checks.
  const rules = customFieldRules(fields, () => null)
  // A function, so that `toThrow` can catch the refusal.
  const take = () =>
    validate(rules, { input: { campos_custom: { 7: value } }, labels: customFieldLabels(fields) })
  if (isTaken) expect(take()).toEqual({ campos_custom: { 7: value } })
  else expect(take).toThrow(InvalidInput)
})
