/*
 * Fills the call log with 320 made-up calls, after storing the rates that their costs come from.
 * Each call is worked out from its turn number by remainders, with no chance in it, so a new run
 * gives the same calls apart from their dates. The rates have to be there first, as costOf() looks
 * them up while a call is being stored.
 */
import type { CallStatus } from '@/messaging/model/inboxCall'
import { inDays } from '../../core/clock'
import { grant } from '../../core/demo'
import { calls } from '../officialInbox/calls'
import { MAY } from '../permissions'
import { usualRates } from './callLog'
import { callRates, costOf, countryOf } from './prices'

const NUMBERS = [
  ['562200410001', '56220041000'],
  ['562200410002', '56220042000'],
] as const
const ABROAD = ['54911', '5199', '57301', '50361', '4477']
const STATES: CallStatus[] = [
  'ended',
  'ended',
  'missed',
  'ended',
  'ended',
  'busy',
  'ended',
  'failed',
  'ended',
]

/** Half a year over two numbers, some of it abroad. */
export default function demo() {
  grant('Coordinador', [MAY.seeCalls])
  for (const [pais_codigo, pais_nombre, tarifa_por_minuto] of [
    ...usualRates.slice(0, 5),
    ['SV', 'El Salvador', 0.0893] as const,
    ['GB', 'Reino Unido', 0.0215] as const,
  ])
    callRates.create({ pais_codigo, pais_nombre, tarifa_por_minuto })

  for (let turn = 0; turn < 320; turn++) {
    const [phone_number_id, own] = NUMBERS[turn % 3 === 2 ? 1 : 0]
    // Turns 4, 13, 22, 31 and 40 take each prefix of ABROAD once. Remainder 4 of 9 also falls on
    // 'ended' in STATES, so a call abroad has a duration to be charged.
    const isAbroad = turn % 9 === 4
    const customer = isAbroad
      ? `${ABROAD[turn % ABROAD.length]}${2_340_100 + turn * 37}`
      : `569${61_200_400 + ((turn * 40_961) % 30_000_000)}`
    const direction = turn % 5 < 3 ? 'inbound' : 'outbound'
    const ends = direction === 'inbound' ? { from: customer, to: own } : { from: own, to: customer }
    const status = turn === 0 ? 'connected' : STATES[turn % STATES.length]!
    // Between 35 and 734 seconds: turn 13 gets 35 + 689 = 724.
    const duration_seconds = status === 'ended' ? 35 + ((turn * 53) % 700) : 0
    const pais_codigo = countryOf({ direction, ...ends })
    calls.create({
      call_id: `wacid.demo-${turn}`,
      direction,
      status,
      ...ends,
      conversacion_id: null,
      usuario_id: direction === 'outbound' ? 4 : null,
      duration_seconds,
      phone_number_id,
      pais_codigo,
      costo: duration_seconds ? costOf(pais_codigo, duration_seconds) : null,
      created_at: inDays(-turn * 0.56 - 0.01),
    })
  }
}
