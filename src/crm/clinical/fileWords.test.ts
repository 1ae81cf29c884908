import { expect, it } from 'vitest'
import { formatFileSize, titleOf } from '@/crm/clinical/fileWords'

it('names documents after their files', () => {
  expect(['informe.final.pdf', 'radiografía', 'termina.'].map(titleOf)).toEqual([
    'informe.final',
    'radiografía',
    'termina.',
  ])
  expect([0, 500, 1536, 1_048_576].map(formatFileSize)).toEqual(['0 Bytes', '500 Bytes', '1.5 KB', '1 MB'])
})
