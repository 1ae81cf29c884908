/*
 * Runs one bank answer, nested on purpose, through withoutSecrets and compares the whole result,
 * so a leaked field fails as surely as a lost one.
 */
import { expect, it } from 'vitest'
import { withoutSecrets } from '@/accounting/model/bankSecrets'

it('lets no key, password or whole card number through, however deep it lies', () => {
  expect(
    withoutSecrets({
      status: 'success',
      session_key: 'abc',
      user: { userName: 'ana', name: 'Ana', apiToken: 'x', contacts: [{ one_time_code: '123', phone: '9' }] },
      credit_cards: [{ number: '4111 1111 1111 1234', cvv: 123, limit: 1_500_000 }],
      pan: 4111111111111234,
      request_id: 'REQ-20250307-000123',
      detail: 'Cargo a VISA 4111 1111 1111 1111',
      account: '00712347890',
      cvv2: 1,
      codigo_seguridad: 2,
    }),
  ).toEqual({
    status: 'success',
    user: { name: 'Ana', contacts: [{ phone: '9' }] },
    credit_cards: [{ number: '****1234', limit: 1_500_000 }],
    pan: '****1234',
    request_id: 'REQ-20250307-000123',
    detail: 'Cargo a VISA ****1111',
    account: '00712347890',
  })
})
