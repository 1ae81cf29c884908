/*
 * Turns a finished call of the exchange into a record of the call centre, under the company the
 * call belongs to.
 */
import { asTenant } from '../../core/context'
import { transaction } from '../../core/transaction'
import type { ExchangeCall } from '../exchange/calls'
import { endedCalls } from '../records'

const OUTCOMES: Record<number, string> = {
  404: 'FAILED',
  486: 'BUSY',
  488: 'FAILED',
  600: 'BUSY',
  603: 'BUSY',
}

/** The call centre writes down a call of the exchange. The history has it after the next synchronisation. */
export function callEnded({
  company,
  uniqueid,
  src,
  dst,
  name,
  startedAt,
  answeredAt,
  status,
}: ExchangeCall) {
  const endedAt = Date.now()
  // A call answered 12.4 seconds ago gives 12; one that was not answered has no start and gives 0.
  const seconds = (from: number | undefined) => (from ? Math.round((endedAt - from) / 1000) : 0)
  const write = () =>
    endedCalls.create({
      calldate: new Date(startedAt).toISOString(),
      src,
      dst,
      agente_nombre: name,
      calleridname: name,
      disposition: answeredAt ? 'ANSWERED' : (OUTCOMES[status ?? 0] ?? 'NO ANSWER'),
      duration: seconds(startedAt),
      billsec: seconds(answeredAt),
      uniqueid,
      cola: null,
      audio: null,
    })
  try {
    transaction(() => asTenant(company, write))
  } catch (error) {
    // The error is logged and goes no further, so a record that cannot be written does not disturb
    // whoever reported the call.
    console.error(error)
  }
}
