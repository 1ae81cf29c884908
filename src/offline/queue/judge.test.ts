/*
 * Pins how `judgePage` reads a forced password change: a signed-in writer gets status 503, which
 * `canGoAgain` accepts without asking `knowsRepeatedWrites`, while a write sent without a session
 * counts as recorded.
 */
import type { Page } from '@inertiajs/core'
import { expect, it } from 'vitest'
import { canGoAgain, judgePage } from '@/offline/queue/judge'

it('a write that led to a password to be changed was looked at by nobody', () => {
  const user = { id: 4, empresa_id: 2 }
  const component = 'accounts/password/CambiarPasswordObligatoria'
  const page = { component, props: { auth: { user } }, url: '/dashboard' } as unknown as Page
  const outcome = judgePage(page, { user: 'staff/4' })
  expect([outcome.kind, canGoAgain(outcome)]).toEqual(['unanswered', true])
  // Whoever signs in with a temporary one has signed in.
  expect(judgePage(page, { user: null }).kind).toBe('recorded')
})
