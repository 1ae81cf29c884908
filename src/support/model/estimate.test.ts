/*
 * Checks the table of waiting times by hours alone, then one way from answers through the estimate
 * to the priority. Rows with undefined stand for a question left unanswered.
 */
import { expect, test } from 'vitest'
import { estimateResponseTime, priorityOf } from '@/support/model/estimate'

test.each([
  ['falla', 'toda_empresa', 'baja', 4],
  ['falla', 'toda_empresa', undefined, 2],
  ['falla', 'varios_usuarios', 'media', 4],
  ['falla', 'varios_usuarios', undefined, 8],
  ['falla', 'solo_yo', 'alta', 4],
  ['falla', undefined, undefined, 16],
  ['nuevo', 'toda_empresa', 'alta', 8],
  ['consulta', 'toda_empresa', 'baja', 4],
  ['consulta', 'solo_yo', 'media', 16],
  ['ciberseguridad', undefined, 'media', 4],
  ['otra cosa', undefined, 'alta', 8],
])('%s, %s, %s: %i hours', (tipo, alcance, urgencia, hours) => {
  // Scope counts here: a failure without urgency gives 2 hours for the whole company but 16
  // without a scope.
  expect(estimateResponseTime(tipo, alcance, urgencia).horas).toBe(hours)
})

test('the estimate gives the priority', () => {
  expect(priorityOf(estimateResponseTime('ciberseguridad', null, 'alta'))).toBe('critica')
})
