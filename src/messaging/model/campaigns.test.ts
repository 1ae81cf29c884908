/*
 * Pins down how pasted ids are parsed and how a campaign's steps are settled.
 */
import { expect, it } from 'vitest'
import { type CampaignStep, idsIn, settledSteps, strayIn } from './campaigns'

it('reads only whole ids out of a pasted list', () => {
  expect(idsIn('12, 15, abc, 0')).toEqual([12, 15])
  // Pieces such as `1.234` and `15-18` drop out whole, and the repeated 7 counts once.
  expect(idsIn('1.234, 15-18, 7, 7, -3')).toEqual([7])
  expect(idsIn(' , ')).toEqual([])
  expect(strayIn('12, 1.234, abc, ')).toEqual(['1.234', 'abc'])
})

it('sends the first step at once, and all by the one channel that there is', () => {
  const late: CampaignStep = {
    numero_paso: 2,
    canal: 'whatsapp',
    condicion_tipo: 'no_abierto',
    dias_espera: 5,
    horas_espera: 3,
    asunto: 'Hola',
  }
  // The second step keeps its condition and waits, since only the first place resets them.
  expect(settledSteps([late, late], 'email')).toEqual([
    { ...late, numero_paso: 1, canal: 'email', condicion_tipo: 'siempre', dias_espera: 0, horas_espera: 0 },
    { ...late, canal: 'email' },
  ])
  expect(settledSteps([late], 'mixta')[0]).toMatchObject({ canal: 'whatsapp', asunto: 'Hola' })
})
