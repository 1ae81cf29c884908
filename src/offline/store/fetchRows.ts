import { isElsewhere } from '@/lib/http'
import type { Row } from './values'

export type RowsRequest = { url: string; headers: Record<string, string> }

/** Table name to rows. Whatever else the server sends is for the merge to pass over. */
type RowsReply = { tables: Record<string, Row[] | unknown>; pulledAt: string }

const TIMEOUT = 300_000

/** Changes committed while the server was reading may carry a slightly earlier time than its answer. */
const OVERLAP = 5000

/** Fails for every answer that isn't the server's rows. */
export async function fetchRows({ url, headers }: RowsRequest): Promise<RowsReply> {
  const asked = Date.now()
  const signal = AbortSignal.timeout(TIMEOUT)
  const response = await fetch(url, { headers, credentials: 'same-origin', cache: 'no-store', signal })
  if (!response.ok || isElsewhere(response)) throw new Error(`HTTP ${response.status}`)
  // The device's clock may be wrong; the server's is the one that dates its rows.
  const answered = Date.parse(response.headers.get('Date') ?? '')
  const pulledAt = answered ? answered - OVERLAP : asked
  return { tables: await response.json(), pulledAt: new Date(pulledAt).toISOString() }
}
