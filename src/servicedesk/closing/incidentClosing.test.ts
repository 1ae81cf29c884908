import type { Page } from '@inertiajs/core'
import { expect, test } from 'vitest'
import { lacksVisit } from '@/servicedesk/closing/incidentClosing'

const incident = (...visits: object[]) => ({ id: 103, historial_visitas: { visitas: visits } })
const own = { resultado: 'exitoso', cerrado_por_id: 7 } as const
const others = { resultado: 'exitoso', cerrado_por_id: 8 } as const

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
