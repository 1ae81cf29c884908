import { nowIso } from '../../core/clock'
import type { Visit } from '../../core/context'
import { refused } from '../../core/refusals'
import { type Connection, connections } from '../records'

/** Of the company in whose name the request runs. */
export const connection = () => connections.all()[0]

/**
 * Where telephones connect to: `wss://central.example.cl:8089`. Nothing for an address that no page may name: a
 * stray sign in it would change the whole policy.
 */
export function telephoneServer({ xcally_url, wss_port }: Pick<Connection, 'xcally_url' | 'wss_port'>) {
  const { hostname } = new URL(xcally_url)
  return /^([a-z\d.-]+|\[[\da-f:]+\])$/.test(hostname) ? `wss://${hostname}:${wss_port}` : undefined
}

/** For calls that the call centre has to answer: ends the request while nothing may go there. */
export function demandConnection(): Connection {
  const held = connection()
  if (!held) throw refused('Falta configurar la conexión con xCALLY.')
  if (!held.activo) throw refused('La integración con xCALLY está desactivada.')
  return held
}

/** Velora has just taken over what is new there. */
export const noteSync = () => void connections.update(demandConnection().id, { ultimo_sync: nowIso() })

/** What the call centre answers, in the form of its own interface. */
export const answered = (handle: (visit: Visit) => unknown) => async (visit: Visit) => {
  demandConnection()
  return { success: true, data: await handle(visit) }
}
