import { randomBytes } from 'node:crypto'
import { now } from '../../core/clock'
import { collection } from '../../core/records'
import { type StaffUser, users } from '../../core/staff'

type Purpose = 'password' | 'email'
type MailedLink = { id: number; purpose: Purpose; token: string; user: number; until: number }

const LASTS = 60 * 60_000
const links = collection<MailedLink>('enlaces_enviados', { shared: true })

/** The secret part of a link that proves who reads this user's mail. */
export function issueToken(purpose: Purpose, user: StaffUser): string {
  const token = randomBytes(32).toString('base64url')
  for (const old of links.where({ purpose, user: user.id })) links.remove(old.id)
  links.create({ purpose, token, user: user.id, until: now() + LASTS })
  return token
}

/** Whom the link was sent to, while it is good. */
export function readerOf(purpose: Purpose, token: string): StaffUser | undefined {
  const link = links.first({ purpose, token })
  return link && link.until > now() ? users.everywhere.find(link.user) : undefined
}

/** A link works once. */
export function discard(token: string) {
  for (const link of links.where({ token })) links.remove(link.id)
}
