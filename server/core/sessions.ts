import { randomBytes } from 'node:crypto'
import { type Db, database, whenDatabaseChanges } from './data/database'
import type { FieldErrors } from './refusals'
import { isSignedBy, signatureOf } from './signing'

export type Session = {
  id: string
  /** The signed-in staff user. */
  user: number | null
  /** Customers who are signed in, by the portal that they use; independent of any staff user beside them. */
  customers: Record<string, number>
  remember: boolean
  tokens: { value: string; until: number | null }[]
  /** Waits for the next page object, which takes it. */
  next: PageNotes
  /** Anything else that routes remember of this visitor. */
  values: Record<string, unknown>
  seen: number
  started: number
  ip: string
  agent: string
}

/** What a write leaves for the page that follows it. */
export type PageNotes = {
  flash?: Record<string, unknown>
  errors?: FieldErrors | Record<string, FieldErrors>
  props?: Record<string, unknown>
}

const COOKIE = 'velora_session'
const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE
const TOKEN_OVERLAP = 15 * MINUTE

/** Sessions go by the real time: a test that moves the clock stays signed in. */
const sessions = new Map<string, Session>()
const written = new WeakMap<Session, string>()
whenDatabaseChanges(() => sessions.clear())

export function sessionOf(cookies: Record<string, string>): Session | undefined {
  const id = cookies[COOKIE]
  const session = id ? (sessions.get(id) ?? load(id)) : undefined
  if (!session) return undefined
  if (!isOver(session)) return session
  endSession(session)
  return undefined
}

const isOver = ({ seen, remember }: Session) => Date.now() - seen > (remember ? 30 * DAY : DAY)

/** The session behind the cookies, or that of a visitor, who keeps the one that an earlier page gave out. */
export function sessionFor(cookies: Record<string, string>, ip: string, agent: string): Session {
  const known = sessionOf(cookies)
  if (known) return known
  const id = cookies[COOKIE]
  return { ...visitorSession(id && isOwnId(id) ? id : undefined), ip, agent }
}

/** Of somebody who has just arrived. All of it follows from the id: it needs no place until it holds something. */
export function visitorSession(id = newId()): Session {
  return {
    id,
    user: null,
    customers: {},
    remember: false,
    tokens: [{ value: firstToken(id), until: null }],
    next: {},
    values: {},
    seen: Date.now(),
    started: Date.now(),
    ip: '',
    agent: '',
  }
}

function newId(): string {
  const name = randomBytes(18).toString('base64url')
  return `${name}.${signatureOf(`session ${name}`)}`
}

function isOwnId(id: string): boolean {
  const [name, signature = ''] = id.split('.')
  return isSignedBy(signature, `session ${name}`)
}

const firstToken = (id: string) => signatureOf(`token ${id}`)

function holdsNothing({ id, user, customers, tokens, next, values }: Session): boolean {
  const isUntouched = tokens.length === 1 && tokens[0]!.value === firstToken(id)
  return user === null && isUntouched && ![customers, next, values].some(part => Object.keys(part).length)
}

/** Writes what changed; the time of the last visit alone is worth a write once a minute. */
export function saveSession(session: Session) {
  if (holdsNothing(session)) {
    if (sessions.get(session.id) === session) forget(session)
    return
  }
  const { seen: _, ...rest } = session
  const content = JSON.stringify(rest)
  const isFresh = written.get(session) === content && Date.now() - session.seen < MINUTE
  sessions.set(session.id, session)
  if (isFresh) return
  session.seen = Date.now()
  written.set(session, content)
  const row = [session.id, session.seen, JSON.stringify(session)]
  inTable(db => db.run('INSERT OR REPLACE INTO sessions (id, seen, data) VALUES (?, ?, ?)', row))
}

/** A full disk shuts nobody out: until it has room again, sessions live in memory. */
function inTable(write: (db: Db) => void) {
  try {
    write(database())
  } catch (error) {
    console.error('Sessions could not be stored:', error)
  }
}

/** Requests still under way and open channels hold on to the session: from now on it is nobody's. */
export function endSession(session: Session) {
  forget(session)
  session.user = null
  session.customers = {}
}

export const endSessions = () => openSessions().forEach(endSession)

function forget({ id }: Session) {
  sessions.delete(id)
  inTable(db => db.run('DELETE FROM sessions WHERE id = ?', [id]))
}

/** Whoever never came back needs no place. */
export function dropOldSessions() {
  for (const session of openSessions()) if (isOver(session)) forget(session)
}

/** Every session that is still open, for the lists of devices and for signing others out. */
export function openSessions(): Session[] {
  const stored = database().all('SELECT id FROM sessions ORDER BY seen DESC') as { id: string }[]
  return stored.map(({ id }) => sessions.get(id) ?? load(id)).filter(session => session !== undefined)
}

/** Signs a staff user in, or out with `null`. */
export function renewSession(session: Session, user: number | null, remember = false) {
  rename(session)
  session.user = user
  session.remember = remember
  session.values = {}
}

/** The same for a customer of a portal, whose guard finds the id in `session.customers[portal]`. */
export function renewCustomer(session: Session, portal: string, customer: number | null) {
  rename(session)
  const { [portal]: _, ...others } = session.customers
  session.customers = customer === null ? others : { ...others, [portal]: customer }
}

/** Whoever knew a customer's old password is signed out; `kept` is the session that chose the new one. */
export function endCustomerSessions(portal: string, customer: number, kept?: Session) {
  for (const open of openSessions()) {
    if (open.customers[portal] !== customer || open.id === kept?.id) continue
    delete open.customers[portal]
    saveSession(open)
  }
}

/** A name known before somebody signed in or out is worth nothing after. */
function rename(session: Session) {
  forget(session)
  session.id = newId()
  session.started = Date.now()
  newToken(session)
}

/** Other tabs still hold the token before: it stays valid for a while. */
function newToken(session: Session): string {
  const value = randomBytes(24).toString('base64url')
  const kept = session.tokens
    .map(token => ({ ...token, until: token.until ?? Date.now() + TOKEN_OVERLAP }))
    .filter(token => token.until > Date.now())
  session.tokens = [{ value, until: null }, ...kept]
  return value
}

/** A visitor keeps the one that follows from the session's id: asking for it leaves no session behind. */
export const freshToken = (session: Session): string =>
  holdsNothing(session) ? tokenOf(session) : newToken(session)

export const tokenOf = (session: Session) => session.tokens[0]!.value

export function tokenIsValid(session: Session, token: string | null | undefined): boolean {
  return session.tokens.some(({ value, until }) => value === token && (until === null || until > Date.now()))
}

export function sessionCookies(session: Session): string[] {
  const age = session.remember ? '; Max-Age=2592000' : ''
  return [
    `${COOKIE}=${session.id}; Path=/; HttpOnly; SameSite=Lax${age}`,
    `XSRF-TOKEN=${encodeURIComponent(tokenOf(session))}; Path=/; SameSite=Lax${age}`,
  ]
}

function load(id: string): Session | undefined {
  const row = database().get('SELECT data FROM sessions WHERE id = ?', [id]) as { data: string } | null
  if (!row) return undefined
  const session: Session = { customers: {}, ...JSON.parse(row.data) }
  sessions.set(id, session)
  return session
}
