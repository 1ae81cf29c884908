/*
 * Turns SIP text into messages and back, and holds the small readers and builders that the rest of
 * the exchange shares. `parse` takes in what arrives and `write` produces what leaves; in between,
 * a message is a start line, an ordered list of headers and a body. Requests and answers have the
 * same shape and differ only in the start line, which `methodOf` and `statusOf` read.
 */
import { randomBytes } from 'node:crypto'

export type SipHeaders = [name: string, value: string][]
export type SipMessage = { start: string; headers: SipHeaders; body: string }
export type Content = { type: string; body: string }

export function parse(text: string): SipMessage | undefined {
  // Only the first blank line ends the headers; later ones belong to the body and are put back
  // below. Text that begins with a blank line, or is empty, has no start line and yields
  // undefined.
  const [head = '', ...rest] = text.split('\r\n\r\n')
  const [start = '', ...lines] = head.split('\r\n')
  if (!start) return undefined
  const headers = lines.map((line): [string, string] => {
    const colon = line.indexOf(':')
    return [line.slice(0, colon).trim(), line.slice(colon + 1).trim()]
  })
  return { start, headers, body: rest.join('\r\n\r\n') }
}

export function write({ start, headers, body }: SipMessage): string {
  const lines = headers.map(([name, value]) => `${name}: ${value}`)
  // The length counts bytes, not characters: `ó` counts as two. It is added here, so whoever
  // builds a message leaves it out. The empty string makes the blank line before the body.
  return [start, ...lines, `Content-Length: ${Buffer.byteLength(body)}`, '', body].join('\r\n')
}

export function header({ headers }: SipMessage, name: string): string {
  // Names match in any case and the first match wins. A missing header reads as an empty string,
  // which lets callers chain alternatives with `||`.
  return headers.find(([other]) => other.toLowerCase() === name.toLowerCase())?.[1] ?? ''
}

export const methodOf = ({ start }: SipMessage) => start.split(' ')[0]!
/** Nothing for a request. */
export const statusOf = ({ start }: SipMessage) => Number(/^SIP\/2\.0 (\d{3})/.exec(start)?.[1]) || undefined

/** What a request and its answers have in common. A cancellation shares all but the method with its invitation. */
export function transactionOf(message: SipMessage): string {
  // Branch `z9hG4bKab` with CSeq `1 INVITE` gives `z9hG4bKab 1 INVITE`; its cancellation ends in
  // `1 CANCEL`.
  const branch = /;branch=([^;]+)/.exec(header(message, 'Via'))?.[1]
  return `${branch} ${header(message, 'CSeq')}`
}

export const tagOf = (party: string) => /;tag=([^;]+)/.exec(party)?.[1]
/** `<sip:202@velora.test;transport=ws>` → `sip:202@velora.test;transport=ws` */
export const addressIn = (party: string) => /<([^<>]+)>/.exec(party)?.[1] ?? party.split(';')[0]!
export const userIn = (address: string) => /^sips?:([^@;]+)@/i.exec(addressIn(address))?.[1]

export const contentOf = (message: SipMessage): Content | undefined =>
  message.body ? { type: header(message, 'Content-Type'), body: message.body } : undefined

export const token = () => randomBytes(8).toString('hex')

const REASONS: Record<number, string> = {
  100: 'Trying',
  180: 'Ringing',
  200: 'OK',
  202: 'Accepted',
  401: 'Unauthorized',
  403: 'Forbidden',
  404: 'Not Found',
  407: 'Proxy Authentication Required',
  480: 'Temporarily Unavailable',
  481: 'Call Does Not Exist',
  486: 'Busy Here',
  487: 'Request Terminated',
  488: 'Not Acceptable Here',
  491: 'Request Pending',
  603: 'Decline',
}
export const reasonOf = (status: number) => REASONS[status] ?? 'Status'

/** The answer to a request, which repeats what tells the caller to which one it belongs. */
export function reply(
  request: SipMessage,
  status: number,
  { to = header(request, 'To'), headers = [], content }: ReplyOptions = {},
): SipMessage {
  const repeated = ['Via', 'From', 'Call-ID', 'CSeq'].map((name): [string, string] => [
    name,
    header(request, name),
  ])
  // Without a tag in `to`, each reply gets a new random one. Several answers within one call
  // therefore need the same tagged `to` passed in, as `Leg` does with its `near`.
  return {
    start: `SIP/2.0 ${status} ${reasonOf(status)}`,
    headers: [
      ...repeated,
      ['To', tagOf(to) ? to : `${to};tag=${token()}`],
      ...headers,
      ...contentHeaders(content),
    ],
    body: content?.body ?? '',
  }
}

type ReplyOptions = { to?: string; headers?: SipHeaders; content?: Content }

export const contentHeaders = (content: Content | undefined): SipHeaders =>
  content ? [['Content-Type', content.type]] : []
