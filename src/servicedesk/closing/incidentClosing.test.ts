/*
 * Covers how the page that follows a closing is read: whether it lacks the visit just ended, and
 * whether it still has a place for the form.
 */
import type { Page } from '@inertiajs/core'
import { expect, test } from 'vitest'
import { isStillOpen, lacksVisit } from '@/servicedesk/closing/incidentClosing'

const incident = (...visits: object[]) => ({ id: 103, historial_visitas: { visitas: visits } })
const own = { resultado: 'exitoso', cerrado_por_id: 7 } as const
const others = { resultado: 'exitoso', cerrado_por_id: 8 } as const

// The page before holds one visit of technician 7, so the closing counts as missing unless the new
// page shows more than one. A visit without `cerrado_por_id` counts as the technician's own. With
// no visit list or no incident there is nothing to compare, and the answer is false.
test.each([
  ['the visit stands there', incident(own, own), false],
  ['a colleague has it, who closed it meanwhile', incident(own, others), true],
  ['nothing has changed', incident(own), true],
  ['the server doesn’t say whose visits they are', incident(own, { resultado: 'exitoso' }), false],
  ['the server tells of no visits', { id: 103 }, false],
  ['another page', undefined, false],
])('a closing whose answer says nothing: %s', (_case, incidente, isMissing) => {
  const page = { props: { incidente } } as unknown as Page
  expect(lacksVisit(incident(own), 7, page)).toBe(isMissing)
})

test('an incident that can only be read has no place for the form, whoever is on site by now', () => {
  const props = { incidente: { id: 103, estado_tecnico: 'en_sitio' } } as never
  expect(isStillOpen(103, { props, url: '/incidentes/103' })).toBe(true)
  expect(isStillOpen(103, { props, url: '/incidentes/103?readonly=1' })).toBe(false)
})
