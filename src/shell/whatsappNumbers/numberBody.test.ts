/*
 * Checks which fields `numberBody` sends for an edit and for a new number, starting from what
 * `startOf` fills in.
 */
import { expect, it } from 'vitest'
import { numberBody, startOf } from '@/shell/whatsappNumbers/numberBody'

const NUMBER = {
  id: 1,
  phone_number_id: '10',
  business_account_id: '20',
  numero_telefono: '+56 2 2000 1000',
  alias: 'Ventas',
  es_predeterminado: true,
}

it('sends of an existing number what was changed, and a credential only when it was typed', () => {
  const start = startOf(NUMBER)
  // The emptied alias must still go out, or an edit could never remove it. The ids and the
  // untouched credentials stay behind.
  expect(numberBody({ ...start, alias: '' }, false)).toEqual({ alias: '', es_predeterminado: true })
  expect(numberBody({ ...start, access_token: 'new' }, false)).toEqual({
    alias: 'Ventas',
    es_predeterminado: true,
    access_token: 'new',
  })
})

it('sends of a new number everything but what was left empty', () => {
  const fields = { ...startOf(), phone_number_id: '1', business_account_id: '2', numero_telefono: '3' }
  const typed = { ...fields, access_token: 'a', webhook_verify_token: 'b' }
  // Three values drop out: the empty alias, the empty `app_secret` and the default flag, because
  // it is false.
  expect(numberBody({ ...typed, es_predeterminado: false }, true)).toEqual({
    phone_number_id: '1',
    business_account_id: '2',
    numero_telefono: '3',
    access_token: 'a',
    webhook_verify_token: 'b',
  })
})
