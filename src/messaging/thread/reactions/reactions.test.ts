/*
 * Checks how the answer to a toggle is folded into the reactions of a message.
 */
import { expect, test } from 'vitest'
import { withReaction } from '@/messaging/thread/reactions/reactions'

test('a reaction that is taken back leaves those of others, also of a colleague with the same number', () => {
  const colleague = { emoji: '👍', usuario_id: 4 }
  const neighbour = { emoji: '👍', usuario_cliente_id: 5 }
  const heart = { emoji: '❤️', usuario_cliente_id: 4 }
  const own = { emoji: '👍', usuario_cliente_id: 4 }
  const me = { tipo: 'portal', id: 4 } as const
  // The own thumbs-up stands twice, and taking it back has to drop both. The heart of the same
  // person stays, since the emoji differs.
  const message = { id: 1, conversacion_id: 1, reacciones: [colleague, own, neighbour, heart, own] }
  const taken = withReaction(message, '👍', { action: 'removed', reaccion: own }, me)
  expect(taken.reacciones).toEqual([colleague, neighbour, heart])
  // A message without any list counts as one with an empty list.
  const given = withReaction({ id: 1, conversacion_id: 1 }, '👍', { action: 'added', reaccion: own }, me)
  expect(given.reacciones).toEqual([own])
})
