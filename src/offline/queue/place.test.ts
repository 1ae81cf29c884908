/*
 * Moves the address with `history.replaceState` while the request stays the same, so that only the
 * place on screen decides the answers.
 */
import { expect, test } from 'vitest'
import { isAwaited, pageOfForm, presentPlace } from '@/offline/queue/place'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'

const madeOn = (place: string) => ({ madeOn: place, method: 'POST' }) as QueuedRequest

test('a write leads back to the whole address of its form, and is awaited there whatever is chosen on the page', () => {
  history.replaceState(null, '', '/crm/actividades/create?deal_id=4')
  // Where the browser tells no visit, the place ends in a space, because `join` writes `undefined`
  // as nothing.
  const request = madeOn(presentPlace())
  expect(pageOfForm(request)).toBe('/crm/actividades/create?deal_id=4')
  history.replaceState(null, '', '/crm/actividades/create?deal_id=4&tab=notas')
  // `isHere` cuts the query from both places before it compares them.
  expect(isAwaited(request)).toBe(true)
  // As it was noted without the query.
  expect(isAwaited(madeOn('/crm/actividades/create '))).toBe(true)
  history.replaceState(null, '', '/crm/actividades')
  expect(isAwaited(request)).toBe(false)
})
