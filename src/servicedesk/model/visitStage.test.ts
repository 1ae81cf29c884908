/*
 * Pins that a known state decides the stage alone, even against a recorded 'cierre', and that only
 * an unknown one such as 'revisita' falls back to the changes.
 */
import { expect, it } from 'vitest'
import { getEtapaVisita, type VisitStage } from '@/servicedesk/model/visitStage'

it.each<[state: string | null, changes: string, stage: VisitStage]>([
  [null, '', 'inicio'],
  ['asignado', 'cierre', 'inicio'],
  ['en_ruta', 'en_sitio', 'tomar_ticket'],
  ['diagnostico', '', 'en_sitio'],
  ['en_sitio [reparacion]', '', 'en_sitio'],
  ['en_espera', 'en_sitio', 'en_espera'],
  ['sin_exito', '', 'cerrado'],
  ['revisita', '', 'inicio'],
  ['revisita', 'tomar_ticket en_sitio', 'en_sitio'],
  ['revisita', 'en_sitio visita_espera', 'en_espera'],
  ['revisita', 'otro', 'inicio'],
])('state %s after [%s] is the stage %s', (state, changes, stage) => {
  // Splitting '' gives one entry with an empty tipo_cambio, which matches no known change.
  const history = changes.split(' ').map(tipo_cambio => ({ tipo_cambio }))
  expect(getEtapaVisita(state, history)).toBe(stage)
})
