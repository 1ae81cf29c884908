/*
 * Checks how typed numbers become SIP addresses: spaces, brackets and hyphens drop out of a
 * telephone number, while a name or a blank gives undefined.
 */
import { expect, it } from 'vitest'
import { jssipKit } from '@/callcentre/softphone/jssipKit'

it.each([
  ['202', 'sip:202@pbx.cl'],
  ['*45', 'sip:*45@pbx.cl'],
  ['+56 (9) 8123-4410', 'sip:+56981234410@pbx.cl'],
  ['caja 2', undefined],
  [' ', undefined],
])('finds %s at %s', (user, address) => {
  expect(jssipKit.addressOf(user, 'pbx.cl')).toBe(address)
})
