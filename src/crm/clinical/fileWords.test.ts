/*
 * Checks that only the last extension goes, and that names without one stay whole.
 */
import { expect, it } from 'vitest'
import { titleOf } from '@/crm/clinical/fileWords'

it('names documents after their files', () => {
  expect(['informe.final.pdf', 'radiografía', 'termina.'].map(titleOf)).toEqual([
    'informe.final',
    'radiografía',
    'termina.',
  ])
})
