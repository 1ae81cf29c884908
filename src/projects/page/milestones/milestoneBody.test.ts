/*
 * Checks when milestoneBody sends deadline and people: never if empty before and now, as null and
 * [] once emptied.
 */
import { expect, test } from 'vitest'
import { milestoneBody, milestoneFields } from '@/projects/page/milestones/milestoneBody'

const empty = milestoneFields({ titulo: 'Entrega' })
const full = { ...empty, fecha_limite: '2026-03-05', responsables_ids: [4] }

test.each([
  ['nothing before, nothing now', empty, empty, {}],
  ['both emptied', empty, full, { fecha_limite: null, responsables_ids: [] }],
  ['both given', full, empty, { fecha_limite: '2026-03-05', responsables_ids: [4] }],
])('%s', (_, fields, before, sent) => {
  // Takes out the fields that are sent every time, leaving the two under test.
  const { titulo, descripcion, estado, color, ...rest } = milestoneBody(fields, before)
  expect(rest).toEqual(sent)
})
