/*
 * Lets a telephone prove its password by an MD5 digest. `challenge` hands out a nonce and
 * `knowsPassword` recomputes the response with it, so the caller has to remember the last nonce
 * between the two.
 */
import { createHash } from 'node:crypto'
import { header, methodOf, type SipMessage } from './message'

export const REALM = 'central.velora.test'

export const challenge = (nonce: string) =>
  `Digest realm="${REALM}", nonce="${nonce}", algorithm=MD5, qop="auth"`

/** Whether a request proves that its sender knows the password, without having sent it. */
export function knowsPassword(request: SipMessage, nonce: string, user: string, password: string): boolean {
  const given = fieldsOf(header(request, 'Authorization') || header(request, 'Proxy-Authorization'))
  if (given.username !== user || given.realm !== REALM || given.nonce !== nonce) return false
  const secret = md5(`${user}:${REALM}:${password}`)
  // The method is part of the hash, so a response computed for REGISTER doesn't fit an INVITE.
  const asked = md5(`${methodOf(request)}:${given.uri}`)
  return given.response === md5([secret, nonce, given.nc, given.cnonce, given.qop, asked].join(':'))
}

function fieldsOf(authorization: string): Record<string, string | undefined> {
  // Values come quoted or bare: `username="201", nc=00000001` gives `201` and `00000001`.
  const fields = authorization.matchAll(/(\w+)=(?:"([^"]*)"|([^\s,]+))/g)
  return Object.fromEntries([...fields].map(([, name, quoted, plain]) => [name, quoted ?? plain]))
}

const md5 = (text: string) => createHash('md5').update(text).digest('hex')
